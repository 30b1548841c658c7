using Movaria.Game.Core;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Holds the first load until the player has agreed to what the game keeps. Meanwhile the level is made in the background.</summary>
internal sealed class ShowPolicyPopupStep : ILoadSceneStep
{
    private const string POLICY_ACCEPTED_KEY = "PolicyAccepted";

    public bool WaitsForPlayer => true;

    public async Task Run(LoadRun load)
    {
        var preferences = load.Get<Preferences>();
        if (preferences.Get(Constants.CAN_SHOW_POPUPS_ON_FIRST_ENTRY, 0) != 1 || preferences.Get(POLICY_ACCEPTED_KEY, 0) == 1)
            return;

        var accepted = new TaskCompletionSource();
        using var answer = load.Get<Messenger>().Subscribe(Topics.Policy.PRIVACY_ACCEPTED, () => accepted.TrySetResult());
        LoadingScreenController.Instance.ShowPrivacyPopup();
        await accepted.Task.WaitAsync(load.Cancel);
        preferences.Set(POLICY_ACCEPTED_KEY, 1);
        preferences.Save();
    }
}
