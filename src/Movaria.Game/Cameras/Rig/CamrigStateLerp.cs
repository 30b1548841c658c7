namespace Movaria.Game.Cameras.Rig;

/// <summary>Stands at a fixed share of the way between two other cameras. Switch these off, so that the brain doesn't choose them by themselves.</summary>
public sealed class CamrigStateLerp : VirtualCamera
{
    public required VirtualCamera FromCamera { get; init; }

    public required VirtualCamera ToCamera { get; init; }

    /// <summary>0 is the first camera's place, 1 the second's.</summary>
    public float BlendTime { get; set; }

    /// <summary>By the same share, how far the point looked at has moved from the one to the other.</summary>
    public Func<float, float> LookAtBlendCurve { get; init; } = static share => share;

    public override void Jump()
    {
        FromCamera.Jump();
        ToCamera.Jump();
        base.Jump();
    }

    protected override CameraState Body(float delta)
    {
        var (from, to) = (FromCamera.Update(delta), ToCamera.Update(delta));
        var state = CameraState.Lerp(from, to, BlendTime) with { ScreenPosition = Vector2.Lerp(from.ScreenPosition, to.ScreenPosition, BlendTime) };
        if (from.LookAt is { } first && to.LookAt is { } second)
            state.LookAt = Vector3.Lerp(first, second, Math.Clamp(LookAtBlendCurve(BlendTime), 0, 1));
        return state;
    }
}
