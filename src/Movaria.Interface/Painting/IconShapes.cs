using System.Collections.Concurrent;
using Material.Icons;
using SkiaSharp;

namespace Movaria.Interface.Painting;

/// <summary>Icon outlines on their 24 x 24 grid, parsed once each.</summary>
internal static class IconShapes
{
    public const float Grid = 24;
    private static readonly ConcurrentDictionary<Symbol, SKPath> Paths = [];

    public static SKPath Get(Symbol kind)
    {
        if (!Paths.TryGetValue(kind, out var path))
            Paths[kind] = path = SKPath.ParseSvgPathData(MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>(kind.ToString())));
        return path;
    }
}
