using Movaria.Cars.Drawing;
using Movaria.Modelling;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>The hall, lit as a room for as long as it is there.</summary>
public sealed class ShowroomScene : Component
{
    [Inject]
    private Renderer _renderer;
    private (float Exposure, float Saturation, float MirrorShare, float MirrorHeight) _outside;

    public required PackedModel[] Building { get; init; }

    /// <summary>Soft lamps light the hall: nothing in it throws a hard shadow.</summary>
    internal static SceneObject Show(SceneObject parent, string name, MeshData mesh) => Show(parent, name, new PackedModel(mesh));

    private static SceneObject Show(SceneObject parent, string name, PackedModel mesh)
    {
        var piece = parent.AddChild(name);
        piece.Add(new MeshView { Packed = mesh, CastsShadow = false });
        return piece;
    }

    protected override void OnCreated()
    {
        CarMaterials.Define(_renderer);
        foreach (var material in HallMaterials.All)
            _renderer.Define(material);
        foreach (var mesh in Building)
            Show(Object, "Building", mesh);
        Hall.AddLights(Object);

        var lamp = new MeshBuilder();
        lamp.Box("WarningLamp", Hall.WarningLamp - new Vector3(.025f), Hall.WarningLamp + new Vector3(.025f));
        Show(Object, "WarningLamp", lamp.Mesh).Add(new BlinkingYellowLight());

        var light = _renderer.Environment;
        _outside = (light.Exposure, light.Saturation, _renderer.MirrorShare, _renderer.MirrorHeight);
        light.Room = new RoomLight(Hall.Low, Hall.High) { Centre = new(0, 1.1f, 0) };
        (light.Exposure, light.Saturation) = (.74f, 1.06f);
        (_renderer.MirrorShare, _renderer.MirrorHeight) = (1, 0); // The polished floor.
    }

    protected override void OnDestroyed()
    {
        var light = _renderer.Environment;
        light.Room = null;
        (light.Exposure, light.Saturation, _renderer.MirrorShare, _renderer.MirrorHeight) = _outside;
    }
}
