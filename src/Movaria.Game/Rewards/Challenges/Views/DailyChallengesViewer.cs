using Movaria.Game.Audio;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Money;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>The challenges of today, one under the other. At midnight others take their places.</summary>
public sealed class DailyChallengesViewer : Element
{
    private readonly DailyChallengesManager _manager;
    private readonly Strings _strings;
    private readonly Messenger? _messenger;
    private readonly Column _rows;

    /// <param name="messenger">Where rewards can be collected: it lets the money fly to the top bar.</param>
    public DailyChallengesViewer(DailyChallengesManager manager, Strings strings, Messenger? messenger)
    {
        (_manager, _strings, _messenger) = (manager, strings, messenger);
        Add(_rows = new Column(messenger is null ? Space.S : Space.M));
        LoadChallenges();
    }

    protected override void OnAttached() => _manager.ChallengesChanged += LoadChallenges;

    protected override void OnDetached() => _manager.ChallengesChanged -= LoadChallenges;

    private void LoadChallenges()
    {
        _rows.Clear();
        foreach (var challenge in _manager.CurrentChallenges)
            _rows.Add(new UIDailyChallengeEntry(challenge, _strings, _messenger is null ? null : Claim));
    }

    private void Claim(IDailyChallenge challenge, Element from)
    {
        if (!_manager.ClaimReward(challenge))
            return;

        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
        bool isMoney = challenge.Configuration.RewardType == CurrencyType.Soft;
        if ((isMoney ? TopMasterElement.MoneyTarget : TopMasterElement.CoinsTarget) is { } target)
            _messenger!.Publish(
                isMoney ? Topics.UI.PLAY_MONEY : Topics.UI.PLAY_COINS,
                (MoneyEffectManager.CentreOf(from), MoneyEffectManager.CentreOf(target))
            );
    }
}
