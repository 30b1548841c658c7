using Movaria.Cars.Drawing;
using Movaria.Game.City.Lighting;
using Movaria.Modelling;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>The hall and its forecourt, with the light of the one that is seen.</summary>
public sealed class ShowroomScene : Component
{
    [Inject]
    private Renderer _renderer;
    private SceneObject _forecourt = null!;
    private (float Exposure, float Saturation, float MirrorShare, float MirrorHeight) _before;

    public required Premises Building { get; init; }

    /// <summary>Under the open sky rather than in the light of the hall.</summary>
    public bool IsOutside
    {
        get;
        set
        {
            if (field == value)
                return;
            field = _forecourt.Active = value;
            if (value)
                LightingScenarioSwitcher.LoadScenario(Forecourt.Light, _renderer.Environment);
            else
                LightHall();
        }
    }

    /// <summary>Soft lamps light the hall: nothing in it throws a hard shadow.</summary>
    internal static SceneObject Show(SceneObject parent, string name, MeshData mesh) => Show(parent, name, new PackedModel(mesh).KeepWhole());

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
        foreach (var mesh in Building.Hall)
            Show(Object, "Building", mesh);
        // Made now and hidden, so that the way out costs no upload.
        _forecourt = Object.AddChild("Forecourt", at: Forecourt.Place);
        _forecourt.Add(new MeshView { Packed = Building.Forecourt });
        _forecourt.Active = false;
        // The street and its cars are made only when the yard is shown.
        _forecourt.AddChild("Street").Add(new PassingCars());
        Hall.AddLights(Object);

        var lamp = new MeshBuilder();
        lamp.Box("WarningLamp", Hall.WarningLamp - new Vector3(.025f), Hall.WarningLamp + new Vector3(.025f));
        Show(Object, "WarningLamp", lamp.Mesh).Add(new BlinkingYellowLight());

        var light = _renderer.Environment;
        _before = (light.Exposure, light.Saturation, _renderer.MirrorShare, _renderer.MirrorHeight);
        LightHall();
        (_renderer.MirrorShare, _renderer.MirrorHeight) = (1, 0); // The polished floor.
    }

    protected override void OnDestroyed()
    {
        var light = _renderer.Environment;
        LightingScenarioSwitcher.UnloadCurrentScenario(light);
        light.Room = null;
        (light.Exposure, light.Saturation, _renderer.MirrorShare, _renderer.MirrorHeight) = _before;
    }

    private void LightHall()
    {
        var light = _renderer.Environment;
        light.Room = new RoomLight(Hall.Low, Hall.High) { Centre = new(0, 1.1f, 0), IsAlwaysTheSame = true };
        (light.Exposure, light.Saturation) = (.74f, 1.06f);
    }
}
