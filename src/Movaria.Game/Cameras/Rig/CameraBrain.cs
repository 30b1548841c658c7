namespace Movaria.Game.Cameras.Rig;

/// <summary>Moves the <see cref="Viewpoint"/> on its object as the live virtual camera says, and blends when that changes.</summary>
public sealed class CameraBrain : Component
{
    [Inject]
    private CameraRig _rig;
    private CameraState _state;
    private bool _hasShown;

    public Viewpoint Viewpoint => field.Alive ?? (field = Object.GetRequired<Viewpoint>());

    public VirtualCamera? Live { get; private set; }

    public CameraBlend? ActiveBlend { get; private set; }

    protected override void OnEnabled() => _rig.Brains.Add(this);

    protected override void OnDisabled()
    {
        _rig.Brains.Remove(this);
        (Live, ActiveBlend, _hasShown) = (null, null, false);
    }

    internal void Show(VirtualCamera camera, float delta)
    {
        if (camera != Live)
            ChangeTo(camera);

        _state = ActiveBlend?.Advance(delta) ?? camera.Update(delta);
        if (ActiveBlend is { IsComplete: true })
            ActiveBlend = null;
        Transform.Pose = new Pose(_state.Position, Quaternion.Normalize(_state.Orientation));
        (Viewpoint.FieldOfView, Viewpoint.Near) = (_state.FieldOfView, _state.Near);
        Viewpoint.Subject = camera.LookAt?.Position;
    }

    private void ChangeTo(VirtualCamera camera)
    {
        camera.Jump();
        // From a view that looks at nothing, such as one on the bonnet, there is no way round: it would lead through the car.
        bool hasWay = _hasShown && !(camera.BlendsAround && _state.LookAt is null);
        float seconds = hasWay ? Live!.BlendOut ?? camera.BlendIn : 0;
        // A blend that is interrupted goes on from the picture that was last seen.
        ActiveBlend = seconds > 0 ? new CameraBlend(Live!, camera, seconds, _state, fromStands: ActiveBlend is not null) : null;
        (Live, _hasShown) = (camera, true);
    }
}
