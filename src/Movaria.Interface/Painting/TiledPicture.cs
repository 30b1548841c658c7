using SkiaSharp;

namespace Movaria.Interface.Painting;

/// <summary>
/// A large picture in tiles of several sizes. Its first drawing would have to upload all of it to the GPU and hold up
/// the frame; so each painting uploads one tile only, and a coarse copy stands in for those that are still to come. Until
/// then a tile is kept packed, since most are never looked at.
/// </summary>
public sealed class TiledPicture
{
    private const int TilePixels = 640;

    /// <summary>The finest first; the last is a single tile.</summary>
    private readonly List<Level> _levels = [];

    /// <summary>Slow: call it on a background thread.</summary>
    public TiledPicture(SKImage picture)
    {
        for (int pixels = picture.Width; ; pixels /= 2)
        {
            _levels.Add(new Level(picture, pixels, Math.Max(1, pixels / TilePixels)));
            if (pixels <= TilePixels)
                break;
        }
    }

    /// <param name="area">Of the whole picture, on the painter's canvas.</param>
    /// <param name="pixels">The width that the whole picture has on the screen.</param>
    /// <returns>False if tiles are still to come: paint again in the next frame.</returns>
    public bool Paint(Painter painter, SKRect area, float pixels)
    {
        // No search with a lambda: this runs in many frames and must leave no garbage.
        int finest = _levels.Count - 1;
        while (finest > 0 && _levels[finest].Pixels < pixels)
            finest--;
        return _levels[finest].Paint(painter, area, standIn: _levels[^1]);
    }

    private sealed class Level
    {
        private static readonly SKPngEncoderOptions Quickly = new(SKPngEncoderFilterFlags.Sub, zLibLevel: 1);

        private readonly SKData?[] _packed;
        private readonly SKImage?[] _tiles;
        private readonly Lock _unpacking = new();
        private readonly int _across;

        public Level(SKImage picture, int pixels, int across)
        {
            (Pixels, _across, _tiles, _packed) = (pixels, across, new SKImage[across * across], new SKData[across * across]);
            using var surface = SKSurface.Create(new SKImageInfo(pixels, pixels));
            surface.Canvas.DrawImage(picture, SKRect.Create(pixels, pixels), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            using var pixmap = surface.PeekPixels()!;
            int size = pixels / across;
            Parallel.For(0, _packed.Length, tile =>
            {
                int left = tile % across * size,
                    top = tile / across * size;
                using var part = pixmap.ExtractSubset(new SKRectI(left, top, left + size, top + size));
                _packed[tile] = part!.Encode(Quickly);
            });
        }

        public int Pixels { get; }

        public bool Paint(Painter painter, SKRect area, Level standIn)
        {
            var (size, seen, isWhole, hasUploaded) = (area.Width / _across, painter.Canvas.LocalClipBounds, true, false);
            for (int tile = 0; tile < _tiles.Length; tile++)
            {
                var place = SKRect.Create(area.Left + tile % _across * size, area.Top + tile / _across * size, size, size);
                // Neighbours overlap by a hair: rounding would leave out a pixel here and there.
                place.Inflate(size / 10000, size / 10000);
                if (!place.IntersectsWith(seen))
                    continue;
                if (_tiles[tile] is null && hasUploaded)
                {
                    isWhole = false;
                    painter.Canvas.Save();
                    painter.Canvas.ClipRect(place);
                    standIn.Paint(painter, area, standIn);
                    painter.Canvas.Restore();
                    continue;
                }

                hasUploaded |= _tiles[tile] is null;
                painter.Piece(_tiles[tile] ?? Unpack(tile), place);
            }

            return isWhole;
        }

        /// <summary>Games that run side by side on threads of their own share the maps.</summary>
        private SKImage Unpack(int tile)
        {
            lock (_unpacking)
            {
                if (_tiles[tile] is { } unpacked)
                    return unpacked;
                using var packed = _packed[tile]!;
                using var image = SKImage.FromEncodedData(packed);
                _packed[tile] = null;
                return _tiles[tile] = image.ToRasterImage(ensurePixelData: true);
            }
        }
    }
}
