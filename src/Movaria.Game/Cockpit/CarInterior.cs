using Movaria.Game.Cameras.Mirrors;
using Movaria.Game.Driving;
using Movaria.Rendering;

namespace Movaria.Game.Cockpit;

/// <summary>Ties the cabin to the car: head unit and reverse camera to gear and trailer, its lighting to engine and night.</summary>
public sealed class CarInterior : Component
{
    [Inject]
    private Renderer _renderer;
    private VehicleController _car = null!;
    private CarState _carState = null!;
    private Pose _rearCameraHome;
    private Transform? _trailerMount;

    public required HeadUnit HeadUnit { get; init; }

    public required ReverseCamera RearCarCamera { get; init; }

    /// <summary>The faint light by which hands and wheel are seen at night.</summary>
    public required Lamp CabinLamp { get; init; }

    protected override void OnCreated()
    {
        _car = Object.GetInParents<VehicleController>()!;
        _carState = _car.Object.GetRequired<CarContainer>().CarState;
        _rearCameraHome = RearCarCamera.Transform.LocalPose;
        Listen(Topics.Car.TRAILER_ATTACHED, OnTrailerAttached);
        Listen(Topics.Car.TRAILER_DETACHED, OnTrailerDetached);
    }

    protected override void OnFrame()
    {
        bool isSeen = _car.Engine.IsRunning && _carState.IsInterior.Value,
            reverses = _car.Transmission.Gear < 0;
        HeadUnit.Object.Active = isSeen;
        HeadUnit.EnableReverseView(reverses);
        HeadUnit.Map.Enabled = isSeen && !reverses;
        RearCarCamera.Enabled = isSeen && reverses;
        // It follows the trailer without hanging below it, so it survives a trailer that is destroyed.
        if (_trailerMount is { Object.IsDestroyed: false } mount)
            RearCarCamera.Transform.Pose = mount.Pose;

        CabinLamp.Light.On = isSeen && _renderer.Environment.Night > 0.1f;
    }

    private void OnTrailerAttached(Transform mount) => _trailerMount = mount;

    private void OnTrailerDetached() => (_trailerMount, RearCarCamera.Transform.LocalPose) = (null, _rearCameraHome);
}
