using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Rewards.Challenges.Views;

internal sealed class ChallengesLine() : MenuLine(MenuPlace.Challenges, MainMenuScreen.Action.Challenges, "CHALLENGES_SHORT", Symbol.Target)
{
    public override Element Mark() => new UnclaimedMark();

    /// <summary>Pulses while a reward waits to be collected.</summary>
    private sealed class UnclaimedMark : Element, ITicker
    {
        private const float Dot = 14;

        private readonly DailyChallengesManager? _manager = GameHost.Current.World.Find<DailyChallengesManager>();
        private float _time;

        public UnclaimedMark()
        {
            (Width, Height, Name) = (Dot, Dot, "UnclaimedChallenge");
            Tick(0);
        }

        protected override float Overhang => Dot;

        public bool Tick(float seconds)
        {
            _time += seconds;
            bool isReady = _manager.Alive?.HasUnclaimedChallenge() == true || _manager.Alive?.DailyChestState == DailyChallengeClaimState.Ready;
            Opacity = isReady ? 1 : 0;
            if (isReady)
                Zoom = 1 + 0.2f * MathF.Sin(_time * 4);
            return Root is not null;
        }

        protected override void OnAttached() => Root!.AddTicker(this);

        protected override void Paint(Painter painter) => painter.Fill(LocalBounds, Palette.Amber, Dot / 2);
    }
}
