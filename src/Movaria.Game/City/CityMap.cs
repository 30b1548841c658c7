using Movaria.City;
using Movaria.City.Drawing;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City;

/// <summary>The map that is being driven on: where other features find its roads, places and traffic.</summary>
public sealed class CityMap : Manager<CityMap>
{
    /// <summary>Metres at which the cars of the traffic, by then a few pixels, have dissolved.</summary>
    public const float SightDistance = 270;

    [Inject]
    private PhysicsModule _physics;

    [Inject]
    private PictureModule _picture;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private MapMaker _maps;

    public GeneratedCity Generated { get; init; } = null!;

    public CityScene Scene { get; init; } = null!;

    public CarFleet Fleet { get; init; } = null!;

    /// <summary>Its lights run from the start; cars and people come when the traffic is started.</summary>
    public TrafficWorld Traffic { get; init; } = null!;

    public RoadNetwork Network => Generated.Plan.Network;

    public CityPlaces Places => Generated.Places;

    /// <summary>Where the camera is.</summary>
    public Vector3 Eye => _picture.Current?.Transform.Position ?? Traffic.Focus;

    public VehicleController? Player => LevelManager.InstanceOrNull?.PlayerCar;

    /// <summary>What traffic and props gather around: the player, in the car or on foot, or without one the camera.</summary>
    public Vector3 Focus => LevelManager.InstanceOrNull?.PlayerTransform?.Position ?? Eye;

    public bool IsUnderWater(Vector3 point) => point.Y < Places.WaterLevel;

    /// <summary>Whether a car on this point could be seen, wherever the camera or a mirror is turned.</summary>
    public bool IsInSight(Vector3 point)
    {
        var line = point + Vector3.UnitY * 3 - Eye;
        float distance = line.Length();
        return distance < 10 || distance < SightDistance + 8 && !_physics.RayCast(Eye, line / distance, distance - 4, Layers.Default, out _);
    }

    /// <summary>Out of the picture, and too far off to be missed in a mirror.</summary>
    public bool IsBehindCamera(Vector3 point) => _picture.Current is { } view && Vector3.Dot(point - Eye, view.Transform.Forward) < -40;

    // The scene before has ended by now.
    protected override void OnCreated() => _maps.KeepOnly(Generated);

    protected override void OnLateFrame()
    {
        Scene.MirrorUnder(Eye);
        Scene.Signals.Show(Traffic);
    }

    protected override void OnDestroyed()
    {
        Scene.Dispose();
        (_renderer.MirrorHeight, _renderer.MirrorShare) = (0, 0);
    }
}
