using Movaria.Game.Cameras.Rig;

namespace Movaria.Game.Cameras.Views;

/// <summary>Frames the car alone, or car and trailer.</summary>
public sealed class CamrigTrailerHandler : Component
{
    [Inject]
    private CameraData _data;

    public required Framing NoTrailer { get; init; }

    /// <summary>By how far the trailer reaches behind the car's tail, and its height.</summary>
    public required Func<Vector2, Framing> Trailer { get; init; }

    protected override void OnCreated()
    {
        OnTrailerAttached(_data.HasTrailerAttached);
        Listen(CameraData.TrailerAttached, OnTrailerAttached);
    }

    private void OnTrailerAttached(bool isAttached)
    {
        var camera = Object.GetRequired<VirtualCamera>();
        (camera.FollowOffset, camera.AimOffset, camera.ScreenPosition) = isAttached ? Trailer(_data.TrailerSize) : NoTrailer;
    }
}
