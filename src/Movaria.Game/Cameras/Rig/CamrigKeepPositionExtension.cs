namespace Movaria.Game.Cameras.Rig;

/// <summary>Keeps a camera at one place in the world, wherever its object goes.</summary>
public sealed class CamrigKeepPositionExtension() : CameraExtension(CameraStage.Body)
{
    public Vector3 TargetPosition { get; set; }

    protected internal override void Apply(ref CameraState state, float delta) => state.Position = TargetPosition;
}
