using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>A hall with one car on a turning stand, lit as a room for as long as it is there.</summary>
public sealed class ShowroomScene : Component
{
    private const float TurnSpeed = 4;

    [Inject]
    private Renderer _renderer;
    private Viewpoint _eye = null!;
    private (float Exposure, float Saturation, bool ReflectWater, float MirrorHeight) _outside;

    public required MeshData[] Building { get; init; }

    /// <summary>The car becomes its child.</summary>
    public SceneObject Stand { get; private set; } = null!;

    /// <summary>
    /// A view that fills the picture with the car, whatever its size. The eye stays inside the hall: for a bus the lens
    /// widens instead.
    /// </summary>
    /// <param name="around">Where in the hall to look from: 0 in front of the stand, 90 at its right.</param>
    public void LookAt(CarDesign design, float around, float height = 1.15f, float fieldOfView = 27, float fill = 1)
    {
        float angle = around * MathF.PI / 180,
            seen = (around - Stand.Transform.Angles.Y) * MathF.PI / 180;
        float length = design.Side.Cabin ? design.Size.Length : MathF.Max(design.Size.Length, 6.2f);
        var size = MathF.Max(length * (.55f + .45f * MathF.Abs(MathF.Sin(seen))), design.Size.Height * 2.1f);
        var distance = size * .542f / MathF.Tan(fieldOfView * MathF.PI / 360) / fill;
        var direction = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
        var room =
            MathF.Min(
                (direction.X > 0 ? Hall.High.X : Hall.Low.X) / MinAway(direction.X),
                (direction.Z > 0 ? Hall.High.Z : Hall.Low.Z) / MinAway(direction.Z)
            ) - .7f;
        if (distance > room)
        {
            fieldOfView = 360 / MathF.PI * MathF.Atan(MathF.Tan(fieldOfView * MathF.PI / 360) * distance / room);
            distance = room;
        }

        _eye.Transform.Position = direction * distance + new Vector3(0, height, 0);
        _eye.Transform.LookAt(new Vector3(0, design.Size.Height * .44f, 0));
        _eye.FieldOfView = fieldOfView;
    }

    protected override void OnCreated()
    {
        CarMaterials.Define(_renderer);
        foreach (var material in Hall.Materials)
            _renderer.Define(material);
        foreach (var mesh in Building)
            Object.AddChild("Building").Add(new MeshView { Mesh = mesh });
        Hall.AddLights(Object);

        var disc = new MeshData();
        Blocks.Ring(disc, "Stand", 0, Hall.StandRadius, 0);
        Stand = Object.AddChild("Stand");
        Stand.Add(new MeshView { Mesh = disc });
        _eye = Object.AddChild("Eye", at: Pose.At(new Vector3(5.7f, 1.15f, 7.8f), new Vector3(3, 216, 0))).Add(new Viewpoint { FieldOfView = 27 });

        var light = _renderer.Environment;
        _outside = (light.Exposure, light.Saturation, _renderer.ReflectWater, _renderer.MirrorHeight);
        light.Room = new RoomLight(Hall.Low, Hall.High) { Centre = new(0, 1.1f, 0) };
        (light.Exposure, light.Saturation) = (.74f, 1.06f);
        (_renderer.ReflectWater, _renderer.MirrorHeight) = (true, 0); // The polished floor.
    }

    protected override void OnStarted()
    {
        foreach (var view in Object.GetAllInChildren<MeshView>())
            view.Drawn.CastsShadow = false;
    }

    protected override void OnFrame() => Stand.Transform.RotateAround(Vector3.Zero, Vector3.UnitY, TurnSpeed * Time.Delta);

    protected override void OnDestroyed()
    {
        var light = _renderer.Environment;
        light.Room = null;
        (light.Exposure, light.Saturation, _renderer.ReflectWater, _renderer.MirrorHeight) = _outside;
    }

    private static float MinAway(float x) => MathF.Abs(x) < .01f ? .01f : x;
}
