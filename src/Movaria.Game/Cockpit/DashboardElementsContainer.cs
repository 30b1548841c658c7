/*
 * Builds the cluster out of thin meshes and keeps their pictures up to date. OnCreated makes two
 * textures, then the panes, lamps, needles and bar, and lists the gauges for whoever feeds them.
 * Each frame's caller feeds Gauges and DashboardLights first and calls Show afterwards, which
 * uploads a texture only if the unit or a text has changed. PaintFace sets the scales of the
 * gauges together with the print, so that needles and numbers agree.
 */
using Movaria.Cars.Geometry;
using Movaria.Cars.Interior;
using Movaria.Game.Cockpit.Gauges;
using Movaria.Game.Driving;
using Movaria.Game.Options;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;
using SkiaSharp;

namespace Movaria.Game.Cockpit;

/// <summary>
/// The instrument cluster, with scales that suit its car. Needles and lamps are meshes over a face that is painted
/// once; only the small readout is painted again, when it changes.
/// </summary>
public sealed class DashboardElementsContainer : Component
{
    private const float LampSize = 36;

    /// <summary>
    /// Taken from the width alone and used for both axes, so that round things stay round.
    /// </summary>
    private static readonly float MetresPerPixel = Seating.ClusterSize.X / ClusterFace.Width;

    [Inject]
    private Renderer _renderer;
    private VehicleController _car = null!;
    private PaintedTexture _face = null!,
        _readout = null!;
    private OrbitalGauge _revs = null!,
        _speed = null!;
    private readonly TextGauge _speedText = new() { Type = GaugeType.Speed };
    private readonly GearDisplay _gear = new() { Type = GaugeType.Gear };
    /// <summary>
    /// Equals the blank texts of an engine that is off, so the readout is not painted before there
    /// is something to write.
    /// </summary>
    private (string Speed, string Gear) _written = ("", "");
    private bool? _isMetric;

    public DashboardLights DashboardLights { get; } = new();

    public List<BaseGauge> Gauges { get; } = [];

    /// <summary>The colour of the scales.</summary>
    public required SKColor Accent { get; init; }

    /// <summary>After the gauges have been fed.</summary>
    public void Show()
    {
        // The unit can be switched during a drive, which changes numbers, steps and needle ranges
        // alike.
        if (_isMetric != SpeedConverter.IsMetric())
            PaintFace();
        if (_written == (_speedText.Text, _gear.Text))
            return;

        _written = (_speedText.Text, _gear.Text);
        _readout.Clear();
        ClusterFace.PaintReadout(_readout.Painter, _written.Speed, _written.Gear);
        _readout.Upload();
    }

    protected override void OnCreated()
    {
        // The car must already be among the parents, since PaintFace below reads its engine and
        // top speed.
        _car = Object.GetInParents<VehicleController>()!;
        _face = Own(new PaintedTexture(_renderer, ClusterFace.Width, ClusterFace.SheetHeight));
        _readout = Own(new PaintedTexture(_renderer, (int)ClusterFace.Readout.Width, (int)ClusterFace.Readout.Height));

        // Leaves out the strip of signs, which would otherwise show beneath the face.
        var whole = SKRect.Create(ClusterFace.Width, ClusterFace.Height);
        AddPane("Face", whole, OnSheet(whole), _face, layer: 0, radius: 0.025f);
        AddPane("Readout", ClusterFace.Readout, Pane.Painted, _readout, layer: 1);
        // Lamp and sign are paired by index alone. All builds a new array on each call, but with
        // the same lamps in it, so the objects assigned here stay.
        foreach (var (i, light) in DashboardLights.All.Index())
        {
            var (sign, _, at) = ClusterFace.Lamps[i];
            var area = SKRect.Create(at.X - LampSize / 2, at.Y - LampSize / 2, LampSize, LampSize);
            light.Light = AddPane($"{sign}Lamp", area, OnSheet(ClusterFace.SignOf(i)), _face, layer: 1);
            light.ToggleActive(false);
        }

        _revs = AddNeedle(GaugeType.RPM, ClusterFace.Left);
        _speed = AddNeedle(GaugeType.Speed, ClusterFace.Right);
        Gauges.AddRange(_revs, _speed, Object.Add(_speedText), Object.Add(_gear), AddFuelBar());
        // Comes last because it writes to both needles, which must exist by then.
        PaintFace();
    }

    /// <summary>
    /// Turns pixels into fractions of the sheet: the face ends at 288 / 352, about 0.82, of its
    /// height.
    /// </summary>
    private static Vector4 OnSheet(SKRect area) =>
        new Vector4(area.Left, area.Top, area.Right, area.Bottom)
        / new Vector4(ClusterFace.Width, ClusterFace.SheetHeight, ClusterFace.Width, ClusterFace.SheetHeight);

    private void PaintFace()
    {
        bool isMetric = SpeedConverter.IsMetric();
        var revs = ClusterFace.RevCounter(_car.Engine.MaxRpm);
        var speed = ClusterFace.Speedometer(_car.TopSpeed, isMetric);
        // The needle is fed plain rpm, so the printed end is scaled back: 35 on the "× 100" dial
        // becomes 3500, and 8 on a "× 1000" dial becomes 8000.
        _revs.ValueInterval = new Vector2(0, revs.End * (revs.Step == 5 ? 100 : 1000));
        _speed.ValueInterval = new Vector2(0, speed.End);
        // Speeds arrive in km/h while the interval is in the shown unit, so needle and text have
        // to convert whenever the print is in miles.
        _speed.ConvertToMiles = _speedText.ConvertToMiles = !isMetric;
        _isMetric = isMetric;
        // Set before painting, which picks the fuel or charging sign by it.
        _gear.IsElectric = _car.Spec.Engine.IsElectric;
        _face.Clear();
        ClusterFace.Paint(_face.Painter, revs, speed, Accent, _gear.IsElectric);
        _face.Upload();
    }

    private SceneObject AddPane(string name, SKRect area, Vector4 corners, PaintedTexture picture, int layer, float radius = 0)
    {
        var mesh = Pane.Of("Screen", new Vector2(area.Width, area.Height) * MetresPerPixel, corners, radius);
        var pane = AddShining(name, mesh, new SKPoint(area.MidX, area.MidY), layer, Vector3.One);
        pane.GetRequired<MeshView>().Drawn.SetTexture("Screen", picture.Texture);
        return pane;
    }

    private OrbitalGauge AddNeedle(GaugeType type, SKPoint centre)
    {
        var mesh = new MeshData();
        var size = new Vector2(6, ClusterFace.Radius - 20) * MetresPerPixel;
        // The needle is 92 pixels long and begins 15 from its pivot, at the edge of the hub's
        // ring, so its tip reaches 107 of the 112 pixels of the radius.
        Pane.Add(mesh, "Screen", Matrix4x4.CreateTranslation(0, size.Y / 2 + 15 * MetresPerPixel, 0), size, Pane.Painted, size.X / 2);
        return AddShining($"{type}Needle", mesh, centre, layer: 3, new Vector3(1.5f, 0.13f, 0.03f))
            .Add(new OrbitalGauge { Type = type, MinMaxAngle = new(-ClusterFace.Sweep, ClusterFace.Sweep) });
    }

    private DigitalImageGauge AddFuelBar()
    {
        var mesh = new MeshData();
        var bar = ClusterFace.FuelBar;
        var size = new Vector2(bar.Width, bar.Height) * MetresPerPixel;
        // Moved by half its width so that the left end lies on the origin; the gauge scales X, and
        // the bar then grows to the right only.
        Pane.Add(mesh, "Screen", Matrix4x4.CreateTranslation(size.X / 2, 0, 0), size, Pane.Painted);
        return AddShining("FuelBar", mesh, new SKPoint(bar.Left, bar.MidY), layer: 1, new Vector3(0.7f))
            .Add(new DigitalImageGauge { Type = GaugeType.Fuel, ValueInterval = new(0, 1) });
    }

    private SceneObject AddShining(string name, MeshData mesh, SKPoint at, int layer, Vector3 colour)
    {
        // Pixels count down from the upper left corner, metres up from the middle. The left dial
        // at (178, 158) lands 206 pixels left of the middle and 14 below it.
        var onFace = new Vector2(at.X - ClusterFace.Width / 2f, ClusterFace.Height / 2f - at.Y) * MetresPerPixel;
        // Each layer lies a millimetre before the last, which keeps the panes from sharing a plane
        // with the face.
        var part = Object.AddChild(name, at: Pose.At(new Vector3(onFace, -0.001f * layer)));
        part.Add(new MeshView { Mesh = mesh }).Drawn.CastsShadow = false;
        part.Add(new Backlight { Colour = colour });
        return part;
    }
}
