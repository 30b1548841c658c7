using Movaria.Roads.Geometry;

namespace Movaria.Roads.Network;

/// <summary>A railway track and the streets it crosses on the level.</summary>
public sealed record RailLine(Curve Track, IReadOnlyList<RailCrossing> Crossings)
{
    private const float InStreet = .02f,
        OnBallast = .46f,
        Ramp = 26;

    /// <summary>Of the rails' top over the ground: flush in a street, and from there slowly up onto a bed of ballast.</summary>
    public float HeightAt(float along)
    {
        var toStreet = Ramp;
        foreach (var crossing in Crossings)
            toStreet = MathF.Min(toStreet, MathF.Abs(along - crossing.Along) - crossing.HalfWidth);
        var share = Math.Clamp(toStreet / Ramp, 0, 1);
        return float.Lerp(InStreet, OnBallast, share * share * (3 - 2 * share));
    }
}

/// <param name="At">Distance along the road's axis.</param>
/// <param name="Along">Distance along the track.</param>
/// <param name="Heading">Of the track.</param>
public sealed record RailCrossing(RoadSection Road, float At, Vector3 Position, float Along, Vector3 Heading)
{
    /// <summary>Metres of track that lie in the street, from its middle.</summary>
    public float HalfWidth => Road.KerbRight + Road.Kind.Pavement + 1;
}
