/*
 * Sets one wheel by measuring from fixed base values and writing the result, brought into range,
 * to the live wheel. Of takes the base from the car's defaults entry, or else from the stock
 * wheel. The Apply methods then write to Wheel, so calling one again replaces its earlier result
 * instead of adding to it. SuspensionRange holds the limits they share.
 */
namespace Movaria.Game.Cars.Suspension;

/// <summary>One wheel as it is untouched: every setting is measured from here, never from the setting before.</summary>
public sealed record SuspensionBaseline(
    SuspensionWheel Wheel,
    bool IsFront,
    float BaseMaxForce,
    float BaseMaxBump,
    float BaseMaxRebound,
    float BaseSpringLength,
    float RecommendedMinForce,
    Vector3 BaseLocalPosition,
    float BaseCamber,
    float BaseForwardGrip,
    float BaseSideGrip
)
{
    public static SuspensionBaseline Of(SuspensionWheel wheel, SuspensionWheel stock, CarSuspensionDefaults? car)
    {
        // Comes from the live wheel's CarMass even when an entry supplies the other figures: 1200
        // kg gives 2943 N.
        float least = SuspensionAutoTuner.GetRecommendedMinimumSpringForce(wheel);
        // An entry replaces the stock figures as a whole, so a figure it leaves out counts with
        // its default, not with the stock one. The axle still comes from the stock wheel.
        return car?.Of(wheel) is { } entry
            ? new(
                wheel,
                stock.IsFront,
                entry.SpringMaxForce,
                entry.DamperMaxBumpForce,
                entry.DamperMaxReboundForce,
                entry.SpringMaxLength,
                least,
                entry.LocalPosition,
                entry.Camber,
                entry.ForwardGrip,
                entry.SideGrip
            )
            : new(
                wheel,
                stock.IsFront,
                stock.SpringMaxForce,
                stock.DamperMaxBumpForce,
                stock.DamperMaxReboundForce,
                stock.SpringMaxLength,
                least,
                stock.LocalPosition,
                stock.Camber,
                stock.ForwardGrip,
                stock.SideGrip
            );
    }

    public void ApplyTravel(float length) => Wheel.SpringMaxLength = SuspensionRange.Travel.Clamp(length);

    /// <summary>
    /// The force may end above what k asks for: with a base of 4000 and a minimum of 2943, 0.7
    /// gives 2800, which is raised to about 3090, and the dampers are divided by 0.77 instead of
    /// 0.7.
    /// </summary>
    public void ApplyScale(float k) =>
        SuspensionAutoTuner.ApplySuspensionScale(
            Wheel,
            BaseMaxForce,
            BaseMaxBump,
            BaseMaxRebound,
            RecommendedMinForce,
            SuspensionRange.Scale.Clamp(k)
        );

    public void ApplyCamber(float degrees) => Wheel.Camber = SuspensionRange.Incline.Clamp(degrees);

    /// <param name="offset">Metres outwards.</param>
    public void ApplyOffset(float offset, SuspensionRange range) =>
        Wheel.LocalPosition = BaseLocalPosition with { X = BaseLocalPosition.X + (BaseLocalPosition.X < -0.0001f ? -1 : 1) * range.Clamp(offset) };

    public void ApplyGrip(float forward, float side) =>
        (Wheel.ForwardGrip, Wheel.SideGrip) = (
            SuspensionRange.GripAround(BaseForwardGrip).Clamp(forward),
            SuspensionRange.GripAround(BaseSideGrip).Clamp(side)
        );
}

/// <summary>What a setting may be. A number that is none counts as the middle.</summary>
public readonly record struct SuspensionRange(float Min, float Max)
{
    public static readonly SuspensionRange Travel = new(0.15f, 0.35f),
        Scale = new(SuspensionAutoTuner.MinScale, SuspensionAutoTuner.MaxScale),
        Incline = new(-10, 10),
        Offset = new(-0.05f, 0.2f),
        OffsetInGarage = new(-0.05f, 0.05f);

    private const float GripDelta = 0.5f;

    public float Middle => Min + (Max - Min) * 0.5f;

    public static SuspensionRange Around(float value, float by) => new(value - by, value + by);

    public static SuspensionRange GripAround(float grip) => GripAround(grip, grip);

    /// <summary>
    /// The floor of 0 keeps grip from going negative: a base of 0.3 allows 0 to 0.8.
    /// </summary>
    public static SuspensionRange GripAround(float least, float most) => new(MathF.Max(0, least - GripDelta), most + GripDelta);

    /// <summary>
    /// Math.Clamp would pass NaN through, and it throws if Min is above Max.
    /// </summary>
    public float Clamp(float value) => float.IsNaN(value) ? Middle : Math.Clamp(value, Min, Max);
}
