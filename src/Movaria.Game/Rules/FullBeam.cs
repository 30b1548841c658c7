using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules;

/// <summary>Where the full beam helps and dazzles nobody: at night, on a road through open land, with nobody ahead.</summary>
public static class FullBeam
{
    /// <summary>Metres in which it dazzles others, whichever way they drive.</summary>
    private const float Dazzling = 120;

    /// <summary>The cosine of the angle from the car's heading in which they are.</summary>
    private const float InBeam = 0.8f;

    private const float Reach = 10;

    public static bool IsRightFor(VehicleController car) =>
        LightingResolver.LastDayTime == DayTime.Night
        && LaneFacts.LaneFollowedBy(car.Transform, Reach) is { Lane: var lane }
        && (lane is TurnLane turn ? turn.From : lane).Road is { Kind.IsOpen: true }
        && !IsAnybodyAhead(car.Transform);

    private static bool IsAnybodyAhead(Transform car)
    {
        var others = CityMap.Instance.Traffic.Vehicles;
        for (int i = 0; i < others.Count; i++)
        {
            var way = others[i].Pose.Position - car.Position;
            if (way.Length() < Dazzling && Vector3.Dot(way, car.Forward) > InBeam * way.Length())
                return true;
        }

        return false;
    }
}
