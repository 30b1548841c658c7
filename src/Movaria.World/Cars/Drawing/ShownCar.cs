using Movaria.Cars.Design;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Cars.Drawing;

/// <summary>A car in the renderer, one object for each part, so that a part can be swapped, opened or turned by itself.</summary>
public sealed class ShownCar : IDisposable
{
    private sealed record Piece(Model Model, DrawnObject Shown, Matrix4x4 Place, CarPart? Part);

    private readonly Renderer _renderer;
    private readonly Dictionary<Slot, Piece> _parts = [];
    private readonly List<(Piece Piece, WheelMount Mount)> _wheels = [];
    private readonly Dictionary<string, Func<Material, Material>> _looks = [];
    private readonly Dictionary<string, GpuTexture> _pictures = [];
    private Matrix4x4 _place = Matrix4x4.Identity;
    private readonly Dictionary<Slot, float> _open = [];
    private float _steer,
        _steeringWheel,
        _lower;

    public ShownCar(Renderer renderer, CarModel car)
    {
        _renderer = renderer;
        foreach (var part in car.Parts)
            Replace(part);
        SetWheels(car);
    }

    public Matrix4x4 Place
    {
        get => _place;
        set
        {
            _place = value;
            Arrange();
        }
    }

    /// <summary>Angle of the front wheels in degrees.</summary>
    public float Steer
    {
        set
        {
            _steer = value;
            Arrange();
        }
    }

    /// <summary>How far the steering wheel is turned, in degrees, positive to the right.</summary>
    public float SteeringWheel
    {
        set
        {
            _steeringWheel = value;
            Arrange();
        }
    }

    /// <summary>How far all doors stand open, in degrees.</summary>
    public float Doors
    {
        set
        {
            foreach (var slot in _parts.Keys)
                _open[slot] = value;
            Arrange();
        }
    }

    public void Open(Slot door, float degrees)
    {
        _open[door] = degrees;
        Arrange();
    }

    /// <summary>Metres the body comes down over its wheels; below zero it is raised.</summary>
    public float Lower
    {
        set
        {
            _lower = value;
            Arrange();
        }
    }

    /// <summary>Shows a part in place of the one its slot holds; nothing else is touched.</summary>
    public void Replace(CarPart part)
    {
        if (_parts.Remove(part.Slot, out var old))
            Release(old);
        if (part.Mesh.TriangleCount == 0)
            return;
        _parts[part.Slot] = Add(part.Mesh, Matrix4x4.Identity, part);
        Arrange();
    }

    public void SetWheels(CarModel car)
    {
        foreach (var (piece, _) in _wheels)
            Release(piece);
        _wheels.Clear();
        foreach (var mount in car.Mounts)
        {
            foreach (var mesh in new[] { mount.Rear ? car.RearWheel : car.Wheel, car.Brake })
            {
                if (mesh.TriangleCount > 0)
                    _wheels.Add((Add(mount.Left ? mesh.Mirrored() : mesh, Matrix4x4.Identity, null), mount));
            }
        }

        Arrange();
    }

    public void Upholster(string hex) => Change("Seat", m => m with { Albedo = Colour.Hex(hex) });

    public void Paint(PaintChoice paint)
    {
        Change("BodyPaint", m => CarMaterials.Painted(m, Colour.Hex(paint.Hex), paint.Finish));
        Change("PaintSecond", m => CarMaterials.Painted(m, Colour.Hex(paint.Second), "solid"));
    }

    public void Change(string slot, Func<Material, Material> change)
    {
        _looks[slot] = change;
        foreach (var piece in All)
            piece.Shown.Change(slot, change);
    }

    public void SetPicture(string slot, GpuTexture picture)
    {
        _pictures[slot] = picture;
        foreach (var piece in All)
            piece.Shown.SetTexture(slot, picture);
    }

    public void Dispose()
    {
        foreach (var piece in All)
            Release(piece);
        _parts.Clear();
        _wheels.Clear();
    }

    private IEnumerable<Piece> All => _parts.Values.Concat(_wheels.Select(w => w.Piece));

    private Piece Add(MeshData mesh, Matrix4x4 at, CarPart? part)
    {
        var model = _renderer.AddModel(mesh);
        var shown = _renderer.Add(model, at * _place);
        foreach (var (slot, change) in _looks)
            shown.Change(slot, change);
        foreach (var (slot, picture) in _pictures)
            shown.SetTexture(slot, picture);
        return new(model, shown, at, part);
    }

    private void Release(Piece piece)
    {
        piece.Shown.Remove();
        _renderer.Remove(piece.Model);
    }

    private void Arrange()
    {
        var body = Matrix4x4.CreateTranslation(0, -_lower, 0) * _place;
        foreach (var (slot, piece) in _parts)
        {
            var angle = (slot == Slot.SteeringWheel ? -_steeringWheel : piece.Part!.Opens * _open.GetValueOrDefault(slot)) * MathF.PI / 180;
            piece.Shown.Transform =
                angle == 0
                    ? body
                    : Matrix4x4.CreateTranslation(-piece.Part!.Pivot)
                        * Matrix4x4.CreateFromAxisAngle(piece.Part.Axis, angle)
                        * Matrix4x4.CreateTranslation(piece.Part.Pivot)
                        * body;
        }

        foreach (var (piece, mount) in _wheels)
        {
            piece.Shown.Transform =
                Matrix4x4.CreateRotationY(mount.Steered ? _steer * MathF.PI / 180 : 0) * Matrix4x4.CreateTranslation(mount.Centre) * _place;
        }
    }
}
