using Movaria.Game.Driving;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.Plays.Driving;

/// <summary>How the scripted driver judges whether there is room for him between the others.</summary>
internal sealed class GapSense(VehicleController car, TrafficWorld traffic, DrivingStyle style)
{
    public const float Patience = 20;

    private const float FastRoad = 14.5f,
        FastCar = 15,
        SetsOff = 0.7f;

    private bool IsLong => car.Design.Size.Length > 7;

    /// <summary>Seconds that it takes longer than a car to get out of the way.</summary>
    private float Slowness => car.Spec.Chassis.Mass > 5000 ? 2.5f : 0;

    /// <param name="lead">From the other's nose to its own.</param>
    /// <param name="speed">Its own.</param>
    /// <param name="isTired">Then the other may have to brake, as firmly as he easily can.</param>
    public bool IsTooClose(Vehicle other, float lead, float speed, bool isTired = false)
    {
        // Who stands behind has left room, and may be waiting for just this.
        float closing = MathF.Max(0, other.Speed - speed);
        float room = isTired ? closing + closing * closing / (2 * 5) : other.Speed + 3 * closing + closing * closing / (2 * 3);
        float needed = other.Speed < 1 ? 0 : 3 + room;
        return lead > -other.Length - 2 && lead - car.Design.Size.Length < needed;
    }

    /// <summary>How far along a lane the nose of a car is that is on it, partly on it, or heading for it.</summary>
    public static float? AlongOn(Lane lane, Vehicle other) =>
        other.Lane == lane ? other.Along
        : other.Lateral != 0 && (other.Lateral > 0 ? other.Lane.Right : other.Lane.Left) == lane ? lane.Abreast(other.Lane, other.Along)
        : other.Lane is TurnLane turn && turn.To == lane ? -other.Remaining
        : other.Lane.Next.Find(lane.Previous.Contains) is { } between ? -other.Remaining - between.Length
        : null;

    /// <summary>Whether others go first.</summary>
    /// <param name="waited">Seconds at the line.</param>
    /// <param name="passed">Metres of the turn that lie behind him.</param>
    public bool IsTaken(TurnLane turn, SignalState? signals, float waited, float passed = 0)
    {
        float patience = MathF.Max(turn.From.SpeedLimit, turn.To.SpeedLimit) > FastRoad ? 3 * Patience : Patience;
        bool isTired = waited > patience;
        // In the end he trusts that the others let him in, but not those who come too fast for that, or whose turn it is now.
        float trusted = waited > patience + Patience ? FastCar : -1;
        bool isTaken = turn.Conflicts.Exists(conflict =>
            conflict.Start >= passed
            && traffic.Vehicles.Any(other =>
                style.LetsPass(other) && (other.Speed > trusted || IsSettingOff(other)) && IsInTheWay(other, conflict, signals, isTired)
            )
        );
        // A bus needs more than its own line, so it lets those out first who come round the same corner.
        bool swingsOut = IsLong && turn is { Direction: not TurnDirection.Straight, From.Ring: null };
        return isTaken || swingsOut && !isTired && traffic.Vehicles.Any(other => other.Lane is TurnLane theirs && theirs.FromArm == turn.ToArm);
    }

    /// <param name="isTired">Then a short gap will do unless the other is fast, and nobody who waits himself is waited for.</param>
    private bool IsInTheWay(Vehicle other, Conflict conflict, SignalState? signals, bool isTired)
    {
        if (other.Lane == conflict.Other)
            return other.Tail < conflict.OtherEnd && !(isTired && other.Speed < 1);
        // A bus is still coming in when its front has long passed.
        if (conflict.Merges && other.Lane == conflict.Other.To && other.Tail < 0 && other.Speed > 1)
            return true;
        if (isTired && other.Speed < 5 && !IsSettingOff(other))
            return false;

        bool hasPriority = conflict.MustYield && signals?.ColourOf(conflict.Other) is null or SignalColour.Green;
        float gap =
            isTired ? MathF.Max(4, other.Speed / 4)
            : other.Speed > FastRoad ? 7
            : 5;
        return hasPriority && conflict.Other.From.Length - AlongOn(conflict.Other.From, other) < Way(other, gap + Slowness);
    }

    /// <summary>It has stood, and is slow only because it begins to drive.</summary>
    private static bool IsSettingOff(Vehicle other) => other.Speed < 5 && other.Acceleration > SetsOff;

    /// <summary>Metres that somebody comes in so many seconds if he goes on gathering speed as he does now.</summary>
    private static float Way(Vehicle other, float seconds)
    {
        float later = MathF.Min(other.Speed + MathF.Max(0, other.Acceleration) * seconds, MathF.Max(other.Speed, other.Lane.SpeedLimit));
        return (other.Speed + later) / 2 * seconds;
    }

    /// <summary>From the ramp he looks ahead: where is everybody once he has gathered speed and comes onto their lane?</summary>
    /// <param name="bend">The speed at which he can take the turn onto the motorway.</param>
    /// <param name="isTired">He has stood at the end of the ramp for long: those on the motorway may have to brake for him.</param>
    public bool FindsGap(TurnLane merge, float distance, float bend, bool isTired)
    {
        float gain = 0.8f * MathF.Min(style.Acceleration, ScriptedDriver.StrongestAcceleration(car));
        return merge.Conflicts.TrueForAll(conflict =>
        {
            float way = MathF.Max(1, distance + conflict.Start);
            float speed = MathF.Min(MathF.Min(merge.To.SpeedLimit, bend), MathF.Sqrt(car.Speed * car.Speed + 2 * gain * way));
            float latest = 2 * way / (car.Speed + speed),
                earliest = latest * 0.65f;
            return !traffic.Vehicles.Any(other =>
                AheadOf(conflict.Other, other) + conflict.OtherStart is { } toMeeting
                && (
                    IsTooClose(other, toMeeting - other.Speed * earliest, speed, isTired)
                    || IsTooClose(other, toMeeting - other.Speed * latest, speed, isTired)
                )
            );
        });
    }

    /// <summary>How far before the start of a turn the nose of a car is that comes along there; negative behind it.</summary>
    private static float? AheadOf(TurnLane turn, Vehicle other) =>
        other.Lane == turn ? -other.Along
        : other.Lane == turn.To ? -turn.Length - other.Along
        : turn.From.Length - AlongOn(turn.From, other);
}
