using Movaria.Game.Audio;
using Movaria.Game.Menus.Money;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>The challenges of today, one under the other. At midnight others take their places.</summary>
public sealed class DailyChallengesViewer : Element
{
    private readonly DailyChallengesManager _manager;
    private readonly Strings _strings;
    private readonly bool _canClaim;
    private readonly Column _rows;

    /// <param name="canClaim">Whether rewards can be collected here; otherwise the rows are small.</param>
    public DailyChallengesViewer(DailyChallengesManager manager, Strings strings, bool canClaim)
    {
        (_manager, _strings, _canClaim) = (manager, strings, canClaim);
        Add(_rows = new Column(canClaim ? Space.M : Space.S));
        LoadChallenges();
    }

    protected override void OnAttached() => _manager.ChallengesChanged += LoadChallenges;

    protected override void OnDetached() => _manager.ChallengesChanged -= LoadChallenges;

    private void LoadChallenges()
    {
        _rows.Clear();
        foreach (var challenge in _manager.CurrentChallenges)
            _rows.Add(new UIDailyChallengeEntry(challenge, _strings, _canClaim ? Claim : null));
    }

    private void Claim(IDailyChallenge challenge, Element from)
    {
        if (!_manager.ClaimReward(challenge))
            return;

        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Win);
        MoneyEffectManager.LetFly(challenge.Configuration.RewardType, from);
    }
}
