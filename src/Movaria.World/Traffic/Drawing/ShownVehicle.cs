using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Movaria.Roads.Network;

namespace Movaria.Traffic.Drawing;

/// <summary>One driving car as it is seen: its place, driver, turning wheels, brake lamps, indicators and headlights.</summary>
public sealed class ShownVehicle : IDisposable
{
    /// <summary>Metres from the camera. The glass darkens towards the end of the driver's range, so that he doesn't pop up.</summary>
    private const float WheelsTurnWithin = 70,
        DriverWithin = 45,
        ClearGlassWithin = 28;
    private const float ClearGlass = .5f,
        DarkGlass = .93f;

    private static readonly Vector3 Amber = new(4.5f, 1.5f, .05f);

    private readonly Renderer _renderer;
    private readonly DrawnObject _shown,
        _cabin;
    private readonly LocalLight _beam = new()
    {
        Colour = new Vector3(1.9f, 1.75f, 1.5f),
        Range = 34,
        ConeAngle = 60,
        BeamTop = 0,
        Halo = .7f,
        On = false,
    };
    private (bool Brakes, Indicator Indicator, bool Lamps)? _lit;
    private float _glass = DarkGlass,
        _spin,
        _steer;

    public ShownVehicle(Renderer renderer, CarFleet fleet, StreetCar car, float seed)
    {
        (_renderer, Car) = (renderer, car);
        _shown = fleet.Add(car, Matrix4x4.Identity, seed);
        _cabin = fleet.AddCabin(car);
        (_cabin.Visible, _cabin.CastsShadow) = (false, false);
        CarFleet.Dress(_cabin, seed);
        _beam.PairGap = car.Type.Width * .68f;
        renderer.Add(_beam);
        PoseWheels();
    }

    public StreetCar Car { get; }

    /// <summary>It dissolves as it nears this many metres from the camera.</summary>
    public float DrawDistance
    {
        set => _shown.DrawDistance = _cabin.DrawDistance = value;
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
        _cabin.Dissolve(left, eye);
    }

    /// <summary>Out of sight until it is placed again.</summary>
    public void Hide() => (_shown.Visible, _cabin.Visible, _beam.On, _lit) = (false, false, false, null);

    /// <param name="distance">From the camera.</param>
    public void Place(in Matrix4x4 place, float distance)
    {
        var (before, ahead) = (_shown.Transform, place.Z.AsVector3());
        (_shown.Transform, _shown.Visible) = (place, true);
        ShowDriver(place, distance);
        _beam.Position = place.Translation + ahead * (Car.Type.Length / 2) + new Vector3(0, .65f, 0);
        _beam.Direction = ahead;

        var driven = Vector3.Dot(place.Translation - before.Translation, ahead);
        if (distance > WheelsTurnWithin || MathF.Abs(driven) is < .0005f or > 5)
            return;
        // The front wheels stand as the bend that was just driven asks for.
        var bend = Vector3.Dot(ahead, before.X.AsVector3()) / driven;
        _steer += (Math.Clamp(MathF.Atan(bend * Car.Type.Wheelbase), -.6f, .6f) - _steer) * MathF.Min(1, MathF.Abs(driven));
        _spin = (_spin + driven / Car.Design.Size.WheelRadius) % MathF.Tau;
        PoseWheels();
    }

    /// <param name="indicator">The sides that are lit in this moment.</param>
    public void Light(bool brakes, Indicator indicator, bool lamps)
    {
        if (_lit == (brakes, indicator, lamps))
            return;
        _lit = (brakes, indicator, lamps);
        _beam.On = lamps;
        _shown.Glow("HeadLight", lamps ? new Vector3(7, 6.6f, 5.8f) : Vector3.Zero);
        _shown.Glow("DayLight", lamps ? new Vector3(5, 4.9f, 4.6f) : new Vector3(1.2f));
        var tail = lamps ? new Vector3(.9f, .004f, .01f) : Vector3.Zero;
        _shown.Glow("TailLight", brakes ? new Vector3(2.6f, .02f, .03f) : tail);
        _shown.Glow("BrakeLight", brakes ? new Vector3(4, .03f, .04f) : Vector3.Zero);
        _shown.Glow("IndicatorLeft", indicator is Indicator.Left or Indicator.Hazard ? Amber : Vector3.Zero);
        _shown.Glow("IndicatorRight", indicator is Indicator.Right or Indicator.Hazard ? Amber : Vector3.Zero);
    }

    public void Dispose()
    {
        _shown.Remove();
        _cabin.Remove();
        _renderer.Remove(_beam);
    }

    private static void Write(Span<Vector4> rows, int joint, in Matrix4x4 matrix)
    {
        var columns = Matrix4x4.Transpose(matrix);
        (rows[joint * 3], rows[joint * 3 + 1], rows[joint * 3 + 2]) = (columns.X, columns.Y, columns.Z);
    }

    private void ShowDriver(in Matrix4x4 place, float distance)
    {
        _cabin.Visible = distance < DriverWithin || Car.Design.Side.Open;
        if (_cabin.Visible)
            _cabin.Transform = place;
        float glass = float.Lerp(ClearGlass, DarkGlass, Math.Clamp((distance - ClearGlassWithin) / (DriverWithin - ClearGlassWithin), 0, 1));
        if (glass != _glass)
            _shown.Fade("TintedGlass", _glass = glass);
    }

    private void PoseWheels()
    {
        var rows = _shown.Joints(Car.Wheels.Length + 1);
        var rolled = Matrix4x4.CreateRotationX(_spin);
        var steered = rolled * Matrix4x4.CreateRotationY(_steer);
        Write(rows, 0, Matrix4x4.Identity);
        for (var i = 0; i < Car.Wheels.Length; i++)
        {
            var (centre, turn) = (Car.Wheels[i].Centre, Car.Wheels[i].Steered ? steered : rolled);
            turn.Translation = centre - Vector3.TransformNormal(centre, turn);
            Write(rows, i + 1, turn);
        }
    }
}
