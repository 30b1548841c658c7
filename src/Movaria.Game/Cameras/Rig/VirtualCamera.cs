using Movaria.Engine.Window;

namespace Movaria.Game.Cameras.Rig;

/// <summary>
/// A way to look at the world. Of the active ones the <see cref="CameraBrain"/> shows that of the highest priority,
/// of equals the newest. Without targets it looks from its object along Z.
/// </summary>
public class VirtualCamera : Component
{
    [Inject]
    private CameraRig _rig;

    [Inject]
    private Display _display;

    /// <summary>The views of the car have 10 at most.</summary>
    public int Priority { get; set; }

    public Transform? Follow { get; set; }

    /// <summary>Along the axes of <see cref="Follow"/>.</summary>
    public Vector3 FollowOffset { get; set; }

    /// <summary>Without it the camera is turned as what it follows.</summary>
    public Transform? LookAt { get; set; }

    /// <summary>Along the axes of <see cref="LookAt"/>.</summary>
    public Vector3 AimOffset { get; set; }

    /// <inheritdoc cref="CameraState.ScreenPosition"/>
    public Vector2 ScreenPosition { get; set; } = new(0.5f);

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 50;

    public float Near { get; set; } = 0.15f;

    /// <summary>Seconds that the view takes to come here from another camera; 0 is a cut.</summary>
    public float BlendIn { get; set; }

    /// <summary>Seconds to go from here to the next camera, in place of that one's <see cref="BlendIn"/>.</summary>
    public float? BlendOut { get; set; }

    /// <summary>Blends to and from here go round the point looked at instead of straight.</summary>
    public bool BlendsAround { get; set; }

    /// <summary>As it was last worked out.</summary>
    public CameraState State { get; private set; }

    internal List<CameraExtension> Extensions { get; } = [];

    /// <summary>The brain does this for the cameras it shows; call it with 0 to learn where another one would be.</summary>
    public CameraState Update(float delta)
    {
        var state = Body(delta);
        Extend(CameraStage.Body, ref state, delta);
        Aim(ref state);
        for (var stage = CameraStage.Aim; stage <= CameraStage.Finalize; stage++)
            Extend(stage, ref state, delta);
        return State = state;
    }

    /// <inheritdoc cref="CameraExtension.Jump"/>
    public virtual void Jump()
    {
        foreach (var extension in Extensions)
            extension.Jump();
    }

    /// <summary>Of the picture: its width in heights.</summary>
    internal float Aspect => _display.Size.Width / (float)Math.Max(1, _display.Size.Height);

    protected override void OnEnabled() => _rig.Cameras.Add(this);

    protected override void OnDisabled() => _rig.Cameras.Remove(this);

    protected virtual CameraState Body(float delta)
    {
        var pose = (Follow ?? Transform).Pose;
        return new CameraState(pose.ToWorld(FollowOffset), pose.Rotation, FieldOfView, Near)
        {
            LookAt = LookAt?.Pose.ToWorld(AimOffset),
            ScreenPosition = ScreenPosition,
        };
    }

    private void Aim(ref CameraState state)
    {
        if (state.LookAt is not { } target)
            return;

        var slope = (state.ScreenPosition * 2 - Vector2.One) * MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2));
        // Turning about the world's up, not the camera's, keeps the horizon level.
        state.Orientation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.Atan(slope.X * Aspect))
            * CameraState.Towards(target - state.Position)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan(slope.Y));
    }

    private void Extend(CameraStage stage, ref CameraState state, float delta)
    {
        foreach (var extension in Extensions)
        {
            if (extension.Stage == stage)
                extension.Apply(ref state, delta);
        }
    }
}
