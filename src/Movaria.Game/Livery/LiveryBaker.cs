using Movaria.Cars.Body;
using Movaria.Game.Livery.Documents;
using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Livery;

/// <summary>Turns stored liveries into the pictures that cars wear, one after the other beside the game.</summary>
public sealed class LiveryBaker(LayerReader reader, SheetTextures textures, Dispatcher dispatcher)
{
    private const int PixelsAtOnce = 1 << 19;

    private readonly SemaphoreSlim _oneAtATime = new(1);

    /// <summary>The edge of a sheet for the player's own car, by the memory of this machine.</summary>
    public static int RuntimeTextureSize { get; } = ResolveRuntimeTextureSize(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>For the cars of other players, of which there can be many.</summary>
    public static int OthersTextureSize => Math.Min(RuntimeTextureSize, 1024);

    public static int ResolveRuntimeTextureSize(long megabytes) =>
        megabytes < 1 ? 1024
        : megabytes <= 3072 ? 512
        : megabytes < 6144 ? 1024
        : 2048;

    /// <summary>Null if there is nothing to show: no livery, an empty one, or one that can't be read, which is logged.</summary>
    /// <param name="readJson">Is called in the background.</param>
    public async Task<BakedLivery?> Bake(Func<string?> readJson, LiveryMap map, int size)
    {
        await _oneAtATime.WaitAsync();
        try
        {
            var (sheet, data) = await dispatcher.InBackground(() =>
            {
                var livery = reader.Read(readJson(), out var layers);
                return (layers.Count == 0 ? null : Paint(layers, map, size), livery);
            });
            if (sheet is null)
                return null;

            using (sheet)
            {
                var picture = textures.Take(size);
                await Send(sheet, picture);
                return new(picture, data?.decalMetallic, data?.decalSmoothness);
            }
        }
        finally
        {
            _oneAtATime.Release();
        }
    }

    internal static LiverySheet Paint(List<DecalLayer> layers, LiveryMap map, int size)
    {
        var sheet = new LiverySheet(size);
        using var canvas = new SKCanvas(sheet.Picture);
        int letters = 0;
        foreach (var layer in layers)
        {
            letters += layer.IsTextLayer ? layer.Text?.Length ?? 0 : 0;
            if (layer.IsTextLayer && letters > LiverySaveData.MostLetters)
                continue;
            LiveryPainter.Draw(canvas, size, map, layer);
            layer.FreeOutline();
        }

        sheet.Shrink(sheet.All);
        return sheet;
    }

    /// <summary>In parts, a frame for each: the whole of it would hold up the game.</summary>
    private static async Task Send(LiverySheet sheet, GpuTexture picture)
    {
        int rows = Math.Min(PixelsAtOnce / sheet.Size, sheet.Size);
        for (int row = 0; row < sheet.Size; row += rows)
        {
            await Wait.NextFrame();
            sheet.Send(picture, new(0, row, sheet.Size, row + rows));
        }
    }

    /// <summary>The whole livery as a flat picture. Works on every thread.</summary>
    public static SKBitmap Draw(IEnumerable<DecalLayer> layers, LiveryMap map, int size)
    {
        var sheet = LiveryPainter.NewSheet(size);
        LiveryPainter.Draw(sheet, map, layers);
        return sheet;
    }
}

/// <param name="Picture">Belongs to the caller.</param>
/// <param name="Metallic">Null for decals as they come.</param>
public sealed record BakedLivery(GpuTexture Picture, float? Metallic, float? Smoothness);
