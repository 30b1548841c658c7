namespace Movaria.City.Surfaces;

/// <summary>Where a railway crosses a street's kerbs they are lowered, as at a driveway, and the rails rise with the pavement behind them.</summary>
internal static class LoweredKerb
{
    private const float Height = .01f,
        HalfWidth = 1.7f,
        Flare = 1.1f;

    /// <summary>Cross-sections that a street needs beside the middle of a track.</summary>
    public static IEnumerable<float> Stations(float track) =>
        [track - HalfWidth - Flare, track - HalfWidth, track + HalfWidth, track + HalfWidth + Flare];

    /// <param name="tracks">Distances along the street at which it is crossed.</param>
    public static float HeightAt(float along, IReadOnlyList<float> tracks)
    {
        var height = StreetSurface.KerbHeight;
        foreach (var track in tracks)
            height = MathF.Min(
                height,
                float.Lerp(Height, StreetSurface.KerbHeight, Math.Clamp((MathF.Abs(along - track) - HalfWidth) / Flare, 0, 1))
            );
        return height;
    }

    /// <summary>Of a lowered pavement, so many metres behind its kerb.</summary>
    public static float PavementAt(float behindKerb, float pavement) =>
        float.Lerp(Height, StreetSurface.KerbHeight, Math.Clamp(behindKerb / pavement, 0, 1));
}
