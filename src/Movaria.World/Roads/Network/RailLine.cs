using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.Roads.Network;

/// <summary>A railway track and the streets it crosses on the level.</summary>
public sealed record RailLine(Curve Track, IReadOnlyList<RailCrossing> Crossings)
{
    private const float InStreet = .02f,
        OnBallast = .25f,
        Ramp = 26,
        TiltRamp = 60,
        BallastRamp = 18;

    /// <summary>Of the rails' top over the ground: flush in a street, and from there slowly up onto a bed of ballast.</summary>
    public float HeightAt(float along) => float.Lerp(InStreet, OnBallast, Smooth(0, Ramp, ToStreet(along).Metres));

    /// <summary>Heights of the ballast over the ground, beside the rails and at its outer edge. By a street it comes up to the rails, over the verge.</summary>
    public (float Top, float Edge) BallastAt(float along)
    {
        var (rails, away) = (HeightAt(along), Smooth(0, BallastRamp, ToStreet(along).Metres));
        return (rails - float.Lerp(.05f, .19f, away), float.Lerp(rails - .16f, -.2f, away));
    }

    /// <summary>
    /// Height of the land under the ballast, which shows over it. By a street it barely does: a car that has left a steep road there at
    /// speed would jump over the track.
    /// </summary>
    public float LandAt(float along) => BallastAt(along).Top - float.Lerp(.05f, .12f, Smooth(Ramp, TiltRamp, ToStreet(along).Metres));

    /// <summary>How much the rails rise to their right, in metres a metre: a street that climbs tilts them.</summary>
    public float TiltAt(float along) => ToStreet(along) is (var metres, { } crossing) ? crossing.Tilt * (1 - Smooth(0, TiltRamp, metres)) : 0;

    private (float Metres, RailCrossing? Crossing) ToStreet(float along)
    {
        (float Metres, RailCrossing? Crossing) nearest = (TiltRamp, null);
        foreach (var crossing in Crossings)
            if (MathF.Abs(along - crossing.Along) - crossing.HalfWidth is var metres && metres < nearest.Metres)
                nearest = (metres, crossing);
        return nearest;
    }
}

/// <param name="At">Distance along the road's axis.</param>
/// <param name="Along">Distance along the track.</param>
/// <param name="Heading">Of the track.</param>
public sealed record RailCrossing(RoadSection Road, float At, Vector3 Position, float Along, Vector3 Heading)
{
    /// <summary>Metres of track that lie in the street, from its middle.</summary>
    public float HalfWidth => HalfWidthOf(Road);

    /// <summary>Rise of the street to the right of the track, in metres a metre.</summary>
    internal float Tilt
    {
        get
        {
            var street = Road.Axis.DirectionAt(At);
            return street.Y * Vector3.Dot(Ground.Right(Heading), street) / Ground.Flat(street).LengthSquared();
        }
    }

    internal static float HalfWidthOf(RoadSection road) => road.KerbRight + road.Kind.Pavement + 1;
}
