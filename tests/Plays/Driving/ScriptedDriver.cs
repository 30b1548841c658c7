using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Plays.Driving;

/// <summary>Drives the player's car along a course with stick, triggers and keys, as a careful person would.</summary>
internal sealed class ScriptedDriver
{
    private readonly Player _player;
    private readonly VehicleController _car;
    private readonly Course _course;
    private readonly DrivingStyle _style;
    private readonly Lookout? _lookout;
    private Key _heldKey;
    private double _nextSignalAt;

    public ScriptedDriver(Player player, Course course, DrivingStyle? style = null)
    {
        (_player, _car, _course, _style) = (player, player.Car, course, style ?? new());
        if (IsLong)
            _style = _style with { Cornering = _style.Cornering / 2 };
        _lookout = CityMap.InstanceOrNull is { } map ? new Lookout(_car, course, map.Traffic, _style) : null;
        (Along, _) = course.Project(_car.Transform.Position, -10, MathF.Min(course.Line.Length, 60));
    }

    /// <summary>Metres of the course that lie behind the middle of the car.</summary>
    public float Along { get; private set; }

    /// <summary>The farthest that the car has been from the line.</summary>
    public float WorstOffset { get; private set; }

    /// <summary>What holds it back now, such as "a red light".</summary>
    public string Minding { get; private set; } = "";

    public bool HasArrived => _style.StopsAtEnd ? Along > _course.Line.Length - 1 && _car.SpeedKmh < 0.5f : Along >= _course.Line.Length;

    private bool IsLong => _car.Design.Size.Wheelbase > 4.5f;

    /// <summary>The steering that takes a car to a point: along the circle that its rear axle is on.</summary>
    public static float SteerTo(VehicleController car, Vector3 target)
    {
        var way = car.Transform.ToLocal(target) - new Vector3(0, 0, car.Design.Size.RearAxle);
        float curvature = 2 * way.X / MathF.Max(way.X * way.X + way.Z * way.Z, 1);
        // Tyres need slip to corner, so at speed the wheels must turn further than geometry says.
        float angle = MathF.Atan(curvature * car.Design.Size.Wheelbase * (1 + car.Speed * car.Speed / 900));
        return Math.Clamp(float.RadiansToDegrees(angle) / car.State.SteerLimit, -1, 1);
    }

    /// <summary>Roughly what the engine gives at the present speed, in m/s².</summary>
    public static float StrongestAcceleration(VehicleController car) =>
        MathF.Min(7, 600 * car.Engine.PeakPower / car.Spec.Chassis.Mass / MathF.Max(10, car.Speed));

    /// <summary>Drives until it has arrived, the time is up or the condition holds, and then lets go of everything. Call it again to go on.</summary>
    /// <returns>False if the time ran out.</returns>
    public async Task<bool> Drive(float seconds, Func<bool>? until = null)
    {
        var time = _player.Game.Time;
        double end = time.RealNow + seconds;
        while (_car.IsAlive && !HasArrived && until?.Invoke() != true && time.RealNow < end)
        {
            Step();
            await Wait.NextFrame();
        }

        _player.Work(steering: 0, throttle: 0, brake: 0);
        ReleaseKey();
        return time.RealNow < end;
    }

    /// <summary>Looks and acts once; for who moves the game on by himself.</summary>
    public void Step()
    {
        var time = _player.Game.Time;
        (Along, float offset) = _course.Project(_car.Transform.Position, Along - 2, Along + 8);
        WorstOffset = MathF.Max(WorstOffset, offset);
        var (throttle, brake) = Pedals(WantedAcceleration(time.Delta));
        _player.Work(Steering(), throttle, brake);
        ReleaseKey();
        if (_style.Indicates && time.Now > _nextSignalAt)
            Signal(time);
    }

    private float Steering()
    {
        var size = _car.Design.Size;
        if (!IsLong)
            return SteerTo(_car, PointAhead(MathF.Max(0.5f * size.Wheelbase + 1.2f, _car.Speed * 0.55f)));

        // With its rear wheels on the line, a bus would swing its nose through the oncoming lane. So the front wheels follow it.
        float frontAxle = size.RearAxle + size.Wheelbase;
        float preview = frontAxle + MathF.Max(3, _car.Speed * 0.7f);
        // To the right it takes a corner a little wider, or its side would sweep the pavement. Roundabouts leave no room for that.
        float toTheRight = -Ground.Turn(_course.Line.DirectionAt(Along), _course.Line.DirectionAt(Along + preview + 2));
        bool isAtRing = _course.LaneAt(Along + frontAxle) is TurnLane { Junction.Roundabout: not null };
        var way = _car.Transform.ToLocal(PointAhead(preview)) - new Vector3(isAtRing ? 0 : Math.Clamp(toTheRight / 60, 0, 0.7f), 0, frontAxle);
        return Math.Clamp(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)) / _car.State.SteerLimit, -1, 1);
    }

    private Vector3 PointAhead(float metres)
    {
        float aside = _style.Wander * MathF.Sin(Along / 11);
        if (_style.KeepsToTheMiddle && _course.LaneAt(Along + metres) is { Oncoming: not null, Road.Kind: var kind })
            aside -= kind.LaneWidth / 2 + 0.3f;
        return _course.Line.AtExtended(Along + metres) + Ground.Right(_course.Line.DirectionAt(Along + metres)) * aside;
    }

    private float WantedAcceleration(float seconds)
    {
        float wanted = MathF.Min(_style.Acceleration, 1.2f * (SpeedAt(Along) - _car.Speed));
        Minding = "";
        foreach (var hazard in Bends().Concat(_lookout?.Look(Along, seconds) ?? []))
        {
            float allowed = MathF.Sqrt(MathF.Max(0, hazard.Speed * hazard.Speed + 2 * _style.Braking * hazard.Distance));
            // On the curve of speeds that ends at the hazard, it slows at just the rate that it likes.
            float closing = MathF.Max(0, _car.Speed - hazard.Speed);
            float asked = allowed < 0.7f ? -2.5f - 2 * _car.Speed : 2 * (allowed - _car.Speed) - _style.Braking * closing / allowed;
            if (asked < wanted)
                (wanted, Minding) = (asked, hazard.What);
        }

        return wanted;
    }

    private IEnumerable<Hazard> Bends()
    {
        if (_style.StopsAtEnd)
            yield return new Hazard("the end", _course.Line.Length - Along, 0);
        for (float ahead = 2; ahead < 8 + _car.Speed * _car.Speed / _style.Braking / 2; ahead += 1.5f)
            yield return new Hazard("the road", ahead - 2, SpeedAt(Along + ahead));
    }

    private float SpeedAt(float along) =>
        MathF.Min(
            MathF.Min(
                _style.TopSpeed / 3.6f,
                MathF.Max(_course.SpeedLimitAt(along), _course.SpeedLimitAt(MathF.Max(0, along - _style.LateForLimits))) * _style.Pace
            ),
            _course.BendSpeedAt(along, _style.Cornering)
        );

    private (float Throttle, float Brake) Pedals(float acceleration)
    {
        float force = acceleration + 0.3f + 9.81f * _car.Transform.Forward.Y;
        if (acceleration < 0 && _car.Speed < 0.6f)
            // A car that has stopped holds itself, and a foot that stays on the brake would ask for reverse.
            return (0, _car.Speed > 0.15f ? 0.25f : 0);

        // Downhill, too, only gas lets go of a car that holds itself.
        if (acceleration > 0 && _car.Speed < 0.6f)
            force = MathF.Max(force, 0.5f);
        return force > 0 ? (MathF.Min(1, force / StrongestAcceleration(_car)), 0) : (0, MathF.Min(1, -force / (9.81f * _car.Spec.Brakes.Strength)));
    }

    private void Signal(Clock time)
    {
        var wanted = _course.SignalAt(Along);
        // A course may begin inside a turn: what was switched on for it stays on up to the first lane.
        bool isInTurn = wanted == BlinkerState.None && _course.Legs is [var first, ..] && Along < first.Entry;
        if (wanted == _car.Lights.Indicator || isInTurn)
            return;

        // The key of the side that is on switches it off.
        var side = wanted == BlinkerState.None ? _car.Lights.Indicator : wanted;
        _heldKey = DrivingBinding.Of(side == BlinkerState.Left ? DrivingAction.BlinkerLeft : DrivingAction.BlinkerRight).Key;
        _player.Hold(_heldKey);
        _nextSignalAt = time.Now + 0.25;
    }

    private void ReleaseKey()
    {
        if (_heldKey != Key.None)
            _player.Release(_heldKey);
        _heldKey = Key.None;
    }
}
