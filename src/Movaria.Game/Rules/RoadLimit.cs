using Movaria.Game.Options;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules;

/// <summary>Follows the speed limit along a car's way. The rule and the sign on the HUD both use it, so what is shown is what is judged.</summary>
public sealed class RoadLimit
{
    public const int DefaultSpeed = 50;

    /// <summary>Stands for a road without a limit; no car reaches it.</summary>
    public const int None = 999;

    private const float Reach = 10,
        LookAgainAfter = 3,
        SameWay = 0.8f;

    /// <summary>The last metres of a ramp are for getting up to the speed of the motorway.</summary>
    private const float RunUp = 80;

    private Vector3 _lookedUpAt = new(float.MaxValue);
    private int _limit = DefaultSpeed;

    /// <summary>In km/h, as the signs give it. Across junctions and off the road the last one stays.</summary>
    public int Follow(Transform car) => OfRoadUnder(car) is var limit and < None ? SpeedConverter.AsSigned(limit) : None;

    private int OfRoadUnder(Transform car)
    {
        if (Vector3.Distance(car.Position, _lookedUpAt) <= LookAgainAfter)
            return _limit;

        _lookedUpAt = car.Position;
        if (LaneFacts.LaneFollowedBy(car, Reach) is { Lane: not TurnLane and var lane } point && LaneFacts.Agreement(car, point) > SameWay)
        {
            var ruling = lane.Next is [TurnLane { JoinsMotorway: true } merge] && lane.Length - point.Along < RunUp ? merge.To : lane;
            _limit = ruling.HasNoLimit ? None : (int)MathF.Round(ruling.SpeedLimit * SpeedConverter.MS_TO_KMH);
        }

        return _limit;
    }
}
