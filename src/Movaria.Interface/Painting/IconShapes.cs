using System.Collections.Concurrent;
using Material.Icons;
using SkiaSharp;

namespace Movaria.Interface.Painting;

/// <summary>Icon outlines on their 24 x 24 grid, parsed once each.</summary>
public static class IconShapes
{
    internal const float Grid = 24;
    private static readonly ConcurrentDictionary<Symbol, SKPath> Paths = [];

    /// <summary>Parses them all. That takes a tenth of a second, because the package's table is compiled: any thread may do it ahead.</summary>
    public static void WarmUp()
    {
        foreach (var symbol in Enum.GetValues<Symbol>())
            Get(symbol);
    }

    internal static SKPath Get(Symbol kind)
    {
        if (!Paths.TryGetValue(kind, out var path))
            Paths[kind] = path = SKPath.ParseSvgPathData(MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>(kind.ToString())));
        return path;
    }
}
