using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>How far the player is today, and what there is to collect, without leaving the road.</summary>
internal sealed class PauseChallenges : PauseCard
{
    public override Element? Build(Strings strings) =>
        GameHost.Current.World.Find<DailyChallengesManager>() is { IsOffered: true } manager
            ? new Column(Space.M)
            {
                new Row(Space.S)
                {
                    Symbol.Target.Icon(20, Palette.Signal),
                    new Label(strings.Get("CHALLENGES"), TypeScale.Label, Palette.Signal),
                }.Packs(Align.Center),
                new DailyChallengesViewer(manager, strings, isSmall: true),
            }.Named("PauseChallenges")
            : null;
}
