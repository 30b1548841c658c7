using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

/// <summary>A shape that can be put on a car, in one colour. It is a path, so it stays sharp at any size.</summary>
/// <param name="Name">Saved liveries and prices know it by this name, so it never changes.</param>
public sealed record Decal(string Name, SKPath Outline)
{
    /// <summary>At scale 1 a decal is this wide or high: a tenth of the sheet.</summary>
    public const float Size = 0.1f;

    /// <summary>Holds the place of one that this version of the game doesn't know, so that it isn't lost when the livery is saved.</summary>
    public static Decal Unknown(string name) => new(name, new SKPath());

    /// <param name="svg">Path data as drawing programs write it, y downwards. It may have any size and place.</param>
    public static Decal FromSvg(string name, string svg)
    {
        using var path = SKPath.ParseSvgPathData(svg) ?? throw new InvalidDataException($"The decal \"{name}\" has no valid path");
        return new(name, Outlines.Centred(path, Size / Math.Max(path.TightBounds.Width, path.TightBounds.Height)));
    }
}
