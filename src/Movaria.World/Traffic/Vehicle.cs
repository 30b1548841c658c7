using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using Movaria.Traffic.Obstacles;
using Movaria.Traffic.Trams;

namespace Movaria.Traffic;

/// <summary>A driven car of the traffic. Only <see cref="TrafficWorld"/> moves it. Some time after it has left, it comes back with another id.</summary>
public sealed class Vehicle
{
    public int Id { get; private set; }
    public VehicleType Type { get; private set; } = null!;
    public DriverStyle Style { get; private set; }
    public float Length { get; private set; }

    /// <summary>Its round and its stops, if it runs on rails.</summary>
    public Tram? Tram { get; private set; }

    public Lane Lane { get; internal set; } = null!;

    /// <summary>Distance of the front bumper from the lane's start.</summary>
    public float Along { get; internal set; }

    /// <summary>Forwards; a car that backs off has none.</summary>
    public float Speed { get; internal set; }

    /// <summary>Along its heading; negative while it backs off.</summary>
    public float Velocity => Speed - ReverseSpeed;
    public bool IsReversing => ReverseSpeed > 0;
    public float Acceleration { get; internal set; }

    /// <summary>In m/s²: how hard the player makes it brake. 0 while somebody else gives it more reason to.</summary>
    public float BrakingForPlayer { get; internal set; }

    /// <summary>Sideways distance from the lane's middle, positive to the right; used up while changing lanes.</summary>
    public float Lateral { get; internal set; }

    /// <summary>The same for the tail, which trails the nose.</summary>
    internal float TailLateral { get; private set; }

    /// <summary>Nose and tail are within its own lane.</summary>
    public bool IsInLane => Lateral == 0 && MathF.Abs(TailLateral) < 0.4f;

    /// <summary>For a tram, the pose of its first car.</summary>
    public VehiclePose Pose { get; internal set; }

    /// <summary>The pose one step ago, to draw smoothly in between.</summary>
    public VehiclePose LastPose { get; internal set; }

    public Outline Outline => OutlineOf(car: 0);

    /// <param name="car">The car of a tram, counted from the front.</param>
    public Outline OutlineOf(int car)
    {
        var pose = car == 0 ? Pose : Tram!.PoseOf(car);
        return new Outline(pose.Position, pose.Heading, Type.CarLength, Type.Width);
    }

    public Indicator Indicator { get; internal set; }
    public bool IsBraking => Acceleration < -0.6f || Speed < 0.1f && !IsReversing;

    /// <summary>Seconds of standing still.</summary>
    public float Waiting { get; internal set; }

    /// <summary>Stands near the player where it doesn't belong, and may be in his way.</summary>
    public bool IsStranded { get; internal set; }

    /// <summary>Why the junction ahead did not let the car in, the last time it asked.</summary>
    public Refusal Refusal { get; internal set; }

    /// <summary>While true the driver brakes to a halt and stays there; for the game's rules.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The turn that it is on or takes next.</summary>
    public TurnLane? Turn => Lane as TurnLane ?? (Route.Count > 0 ? Route[0] : null);

    /// <summary>The next turns, nearest first.</summary>
    internal readonly List<TurnLane> Route = new(4);

    /// <summary>The lanes the tail may still be in, latest first.</summary>
    internal Lane? Previous,
        BeforePrevious;

    /// <summary>The car waits outside the junction ahead because of the player.</summary>
    internal bool IsKeptOutByPlayer;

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

    internal Detour? Detour;

    /// <summary>Stands for it in the lane that its detour borrows.</summary>
    internal readonly Obstacle AsObstacle = new() { IsTraffic = true };

    /// <summary>Metres that it still wants to back off.</summary>
    internal float ToBackOff;
    internal float ReverseSpeed;
    internal float PlannedAcceleration;

    /// <summary>From the front bumper to the end of the lane.</summary>
    public float Remaining => Lane.Length - Along;

    public override string ToString() =>
        $"{Type.Name} {Id} ({Along:0.0} of {Lane.Length:0.0} m along {Lane}, {Lateral:0.0} m aside, {Velocity:0.0} m/s, waits {Waiting:0} s, {Refusal})";

    /// <summary>Forgets all of its last drive.</summary>
    internal void Renew(int id, VehicleType type, DriverStyle style, Lane lane, float along, TramLine? line = null)
    {
        (Id, Type, Length, Style, Lane, Along) = (id, type, type.Length, style, lane, along);
        Speed = Acceleration = PlannedAcceleration = BrakingForPlayer = Lateral = TailLateral = ToBackOff = ReverseSpeed = Waiting = Hesitation = 0;
        Previous = BeforePrevious = Leaving = WantedLane = Granted = null;
        (Indicator, Refusal, IsHeld, HasHalted, IsStranded, Detour) = (default, default, false, false, false, null);
        IsKeptOutByPlayer = false;
        Route.Clear();
        Tram = line is null ? null : new Tram(this, line);
    }

    /// <summary>Distance of the rear bumper from the lane's start.</summary>
    public float Tail => Along - Length;

    /// <summary>Whether any of its cars covers a part of a place, now or after driving so many metres straight on.</summary>
    public bool Touches(Outline place, float driven = 0)
    {
        for (var car = 0; car < Type.Cars; car++)
            if (place.Touches(OutlineOf(car).Swept(driven)))
                return true;
        return false;
    }

    /// <summary>Metres in which it comes to a halt without frightening anybody.</summary>
    internal float StoppingDistance => Speed * Speed / (2 * 3);

    /// <summary>How far its driver must look to be able to stop in comfort.</summary>
    internal float Sight => 15 + Speed * 1.5f + Speed * Speed / (2 * 1.6f);

    /// <summary>The front's distance from the start of a turn on its way; negative before it, beyond its length after it.</summary>
    public float AlongTurn(TurnLane turn)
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

    /// <summary>Puts nose and tail so far to the right of the line that it follows. Changing <see cref="Lateral"/> alone steers: the tail trails.</summary>
    internal void Shift(float metres) => (Lateral, TailLateral) = (Lateral + metres, TailLateral + metres);

    /// <summary>Brings nose and tail closer to the line, each by so many metres at most, even while it stands.</summary>
    internal void PullIn(float metres) =>
        (Lateral, TailLateral) = (Lateral - Math.Clamp(Lateral, -metres, metres), TailLateral - Math.Clamp(TailLateral, -metres, metres));

    /// <summary>For a car that has just been put on the road.</summary>
    internal void ResetPose()
    {
        Tram?.Follow(isNew: true);
        UpdatePose(0);
        LastPose = Pose;
    }

    internal void UpdatePose(float seconds)
    {
        LastPose = Pose;
        if (Tram is not null)
        {
            Tram.Follow();
            Pose = Tram.PoseOf(0);
            return;
        }
        // Two points of the body follow the lane, chosen so that neither nose, middle nor tail sweeps far out of it.
        var guide = Type.FrontOverhang / 2;
        var behind = (Length - Type.FrontOverhang - Type.Wheelbase) / 2;
        var span = Length - guide - behind;
        var front = PointAt(Along - guide);
        var rear = PointAt(Along - guide - span);
        var heading = Vector3.Normalize(front - rear);
        if (Lateral != 0 || TailLateral != 0)
        {
            var lag = Lateral - TailLateral;
            TailLateral += MathF.Abs(lag) < 0.01f ? lag : lag * MathF.Min(1, MathF.Abs(Velocity) * seconds / Type.Wheelbase);
            var right = Ground.Right(heading);
            (front, rear) = (front + right * Lateral, rear + right * TailLateral);
            heading = Vector3.Normalize(front - rear);
        }
        Pose = new VehiclePose((front + rear + heading * (guide - behind)) / 2, heading);
    }

    /// <summary>Axles follow the path that the car has driven, so long vehicles cut corners as real ones do.</summary>
    private Vector3 PointAt(float along) => along >= 0 ? Lane.Curve.At(along) : PointBehind(along);

    private Vector3 PointBehind(float along)
    {
        if (Previous is null)
            return Lane.Curve.AtExtended(along);
        along += Previous.Length;
        return along >= 0 || BeforePrevious is null
            ? Previous.Curve.AtExtended(along)
            : BeforePrevious.Curve.AtExtended(along + BeforePrevious.Length);
    }
}
