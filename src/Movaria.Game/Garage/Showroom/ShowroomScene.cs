using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Garage.Showroom;

/// <summary>The garage of the game: a hall with one car on a turning stand. Needs a renderer of its own or an emptied one.</summary>
public sealed class ShowroomScene
{
    private readonly Renderer _renderer;
    private readonly DrawnObject _stand;
    private Model? _shadowModel;
    private DrawnObject? _shadow;
    private float _turn;

    public ShownCar? Car { get; private set; }

    public ShowroomScene(Renderer renderer)
    {
        _renderer = renderer;
        CarMaterials.Define(renderer);
        renderer.Define(
            new("GroundShadow")
            {
                Albedo = Vector3.Zero,
                Roughness = 1,
                Pass = DrawPass.Decal,
            }
        );
        Hall.Build(renderer);
        var disc = new MeshData();
        Blocks.Ring(disc, "Stand", 0, Hall.StandRadius, 0);
        _stand = renderer.Add(renderer.AddModel(disc), Matrix4x4.Identity);
        var light = renderer.Environment;
        light.Room = new RoomLight(Hall.Low, Hall.High) { Centre = new(0, 1.1f, 0) };
        light.Exposure = .74f;
        light.Saturation = 1.06f;
        renderer.ReflectWater = true; // the polished floor
        renderer.CaptureRoom();
    }

    /// <summary>Angle of the stand in degrees.</summary>
    public float Turn
    {
        get => _turn;
        set
        {
            _turn = value;
            var place = Matrix4x4.CreateRotationY(_turn * MathF.PI / 180);
            _stand.Transform = place;
            if (Car != null)
                Car.Place = place;
            if (_shadow != null)
                _shadow.Transform = place;
        }
    }

    /// <summary>Empties the stand.</summary>
    public void Clear()
    {
        Car?.Dispose();
        _shadow?.Remove();
        if (_shadowModel != null)
            _renderer.Remove(_shadowModel);
        (Car, _shadow, _shadowModel) = (null, null, null);
    }

    public ShownCar Show(CarModel model)
    {
        Clear();
        Car = new ShownCar(_renderer, model);
        _shadowModel = _renderer.AddModel(GroundShadow(model));
        _shadow = _renderer.Add(_shadowModel, Matrix4x4.Identity);
        _shadow.CastsShadow = false;
        Turn = _turn;
        return Car;
    }

    /// <summary>
    /// A view that fills the picture with the car, whatever its size. The eye stays inside the hall: for a bus the lens
    /// widens instead.
    /// </summary>
    /// <param name="around">Where in the hall to look from: 0 in front of the stand, 90 at its right.</param>
    public Camera ViewOf(CarDesign design, float around, float height = 1.15f, float fieldOfView = 27, float fill = 1)
    {
        float angle = around * MathF.PI / 180,
            seen = (around - _turn) * MathF.PI / 180;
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

        return Camera.LookAt(direction * distance + new Vector3(0, height, 0), new Vector3(0, design.Size.Height * .44f, 0), fieldOfView);
    }

    private static float MinAway(float x) => MathF.Abs(x) < .01f ? .01f : x;

    /// <summary>What the car hides from the lamps above: darkest between the wheels, gone half a metre beyond the body.</summary>
    private static MeshData GroundShadow(CarModel car)
    {
        var points = car
            .Parts.Where(p => p.Slot is Slot.Shell or Slot.FrontBumper or Slot.RearBumper or Slot.Details)
            .SelectMany(p => p.Mesh.Positions)
            .ToArray();
        float back = points.Min(p => p.Z) + .1f,
            front = points.Max(p => p.Z) - .1f,
            half = points.Max(p => p.X) - .08f;
        const float Soft = .42f;
        const int Across = 20,
            Along = 44;
        var mesh = new MeshData();
        for (var i = 0; i <= Along; i++)
        {
            for (var j = 0; j <= Across; j++)
            {
                var p = new Vector3((j / (Across / 2f) - 1) * (half + Soft), .002f, back - Soft + (front - back + 2 * Soft) * i / Along);
                float dx = MathF.Max(MathF.Abs(p.X) - half + .25f, 0),
                    dz = MathF.Max(MathF.Max(back + .25f - p.Z, p.Z - front + .25f), 0);
                var t = Math.Clamp(1 - MathF.Sqrt(dx * dx + dz * dz) / (Soft + .25f), 0, 1);
                mesh.Positions.Add(p);
                mesh.Normals.Add(Vector3.UnitY);
                mesh.Uvs.Add(default);
                mesh.Colors.Add(new(1, 1, 1, t * t * (3 - 2 * t) * .82f));
            }
        }

        var indices = mesh.Part("GroundShadow").Indices;
        for (var i = 0; i < Along; i++)
        {
            for (var j = 0; j < Across; j++)
            {
                int a = i * (Across + 1) + j,
                    b = a + Across + 1;
                indices.AddRange([a, b, b + 1, a, b + 1, a + 1]);
            }
        }

        return mesh;
    }
}
