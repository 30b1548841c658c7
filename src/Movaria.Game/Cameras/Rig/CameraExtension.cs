namespace Movaria.Game.Cameras.Rig;

/// <summary>
/// The order in which a virtual camera is worked out: Body sets the position, Aim the rotation, Noise adds shaking,
/// Finalize makes the last corrections.
/// </summary>
public enum CameraStage
{
    Body,
    Aim,
    Noise,
    Finalize,
}

/// <summary>Corrects the virtual camera on its object after one stage; those of one stage in the order of adding.</summary>
public abstract class CameraExtension(CameraStage stage) : Component
{
    public CameraStage Stage => stage;

    protected VirtualCamera Camera => field.Alive ?? (field = Object.GetRequired<VirtualCamera>());

    /// <summary>Once for each picture in which the camera is seen.</summary>
    protected internal abstract void Apply(ref CameraState state, float delta);

    /// <summary>The camera is cut to, or its target has jumped: whatever trails behind catches up at once.</summary>
    protected internal virtual void Jump() { }

    protected override void OnEnabled() => Camera.Extensions.Add(this);

    protected override void OnDisabled() => Camera.Extensions.Remove(this);
}
