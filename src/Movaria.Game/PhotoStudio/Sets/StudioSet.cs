using Movaria.Cars.Drawing;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>What stands around the car, and the light on it. The car stands at the origin and looks along Z.</summary>
public abstract class StudioSet : Component
{
    private float _exposure,
        _saturation,
        _mirrorShare,
        _mirrorHeight;

    protected Renderer Renderer => _renderer;

    [Inject]
    private Renderer _renderer;

    /// <summary>From <see cref="StudioModel.Make"/>.</summary>
    public required StudioModel Model { get; init; }

    /// <summary>Where the camera may be.</summary>
    public abstract Vector3 Low { get; }

    public abstract Vector3 High { get; }

    /// <summary>The floor twice: one that mirrors the car, and one that doesn't.</summary>
    public SceneObject MirrorOn { get; private set; } = null!;

    public SceneObject MirrorOff { get; private set; } = null!;

    protected abstract IEnumerable<Material> Materials { get; }

    /// <summary>Sets the main light: its colour times its strength, where 1 is as the set was made.</summary>
    public abstract void Shine(Vector3 light);

    /// <summary>The set's own sky or room, each time it is opened.</summary>
    protected abstract void Light();

    protected override void OnCreated()
    {
        CarMaterials.Define(_renderer);
        foreach (var material in Materials)
            _renderer.Define(material);
        var environment = _renderer.Environment;
        (_exposure, _saturation, _mirrorShare, _mirrorHeight) = (
            environment.Exposure,
            environment.Saturation,
            _renderer.MirrorShare,
            _renderer.MirrorHeight
        );
        MirrorOn = Show("Mirror", Model.Mirror, castsShadow: false).Object;
        MirrorOff = Show("Matt floor", Model.Matt, castsShadow: false).Object;
        MirrorOff.Active = false;
        Light();
        (_renderer.MirrorShare, _renderer.MirrorHeight) = (1, 0);
    }

    protected override void OnDestroyed()
    {
        var environment = _renderer.Environment;
        (environment.Exposure, environment.Saturation, _renderer.MirrorShare, _renderer.MirrorHeight) = (
            _exposure,
            _saturation,
            _mirrorShare,
            _mirrorHeight
        );
        environment.Room = null;
        (environment.RoomTint, environment.FogEnd, environment.Mist) = (Vector3.One, 0, 0);
    }

    protected MeshView Show(string name, PackedModel mesh, bool castsShadow = true) =>
        Object.AddChild(name).Add(new MeshView { Packed = mesh, CastsShadow = castsShadow });
}

/// <summary>The meshes of a set.</summary>
public sealed record StudioModel(PackedModel Mirror, PackedModel Matt, IReadOnlyList<PackedModel> Pieces)
{
    /// <param name="floor">Makes the floor of the material that it is given.</param>
    public static StudioModel Make(Func<string, MeshData> floor, string mirror, string matt, params IEnumerable<PackedModel> pieces) =>
        new(new PackedModel(floor(mirror)).KeepWhole(), new PackedModel(floor(matt)).KeepWhole(), [.. pieces]);
}
