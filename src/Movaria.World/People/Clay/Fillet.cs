namespace Movaria.People.Clay;

/// <summary>Joins and cuts solids with rounded edges.</summary>
public static class Fillet
{
    /// <summary>Joins two distances with a fillet of about the given width.</summary>
    public static float Join(float a, float b, float width)
    {
        if (width <= 0)
            return MathF.Min(a, b);
        var h = MathF.Max(width - MathF.Abs(a - b), 0) / width;
        return MathF.Min(a, b) - h * h * width * .25f;
    }

    public static float Cut(float a, float tool, float width) => -Join(-a, tool, width);

    public static float Common(float a, float b, float width) => -Join(-a, -b, width);
}
