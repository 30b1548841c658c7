using static Movaria.Rendering.Easing;

namespace Movaria.People.Figure;

/// <summary>Where hair begins, around the point between the eyes.</summary>
internal static class Hairline
{
    /// <summary>Where long hair parts, a little beside the middle.</summary>
    public const float Parting = .016f;

    /// <summary>How far a point is above the line where hair starts: forehead, temple, ear, nape.</summary>
    public static float Above(Vector3 p)
    {
        ReadOnlySpan<(float Z, float Y)> line =
        [
            (-.12f, -.066f),
            (-.075f, -.060f),
            (-.040f, -.030f),
            (-.024f, .016f),
            (.004f, .030f),
            (.012f, -.010f),
            (.024f, -.010f),
            (.033f, .022f),
            (.043f, .049f),
            (.056f, .064f),
            (.075f, .073f),
            (.12f, .076f),
        ];
        var i = 0;
        while (i < line.Length - 2 && p.Z > line[i + 1].Z)
            i++;
        var t = Math.Clamp((p.Z - line[i].Z) / (line[i + 1].Z - line[i].Z), 0, 1);
        // A slight peak in the middle of the forehead.
        return p.Y - float.Lerp(line[i].Y, line[i + 1].Y, Smooth(t)) - (p.Z > .04f ? Square(p.X / .05f) * .008f : 0) + Locks(p);
    }

    /// <summary>Over the forehead hair begins in locks, some lower than others.</summary>
    private static float Locks(Vector3 p) => .0016f * MathF.Sin(p.X * 420 + 1.9f * MathF.Sin(p.X * 130 + 1)) * Smooth(.035f, .055f, p.Z);

    /// <summary>The same for hair that falls to both sides from a parting: it frames the forehead in an arch.</summary>
    public static float AboveArch(Vector3 p) => float.Lerp(Above(p), p.Y - MathF.Max(.088f - Sweep(p), .030f), Smooth(.018f, .046f, p.Z));

    /// <summary>How far a strand at the forehead has come down on its way from the parting to the temple.</summary>
    public static float Sweep(Vector3 p) => .055f * Square((p.X - Parting) / (p.X > Parting ? .048f : .076f));
}
