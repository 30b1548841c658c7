using Movaria.Game.Audio;
using Movaria.Game.Menus.Money;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>The challenges of today, one under the other. At midnight others take their places.</summary>
public sealed class DailyChallengesViewer : Element
{
    private readonly DailyChallengesManager _manager;
    private readonly Strings _strings;
    private readonly bool _isSmall;
    private readonly Column _rows;

    /// <param name="isSmall">For a card beside other things.</param>
    public DailyChallengesViewer(DailyChallengesManager manager, Strings strings, bool isSmall)
    {
        (_manager, _strings, _isSmall) = (manager, strings, isSmall);
        Add(_rows = new Column(isSmall ? Space.S : Space.M));
        LoadChallenges();
    }

    protected override void OnAttached() => _manager.ChallengesChanged += LoadChallenges;

    protected override void OnDetached() => _manager.ChallengesChanged -= LoadChallenges;

    private void LoadChallenges()
    {
        _rows.Clear();
        foreach (var challenge in _manager.CurrentChallenges)
            _rows.Add(new UIDailyChallengeEntry(challenge, _strings, Claim, _isSmall));
    }

    private void Claim(IDailyChallenge challenge, Element from)
    {
        if (!_manager.ClaimReward(challenge))
            return;

        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
        MoneyEffectManager.LetFly(challenge.Configuration.RewardType, from);
        // This button does nothing any more, so without a mouse the focus goes on to the next reward.
        from.Enabled = false;
        if (Root?.Focus is { } focus && focus.Current == from)
            focus.Give(focus.FirstIn(this) ?? focus.FirstIn(Root.InputScope));
    }
}
