using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;

namespace Movaria.Game.Garage.Views;

/// <summary>Only gathers how far the player has turned the view: it is the stand that turns, not the camera.</summary>
internal sealed class StandRotation() : CamrigRotateCameraBase(CameraStage.Body, recenterTime: 0.5f)
{
    protected internal override void Apply(ref CameraState state, float delta) => Advance(delta, new Vector2(1.6f, -0.4f));
}
