/*
 * Joins a painted body, a driver and a headlight beam into one car that is moved as a whole. Place
 * is called with each new pose and works out from the last one how far the wheels rolled and how
 * they are steered; Light passes on the lamps when they change. Hide keeps everything for later
 * use, while Dispose takes it out of the renderer.
 */
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Movaria.Roads.Network;

namespace Movaria.Traffic.Drawing;

/// <summary>One driving car as it is seen: its place, driver, turning wheels, brake lamps, indicators and headlights.</summary>
public sealed class ShownVehicle : IDisposable
{
    /// <summary>Metres from the camera.</summary>
    private const float WheelsTurnWithin = 70,
        DriverWithin = 55;

    private readonly Renderer _renderer;
    private readonly DrawnObject _shown,
        _driver;
    private readonly LocalLight _beam = new()
    {
        Colour = new Vector3(1.9f, 1.75f, 1.5f),
        Range = 34,
        ConeAngle = 60,
        BeamTop = 0,
        Halo = .7f,
        On = false,
    };
    /// <summary>
    /// The lamps shown last; null after Hide, so that the next call of Light gets through even with
    /// the same state.
    /// </summary>
    private StreetLamps? _lit;
    private float _spin,
        _steer;

    public ShownVehicle(Renderer renderer, CarFleet fleet, StreetCar car, float seed)
    {
        (_renderer, Car) = (renderer, car);
        _shown = fleet.Add(car, Matrix4x4.Identity, seed);
        _driver = fleet.AddDriver(car);
        (_driver.Visible, _driver.CastsShadow) = (false, false);
        CarFleet.Dress(_driver, seed);
        _beam.PairGap = car.Type.Width * .68f;
        renderer.Add(_beam);
        // Place leaves the wheels alone when the car is far off or has hardly moved, so they need
        // a valid pose from the start.
        PoseWheels();
    }

    public StreetCar Car { get; }

    /// <summary>It dissolves as it nears this many metres from the camera.</summary>
    public float DrawDistance
    {
        set => (_shown.DrawDistance, _driver.DrawDistance) = (value, MathF.Min(value, DriverWithin));
    }

    /// <summary>Takes the paint of a parked car of the same model, without garbage.</summary>
    public void PaintLike(DrawnObject parked)
    {
        _shown.Copy("BodyPaint", parked);
        _shown.Copy("PaintSecond", parked);
    }

    public void Dissolve(float left, Vector3 eye)
    {
        _shown.Dissolve(left, eye);
        _driver.Dissolve(left, eye);
        // The beam doesn't fade with the body, so it stays on until nothing is left, provided the
        // lights were on.
        _beam.On = left > 0 && _lit is { HasLightsOn: true };
    }

    /// <summary>Out of sight until it is placed again.</summary>
    public void Hide() => (_shown.Visible, _driver.Visible, _beam.On, _lit) = (false, false, false, null);

    /// <param name="distance">From the camera.</param>
    public void Place(in Matrix4x4 place, float distance)
    {
        // The old transform must be read before it is overwritten, as the wheels are posed from
        // the difference.
        var (before, ahead) = (_shown.Transform, place.Z.AsVector3());
        (_shown.Transform, _shown.Visible) = (place, true);
        _driver.Visible = distance < DriverWithin + 5;
        if (_driver.Visible)
            _driver.Transform = place;
        _beam.Position = place.Translation + ahead * (Car.Type.Length / 2) + new Vector3(0, Car.LampHeight, 0);
        _beam.Direction = ahead;

        // Negative in reverse. Below half a millimetre the division for the bend would blow up,
        // and more than 5 m is a jump to a new place, not driving.
        var driven = Vector3.Dot(place.Translation - before.Translation, ahead);
        if (distance > WheelsTurnWithin || MathF.Abs(driven) is < .0005f or > 5)
            return;
        // The front wheels stand as the bend that was just driven asks for.
        var bend = Vector3.Dot(ahead, before.X.AsVector3()) / driven;
        // The bend is one over the radius: 10 m with a wheelbase of 2.7 m asks for atan(0.27),
        // about 0.26 rad. Easing goes by metres driven, so the wheels don't turn while the car
        // stands.
        _steer += (Math.Clamp(MathF.Atan(bend * Car.Type.Wheelbase), -.6f, .6f) - _steer) * MathF.Min(1, MathF.Abs(driven));
        _spin = (_spin + driven / Car.Design.Size.WheelRadius) % MathF.Tau;
        PoseWheels();
    }

    /// <param name="indicator">The sides that are lit in this moment.</param>
    public void Light(bool brakes, bool reverses, Indicator indicator, bool lamps)
    {
        var lit = new StreetLamps(_renderer.Environment.LampDimming, IsRunning: true, lamps, brakes, indicator, reverses);
        if (_lit == lit)
            return;

        (_lit, _beam.On) = (lit, lamps);
        lit.ShowOn(_shown);
    }

    public void Dispose()
    {
        _shown.Remove();
        _driver.Remove();
        _renderer.Remove(_beam);
    }

    private static void Write(Span<Vector4> rows, int joint, in Matrix4x4 matrix)
    {
        // Transposing puts the translation into the fourth components, so three rows hold the
        // whole transform; joint 2 fills rows 6 to 8.
        var columns = Matrix4x4.Transpose(matrix);
        (rows[joint * 3], rows[joint * 3 + 1], rows[joint * 3 + 2]) = (columns.X, columns.Y, columns.Z);
    }

    private void PoseWheels()
    {
        var rows = _shown.Joints(Car.Wheels.Length + 1);
        var rolled = Matrix4x4.CreateRotationX(_spin);
        // Roll comes first, then steering; the other way round, a steered wheel would wobble about
        // the car's axle.
        var steered = rolled * Matrix4x4.CreateRotationY(_steer);
        Write(rows, 0, Matrix4x4.Identity);
        for (var i = 0; i < Car.Wheels.Length; i++)
        {
            var (centre, turn) = (Car.Wheels[i].Centre, Car.Wheels[i].Steered ? steered : rolled);
            // Keeps the wheel's centre in place while it turns. The matrix is a copy, so the other
            // wheels still get the plain rotation.
            turn.Translation = centre - Vector3.TransformNormal(centre, turn);
            Write(rows, i + 1, turn);
        }
    }
}
