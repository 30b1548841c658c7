using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

internal static class SafeSpeeds
{
    private const float ComfortableSideForce = 2.4f;
    private const float ComfortableBraking = 1.8f;

    /// <summary>The speed for each sample of a curve, slow enough for its bends and for those right behind it.</summary>
    public static float[] Along(Curve curve, float limit)
    {
        var speeds = new float[curve.Points.Length];
        for (var i = 0; i < speeds.Length; i++)
            speeds[i] = Math.Clamp(MathF.Sqrt(ComfortableSideForce * curve.RadiusAt(i)), 3, limit);
        for (var i = speeds.Length - 2; i >= 0; i--)
            speeds[i] = MathF.Min(speeds[i], MathF.Sqrt(speeds[i + 1] * speeds[i + 1] + 2 * ComfortableBraking * curve.StepLength));
        return speeds;
    }
}
