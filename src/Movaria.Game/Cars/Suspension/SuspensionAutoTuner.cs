namespace Movaria.Game.Cars.Suspension;

/// <summary>Turns a stiffness scale into the forces of spring and damper.</summary>
public static class SuspensionAutoTuner
{
    public const float MinScale = 0.6666667f,
        MaxScale = 1.5f,
        RecommendedSafetyFactor = 1.05f;

    private const float Gravity = 9.81f;

    public static float ClampScale(float k) => Math.Clamp(k, MinScale, MaxScale);

    /// <summary>A quarter of the car's weight: a softer spring would let it sink.</summary>
    public static float GetRecommendedMinimumSpringForce(SuspensionWheel wheel) => Gravity * wheel.CarMass * 0.25f;

    /// <summary>A stiffer spring gets a weaker damper, and a softer one a stronger.</summary>
    public static void ApplySuspensionScale(
        SuspensionWheel wheel,
        float baseMaxForce,
        float baseMaxBump,
        float baseMaxRebound,
        float recommendedMinForce,
        float k
    )
    {
        float scale = ClampScale(k),
            force = scale * baseMaxForce;
        if (recommendedMinForce > 0 && force < recommendedMinForce)
        {
            force = recommendedMinForce * RecommendedSafetyFactor;
            if (!Approximately(baseMaxForce, 0))
                scale = force / baseMaxForce;
        }

        wheel.SpringMaxForce = force;
        wheel.DamperMaxBumpForce = baseMaxBump / scale;
        wheel.DamperMaxReboundForce = baseMaxRebound / scale;
    }

    internal static bool Approximately(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}
