using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.Rules;

namespace Movaria.Game.Races;

/// <summary>Warns whoever drives against the others, forwards or in reverse.</summary>
public sealed class RaceTrackWrongWay : HudPart
{
    private const float POP_UP_DURATION = 2.2f;

    /// <summary>
    /// In m/s: slower than the first one is turning round. Who has driven back from one checkpoint to another isn't, unless he
    /// is slower than the second.
    /// </summary>
    private const float MIN_VELOCITY = 20,
        Crawling = 3;

    private const float Reach = 3,
        Clearly = 0.2f;

    [Inject]
    private Strings _strings;

    private double _lastTimeFromMessage = -POP_UP_DURATION;

    protected override void OnFrame(VehicleController car)
    {
        if (
            !car.IsAwake
            || car.Velocity.Length() <= (RaceTrackManager.InstanceOrNull is { IsGoingBack: true } ? Crawling : MIN_VELOCITY)
            || Time.RealNow - _lastTimeFromMessage <= POP_UP_DURATION
            || LaneFacts.LaneUnder(car.Transform, Reach) is not { } lane
        )
            return;

        float agreement = LaneFacts.Agreement(car.Transform, lane);
        if (agreement >= -Clearly && !(agreement > Clearly && car.Transmission.Gear < 0))
            return;

        _lastTimeFromMessage = Time.RealNow;
        Object.GetRequired<UISinglePlayer>().Notification.Show(_strings.Get("WRONG_WAY_PENALTY"), isPositive: false);
    }
}
