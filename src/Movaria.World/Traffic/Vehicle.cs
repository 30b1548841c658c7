using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Traffic;

/// <summary>A driven car of the traffic. Only <see cref="TrafficWorld"/> moves it. Some time after it has left, it comes back with another id.</summary>
public sealed class Vehicle
{
    public int Id { get; private set; }
    public VehicleType Type { get; private set; } = null!;
    public DriverStyle Style { get; private set; }
    public float Length => Type.Length;

    public Lane Lane { get; internal set; } = null!;

    /// <summary>Distance of the front bumper from the lane's start.</summary>
    public float Along { get; internal set; }
    public float Speed { get; internal set; }
    public float Acceleration { get; internal set; }

    /// <summary>Sideways distance from the lane's middle, positive to the right; used up while changing lanes.</summary>
    public float Lateral { get; internal set; }

    public VehiclePose Pose { get; internal set; }

    /// <summary>The pose one step ago, to draw smoothly in between.</summary>
    public VehiclePose LastPose { get; internal set; }

    public Indicator Indicator { get; internal set; }
    public bool IsBraking => Acceleration < -0.6f || Speed < 0.1f;

    /// <summary>Seconds of standing still.</summary>
    public float Waiting { get; internal set; }

    /// <summary>Why the junction ahead did not let the car in, the last time it asked.</summary>
    public Refusal Refusal { get; internal set; }

    /// <summary>While true the driver brakes to a halt and stays there; for the game's rules.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The next turns, nearest first.</summary>
    internal readonly List<TurnLane> Route = new(4);

    /// <summary>The lanes the tail may still be in, latest first.</summary>
    internal Lane? Previous,
        BeforePrevious;

    /// <summary>The last turn this car was let into; it has to wait before any later one.</summary>
    internal TurnLane? Granted;

    /// <summary>Seconds of standing still although it may go.</summary>
    internal float Hesitation;

    /// <summary>Has come to a halt at the stop sign ahead.</summary>
    internal bool HasHalted;

    /// <summary>Place in its lane, counted from the rear.</summary>
    internal int Slot;

    /// <summary>The lane it is still leaving during a lane change.</summary>
    internal Lane? Leaving;
    internal Lane? WantedLane;

    /// <summary>What it drives around at the moment.</summary>
    internal Obstacle? Detour;
    internal readonly Obstacle AsObstacle = new();

    /// <summary>How far beside the lane it was parked, while it pulls out.</summary>
    internal float? KerbOffset;
    internal float LateralSpeed;
    internal float PlannedAcceleration;

    /// <summary>From the front bumper to the end of the lane.</summary>
    public float Remaining => Lane.Length - Along;

    /// <summary>Forgets all of its last drive.</summary>
    internal void Renew(int id, VehicleType type, DriverStyle style, Lane lane, float along)
    {
        (Id, Type, Style, Lane, Along) = (id, type, style, lane, along);
        (AsObstacle.Length, AsObstacle.Width) = (type.Length, type.Width);
        Speed = Acceleration = PlannedAcceleration = Lateral = LateralSpeed = Waiting = Hesitation = 0;
        Previous = BeforePrevious = Leaving = WantedLane = Granted = null;
        (Indicator, Refusal, IsHeld, HasHalted, Detour, KerbOffset) = (default, default, false, false, null, null);
        Route.Clear();
    }

    /// <summary>The front's distance from the start of a turn on its way; negative before it, beyond its length after it.</summary>
    internal float AlongTurn(TurnLane turn)
    {
        if (Lane == turn)
            return Along;
        if (Lane == turn.From)
            return Along - turn.From.Length;
        if (Lane == turn.To)
            return turn.Length + Along;
        if (Route.Count > 0 && Route[0] == turn)
            return -(Remaining + turn.From.Length);
        return Previous == turn.To ? turn.Length + turn.To.Length + Along : float.MaxValue;
    }

    internal void UpdatePose()
    {
        LastPose = Pose;
        // Two points of the body follow the lane, chosen so that neither nose, middle nor tail sweeps far out of it.
        var guide = Type.FrontOverhang / 2;
        var behind = (Type.Length - Type.FrontOverhang - Type.Wheelbase) / 2;
        var span = Type.Length - guide - behind;
        var front = PointAt(Along - guide);
        var rear = PointAt(Along - guide - span);
        var heading = Vector3.Normalize(front - rear);
        var right = Ground.Right(heading);
        if (Lateral != 0)
        {
            front += right * Lateral;
            // The tail was where the nose is now, but never beyond the lane it came from.
            var width = Lane.Road?.Kind.LaneWidth ?? 3.5f;
            rear += right * Math.Clamp(Lateral - LateralSpeed * span / MathF.Max(Speed, 1), -width, KerbOffset ?? width);
            heading = Vector3.Normalize(front - rear);
        }
        Pose = new VehiclePose((front + rear + heading * (guide - behind)) / 2, heading);
    }

    /// <summary>Axles follow the path that the car has driven, so long vehicles cut corners as real ones do.</summary>
    private Vector3 PointAt(float along)
    {
        if (along >= 0 || Previous is null)
            return Lane.Curve.AtExtended(along);
        along += Previous.Length;
        return along >= 0 || BeforePrevious is null
            ? Previous.Curve.AtExtended(along)
            : BeforePrevious.Curve.AtExtended(along + BeforePrevious.Length);
    }
}
