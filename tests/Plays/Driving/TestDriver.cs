using Movaria.Game.Driving;

namespace Movaria.Plays.Driving;

/// <summary>Takes a car through the manoeuvres of the <see cref="ProvingGround"/>, deciding anew in each physics step.</summary>
internal sealed class TestDriver(Player player, VehicleController car) : IDrivingInput
{
    private Func<DrivingInput?>? _script;
    private DrivingInput _now = DrivingInput.Parked;
    private float _seconds;

    /// <summary>The most that the car has leaned to a side so far, in degrees.</summary>
    public float WorstRoll { get; private set; }

    private Vector3 Position => car.Transform.Position;

    /// <returns>Seconds from standing to a speed.</returns>
    public async Task<float> Sprint(float kmh)
    {
        await Put(ProvingGround.Straight);
        await Run(() => car.SpeedKmh < kmh ? Pedals(throttle: 1) : null);
        return _seconds;
    }

    /// <returns>Metres to a standstill.</returns>
    public async Task<float> Brake(float kmh)
    {
        await Put(ProvingGround.Straight, kmh);
        Vector3? from = null;
        await Run(() => (from ??= Position) == Position || car.Speed > 0.05f ? Pedals(brake: 1) : null);
        return Position.Z - from!.Value.Z;
    }

    /// <returns>How many cones it has touched or passed on the wrong side.</returns>
    public async Task<int> Slalom(float kmh)
    {
        await Put(ProvingGround.Slalom + Vector3.UnitZ * 10, kmh);
        var size = car.Design.Size;
        var missed = new HashSet<int>();
        await Run(() =>
        {
            int cone = (int)MathF.Round((Position.Z - ProvingGround.FirstCone) / ProvingGround.ConeGap);
            var seen = car.Transform.ToLocal(ProvingGround.Slalom + Vector3.UnitZ * (ProvingGround.FirstCone + cone * ProvingGround.ConeGap));
            if (
                cone is >= 0 and < ProvingGround.Cones
                && seen.Z < size.NoseZ
                && seen.Z > size.TailZ
                && seen.X * (cone % 2 == 0 ? -1 : 1) < size.Width / 2
            )
                missed.Add(cone);
            return cone < ProvingGround.Cones ? Hold(kmh, Line(Position.Z + MathF.Max(0.5f * size.Wheelbase, car.Speed * 0.3f))) : null;
        });
        return missed.Count;

        Vector3 Line(float z)
        {
            float cones = (z - ProvingGround.FirstCone) / ProvingGround.ConeGap;
            float swing = (size.Width / 2 + size.Length * size.Length * 0.013f + 0.1f) * Math.Clamp(cones + 1.5f, 0, 1);
            return ProvingGround.Slalom + new Vector3(swing * MathF.Cos(cones * MathF.PI), 0, z);
        }
    }

    /// <returns>The speed that is left on top of the kerb.</returns>
    public async Task<float> ClimbKerb(float kmh)
    {
        await Put(ProvingGround.Kerb, kmh);
        await Run(() => Position.Z < 27 ? Hold(kmh, Position + Vector3.UnitZ * 10) : null);
        return Position.Y > ProvingGround.KerbHeight - 0.05f ? car.SpeedKmh : 0;
    }

    /// <returns>Metres that it rolled back, and the speed after five seconds.</returns>
    public async Task<(float RollBack, float Kmh)> StartOnHill()
    {
        await Put(ProvingGround.Hill + new Vector3(0, 30 * ProvingGround.Grade, 30));
        float from = Position.Z,
            back = 0;
        await Run(() =>
        {
            back = MathF.Max(back, from - Position.Z);
            return _seconds < 5 ? Pedals(throttle: Math.Clamp((_seconds - 0.5f) * 2, 0, 0.9f)) : null;
        });
        return (back, car.Speed * 3.6f);
    }

    /// <returns>The most that it held round the bend for a second, in g.</returns>
    public async Task<float> Corner(float fromKmh)
    {
        await Put(ProvingGround.Bend, fromKmh);
        var centre = ProvingGround.Bend + Vector3.UnitX * ProvingGround.BendRadius;
        float held = 0,
            best = 0;
        await Run(() =>
        {
            var spoke = Position - centre;
            held += (car.Speed * car.Speed / spoke.Length() / 9.81f - held) * 0.02f;
            best = MathF.Max(best, held);
            float along = MathF.Atan2(spoke.Z, -spoke.X) * ProvingGround.BendRadius;
            return _seconds < 14 && spoke.Length() < ProvingGround.BendRadius + 3
                ? Hold(fromKmh + 2.5f * _seconds, ProvingGround.OnBend(along + car.Speed * 0.4f))
                : null;
        });
        return best;
    }

    /// <summary>Sets the car down at a speed, or standing on its brakes.</summary>
    public async Task Put(Vector3 place, float kmh = 0)
    {
        car.InputSource = this;
        car.Engine.StartAtOnce();
        car.Teleport(Pose.At(place), kmh / 3.6f);
        _now = Pedals();
        if (kmh == 0)
            await Run(() => _seconds < 1 ? Pedals(brake: 1) : null);
    }

    /// <summary>Until the script answers null; its last answer stays.</summary>
    public async Task Run(Func<DrivingInput?> script, float atMost = 60)
    {
        (_script, _seconds) = (script, 0);
        if (!await Wait.Until(() => _script is null, atMost))
            throw new PlayException($"{car.Design.FullName}: a manoeuvre has not ended after {atMost} s");
    }

    float IDrivingInput.Steering()
    {
        // The first thing that the car asks in a step.
        if (_script?.Invoke() is { } next)
            (_now, _seconds) = (next, _seconds + player.Game.Time.FixedStep);
        else
            _script = null;
        WorstRoll = MathF.Max(WorstRoll, float.RadiansToDegrees(MathF.Abs(MathF.Asin(car.Transform.Right.Y))));
        return _now.Steering;
    }

    float IDrivingInput.Throttle() => _now.Throttle;

    float IDrivingInput.Brakes() => _now.Brakes;

    float IDrivingInput.Handbrake() => _now.Handbrake;

    private static DrivingInput Pedals(float throttle = 0, float brake = 0) => new(0, throttle, brake, Clutch: 1, Handbrake: 0, Horn: false);

    private DrivingInput Hold(float kmh, Vector3 towards) =>
        Pedals(Math.Clamp(0.1f + (kmh - car.SpeedKmh) * 0.1f, 0, 1)) with
        {
            Steering = ScriptedDriver.SteerTo(car, towards),
        };
}
