using Movaria.Game.Cameras.Rig;
using Movaria.Rendering;

namespace Movaria.Game.Cameras.Views;

/// <summary>Frames the car alone, or car and trailer; the view glides over the trailer's roof from one to the other.</summary>
public sealed class CamrigTrailerHandler : Component
{
    private const float GlideSeconds = 1.2f;

    /// <summary>Of the camera's place behind the car alone. The car has to have left it free before the camera moves up.</summary>
    private const float LeftFree = 0.7f;

    [Inject]
    private CameraData _data;
    private VirtualCamera _camera = null!;
    private ExteriorCamera _body = null!;
    private Framing _from,
        _to;
    private float _glided = GlideSeconds;
    private Vector3? _uncoupledAt;
    private bool _hasCoupled;

    public required Framing NoTrailer { get; init; }

    /// <summary>By how far the trailer reaches behind the car's tail, and its height.</summary>
    public required Func<Vector2, Framing> Trailer { get; init; }

    protected override void OnCreated()
    {
        (_camera, _body) = (Object.GetRequired<VirtualCamera>(), Object.GetRequired<ExteriorCamera>());
        _from = _to = _data.HasTrailerAttached ? Trailer(_data.TrailerSize) : NoTrailer;
        Apply(_to);
        Listen(CameraData.TrailerAttached, OnTrailerAttached);
    }

    protected override void OnFrame()
    {
        if (_uncoupledAt is { } place && Vector3.Distance(_camera.Follow!.Position, place) > -LeftFree * NoTrailer.FollowOffset.Z)
            GlideTo(NoTrailer);
        if (_glided >= GlideSeconds)
            return;

        _glided += Time.Delta;
        Apply(Framing.Lerp(_from, _to, Easing.Smooth(MathF.Min(1, _glided / GlideSeconds))));
    }

    private void OnTrailerAttached(bool isAttached)
    {
        if (isAttached)
            GlideTo(Trailer(_data.TrailerSize));
        else if (_hasCoupled)
            // It still stands behind the car, and would fill the picture.
            _uncoupledAt = _camera.Follow!.Position;
        else
            Apply(_to = NoTrailer);
        _hasCoupled = isAttached;
    }

    private void GlideTo(Framing framing)
    {
        _from = new(_camera.FollowOffset, _camera.AimOffset, _camera.ScreenPosition, _body.Overlook);
        (_to, _glided, _uncoupledAt) = (framing, 0, null);
    }

    private void Apply(Framing framing) => (_camera.FollowOffset, _camera.AimOffset, _camera.ScreenPosition, _body.Overlook) = framing;
}
