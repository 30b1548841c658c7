using Movaria.Physics.Vehicles.Wheels;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Rendering.Scene;

namespace Movaria.Cars.Drawing;

/// <summary>A car in the renderer, one object for each part, so that a part can be swapped or turned by itself.</summary>
public sealed class ShownCar : IDisposable
{
    private sealed record Piece(Model Model, DrawnObject Shown, CarPart? Part = null, WheelMount? Mount = null, bool Spins = false);

    /// <summary>By how much coarser wheels and the cabin may be than the body, as <see cref="DrawnObject.Tolerance"/>.</summary>
    public const float BehindGlass = 2.5f;
    private const float OfWheels = 1.9f;

    private static readonly MeshData NoMesh = new();

    private readonly Renderer _renderer;
    private readonly List<Piece> _pieces = [];
    private readonly Dictionary<string, Func<Material, Material>> _looks = [];
    private readonly Dictionary<string, GpuTexture?> _pictures = [];
    private readonly Dictionary<string, Vector3> _glows = [];
    private readonly float[] _open = new float[Enum.GetValues<Slot>().Length];

    public ShownCar(Renderer renderer, IEnumerable<PackedPiece> pieces)
    {
        _renderer = renderer;
        CarMaterials.Define(renderer);
        foreach (var piece in pieces)
            Add(piece);
    }

    /// <summary>Setting it also shows all that has moved on the car since: wheels, wipers, steering wheel, ride height.</summary>
    public Matrix4x4 Place
    {
        get;
        set
        {
            field = value;
            foreach (var piece in _pieces)
                Arrange(piece);
        }
    } = Matrix4x4.Identity;

    public bool Visible
    {
        get;
        set
        {
            field = value;
            foreach (var piece in _pieces)
                piece.Shown.Visible = value;
        }
    } = true;

    /// <inheritdoc cref="DrawnObject.Dissolve"/>
    public void Dissolve(float left, Vector3 eye)
    {
        foreach (var piece in _pieces)
            piece.Shown.Dissolve(left, eye);
    }

    /// <summary>Front left, front right, rear left, rear right.</summary>
    public WheelStance[] Wheels { get; } = new WheelStance[4];

    /// <summary>How far the steering wheel is turned, in degrees, positive to the right.</summary>
    public float SteeringWheel { get; set; }

    public AxleStance Front { get; set; }

    public AxleStance Rear { get; set; }

    /// <summary>Metres between the tyres and their arches, on a body that isn't lowered.</summary>
    public float ArchGap { get; set; }

    /// <summary>Where the body is when the wheels stand as they do.</summary>
    public Matrix4x4 Shell { get; set; } = Matrix4x4.Identity;

    /// <summary>Road dust over whatever paint the car has, 0 to 1.</summary>
    public float Dirt
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            foreach (var piece in _pieces)
                CarMaterials.Soil(piece.Shown, value);
        }
    }

    /// <summary>Turns a part, such as a wiper, around its pivot.</summary>
    public void Open(Slot part, float degrees) => _open[(int)part] = degrees;

    /// <summary>Whether any part is made of this material.</summary>
    public bool Has(string slot) => _pieces.Exists(piece => piece.Model.Slots.Contains(slot));

    /// <summary>It stands for sale or for a change: what is tried on is seen from near by, and gets no coarser forms.</summary>
    public bool IsOnShow { get; set; }

    /// <summary>Shows a part in place of the one its slot holds; nothing else is touched.</summary>
    public void Replace(CarPart part)
    {
        Release(piece => piece.Part?.Slot == part.Slot);
        Mount(PackedPiece.Of(part));
    }

    public void SetWheels(CarModel car)
    {
        Release(piece => piece.Mount is not null);
        foreach (var piece in PackedPiece.WheelsOf(car))
            Mount(piece);
    }

    public void Upholster(string hex) => Change("Seat", m => m with { Albedo = Colour.Hex(hex) });

    /// <summary>Makes this car's material from the standard one, in place of earlier changes. Parts fitted later get it too.</summary>
    public void Change(string slot, Func<Material, Material> change)
    {
        _looks[slot] = change;
        Renew(slot);
    }

    /// <summary>How metallic and how smooth the livery's decals are, 0 to 1. Their colours are a picture over the paint.</summary>
    public (float Metalness, float Smoothness) Decals
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            foreach (string slot in CarMaterials.Paints)
                Renew(slot);
        }
    } = (0, 1);

    /// <summary>Lights a lamp or a screen; costs nothing while the light stays the same.</summary>
    public void Glow(string slot, Vector3 emission)
    {
        if (_glows.TryGetValue(slot, out var known) && known == emission)
            return;

        _glows[slot] = emission;
        foreach (var piece in _pieces)
            piece.Shown.Glow(slot, emission);
    }

    public void SetPicture(string slot, GpuTexture? picture)
    {
        _pictures[slot] = picture;
        foreach (var piece in _pieces)
        {
            piece.Shown.SetTexture(slot, picture);
            Light(piece);
        }
    }

    public void Dispose() => Release(_ => true);

    public void Add(PackedPiece packed)
    {
        if (packed.Mesh.IsEmpty)
            return;

        var model = _renderer.AddModel(packed.Mesh);
        packed.Mesh.DropGeometry();
        // Its mesh is on the GPU now.
        var part = packed.Part is { } whole ? whole with { Mesh = NoMesh } : null;
        var piece = new Piece(model, _renderer.Add(model, Place), part, packed.Mount, packed.Spins);
        piece.Shown.Tolerance =
            packed.Mount is not null ? OfWheels
            : packed.Part?.Slot == Slot.Interior ? BehindGlass
            : 1;
        _pieces.Add(piece);
        foreach (string slot in _looks.Keys)
            Renew(piece, slot);
        foreach (var (slot, picture) in _pictures)
            piece.Shown.SetTexture(slot, picture);
        Light(piece);
        Arrange(piece);
        piece.Shown.Visible = Visible;
    }

    private void Mount(PackedPiece piece)
    {
        if (IsOnShow)
            piece.Mesh.KeepWhole();
        Add(piece);
    }

    private void Release(Predicate<Piece> goes)
    {
        foreach (var piece in _pieces.FindAll(goes))
        {
            piece.Shown.Remove();
            _renderer.Remove(piece.Model);
        }

        _pieces.RemoveAll(goes);
    }

    private void Renew(string slot)
    {
        foreach (var piece in _pieces)
        {
            Renew(piece, slot);
            if (_glows.TryGetValue(slot, out var emission))
                piece.Shown.Glow(slot, emission);
        }
    }

    private void Renew(Piece piece, string slot)
    {
        var standard = _renderer.MaterialNamed(slot) with { DecalMetalness = Decals.Metalness, DecalSmoothness = Decals.Smoothness };
        piece.Shown.Change(slot, _ => _looks.TryGetValue(slot, out var look) ? look(standard) : standard);
        CarMaterials.Soil(piece.Shown, Dirt);
    }

    private void Light(Piece piece)
    {
        foreach (var (slot, emission) in _glows)
            piece.Shown.Glow(slot, emission);
    }

    private void Arrange(Piece piece) => piece.Shown.Transform = (piece.Mount is { } mount ? OnHub(mount, piece.Spins) : OnBody(piece.Part!)) * Place;

    private Matrix4x4 OnHub(WheelMount mount, bool spins)
    {
        var wheel = Wheels[(mount.Rear ? 2 : 0) + (mount.Left ? 0 : 1)];
        return (mount.Rear ? Rear : Front).PlaceOf(mount, spins ? wheel : wheel with { Spin = 0 }, ArchGap);
    }

    private Matrix4x4 OnBody(CarPart part)
    {
        float angle = part.Slot == Slot.SteeringWheel ? -SteeringWheel : _open[(int)part.Slot];
        return angle == 0
            ? Shell
            : Matrix4x4.CreateTranslation(-part.Pivot)
                * Matrix4x4.CreateFromAxisAngle(part.Axis, float.DegreesToRadians(angle))
                * Matrix4x4.CreateTranslation(part.Pivot)
                * Shell;
    }
}
