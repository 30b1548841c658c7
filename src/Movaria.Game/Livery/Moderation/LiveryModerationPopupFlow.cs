using Movaria.Game.Menus;
using Movaria.Game.Menus.Popups;

namespace Movaria.Game.Livery.Moderation;

/// <summary>Keeps the player informed about one check: after some seconds that it goes on, and in the end why he can't go there.</summary>
public sealed class LiveryModerationPopupFlow : IDisposable
{
    private const float ProcessingPopupDelay = 3;

    private readonly CancellationToken _givenUp;
    private readonly CancellationTokenSource _whileChecking;

    /// <param name="givenUp">Cancelled when the player gives up what he wanted: then no popup tells him the verdict.</param>
    public LiveryModerationPopupFlow(CancellationToken givenUp)
    {
        (_givenUp, _whileChecking) = (givenUp, CancellationTokenSource.CreateLinkedTokenSource(givenUp));
        ShowProcessingPopupAfterDelay().Forget();
    }

    /// <param name="blockedMessage">A text or its key, as the other one.</param>
    public void Complete(LiveryModerationResult result, string blockedMessage, string unavailableMessage)
    {
        Dispose();
        if (!result.IsAllowed && !_givenUp.IsCancellationRequested)
            UIManager.ShowPopup(PopupNames.OneButton, null, "WARNING_TITLE", result.IsBlocked ? blockedMessage : unavailableMessage, "OK_BUTTON");
    }

    public void Dispose() => _whileChecking.Cancel();

    private async Task ShowProcessingPopupAfterDelay()
    {
        await Wait.Seconds(ProcessingPopupDelay, _whileChecking.Token);
        UIManager.CreateLocalizedPopup(PopupNames.NoButton, "PLEASE_WAIT_TITLE", "PROCESSING_YOUR_LIVERY_MESSAGE")!.Show(_whileChecking.Token);
    }
}
