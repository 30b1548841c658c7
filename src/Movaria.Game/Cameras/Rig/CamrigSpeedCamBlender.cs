namespace Movaria.Game.Cameras.Rig;

/// <summary>A camera that mixes the two of its own between whose speeds the car is.</summary>
public sealed class CamrigSpeedCamBlender : VirtualCamera
{
    /// <summary>By rising speed, the first at 0. Switch them off, so that the brain doesn't choose them by themselves.</summary>
    public required SpeedCamera[] Cameras { get; init; }

    /// <summary>In km/h.</summary>
    public float Speed { get; set; }

    protected override void OnCreated()
    {
        if (Cameras[0].TargetSpeed > 0)
            Log.Error("The first camera should have the target speed set to 0!");
    }

    protected override CameraState Body(float delta)
    {
        int next = 1;
        while (next < Cameras.Length && Cameras[next].TargetSpeed <= Speed)
            next++;

        var slower = Cameras[next - 1];
        if (next == Cameras.Length)
            return slower.VCamera.Update(delta);

        var faster = Cameras[next];
        float share = Math.Clamp((Speed - slower.TargetSpeed) / (faster.TargetSpeed - slower.TargetSpeed), 0, 1);
        share = slower.Blend?.Invoke(share) ?? share;
        return CameraState.Lerp(slower.VCamera.Update(delta), faster.VCamera.Update(delta), share) with { LookAt = null };
    }

    /// <param name="Blend">How the view changes from this camera to the next, both from 0 to 1; evenly without it.</param>
    public readonly record struct SpeedCamera(VirtualCamera VCamera, float TargetSpeed, Func<float, float>? Blend = null);
}
