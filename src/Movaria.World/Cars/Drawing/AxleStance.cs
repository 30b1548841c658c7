namespace Movaria.Cars.Drawing;

/// <summary>How the wheels of one axle stand against the factory's setting.</summary>
/// <param name="Lower">Metres the body comes down over them; below zero it is raised.</param>
/// <param name="Camber">Degrees by which their tops lean outwards.</param>
/// <param name="Offset">Metres by which they stand further out.</param>
public readonly record struct AxleStance(float Lower, float Camber, float Offset)
{
    private const float SpareAtFender = 0.01f,
        ArchGap = 0.02f;

    /// <summary>
    /// Metres further out, for a wheel that has sprung so far up. Where it goes up into its arch it swings in behind
    /// the fender, as a real suspension has it, instead of through the metal.
    /// </summary>
    public float OutwardsAt(float rise, float radius)
    {
        float beyond = Offset + radius * MathF.Sin(float.DegreesToRadians(Camber)) - SpareAtFender;
        return beyond <= 0 ? Offset : Offset - beyond * Math.Clamp((rise - ArchGap / 2) / (ArchGap / 2), 0, 1);
    }
}
