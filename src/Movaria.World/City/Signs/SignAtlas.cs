/*
 * Paints all the lettering of a map into one square picture and remembers where each text lies.
 * The constructor does all the drawing: exit boards, shops, sponsors, services, towns and last the
 * streets, each taking its cells from a running count. Every place is stored under a key, and Find
 * returns it as texture coordinates, or a tiny patch in the lower left corner for an unknown key.
 * Pack must run before DropPixels, which empties the picture; Find goes on working after that.
 */
using Movaria.City.Circuits;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using SkiaSharp;

namespace Movaria.City.Signs;

/// <summary>Everything written in a town, on one picture: street names and exits from the map, and the names of shops.</summary>
public sealed class SignAtlas
{
    public const int Size = 2048;
    /// <summary>
    /// 2048 / 64 gives 32 rows and 2048 / 512 gives 4 columns, so there are 128 cells. An exit
    /// board takes four cells, one above the other: 512 by 256 pixels.
    /// </summary>
    private const int CellWidth = 512,
        CellHeight = 64,
        BoardCells = 4,
        Rows = Size / CellHeight,
        Cells = Rows * (Size / CellWidth);

    /// <summary>
    /// Pairs of ground and lettering, picked by a stepped index. With eight pairs, steps of 5 and 3
    /// reach all of them before repeating: shops get 0, 5, 2, 7, 4, 1, 6, 3. Another number of
    /// pairs may need other steps.
    /// </summary>
    private static readonly (SKColor Ground, SKColor Letters)[] Looks =
    [
        (new(0x1F, 0x3B, 0x36), new(0xF3, 0xE6, 0xC8)),
        (new(0x7C, 0x22, 0x22), new(0xFF, 0xEF, 0xD6)),
        (new(0x20, 0x2C, 0x46), new(0xFF, 0xD9, 0x8A)),
        (new(0xEF, 0xE7, 0xD6), new(0x2A, 0x26, 0x22)),
        (new(0x15, 0x15, 0x17), new(0xFF, 0xF4, 0xE2)),
        (new(0xC9, 0x8B, 0x2B), new(0x26, 0x1B, 0x0E)),
        (new(0x3F, 0x5D, 0x6E), new(0xFF, 0xFF, 0xFF)),
        (new(0xC4, 0x5A, 0x6E), new(0xFF, 0xF4, 0xF0)),
    ];

    /// <summary>Where a map has more names than there are cells, four street names share one: a street's blade is small.</summary>
    private const int Shared = 4;

    private readonly Dictionary<string, Vector4> _places = [];
    /// <summary>
    /// Cells given out so far, counting those skipped at the foot of a column, and the number of
    /// names put into shared cells.
    /// </summary>
    private int _used,
        _sharing;
    /// <summary>
    /// The cell that is being shared at the moment; it must outlive the call, since the next three
    /// small names go into it too.
    /// </summary>
    private SKRect _cell;

    /// <summary>RGBA, rows from below, as textures want them.</summary>
    public byte[] Pixels { get; private set; } = new byte[Size * Size * 4];

    public SignAtlas(MapDescription map)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(new SKColor(0x30, 0x30, 0x30));
            var blade = (map.Signs == SignCustom.American ? new SKColor(0x0E, 0x5A, 0x3C) : new SKColor(0x1B, 0x3E, 0x86), SKColors.White);
            // Boards come first: they are the only texts of four cells, and as 32 is a multiple of
            // 4 they fill columns without a gap.
            foreach (
                var road in map
                    .Roads.Where(road => map.Kinds[road.Kind].Style == RoadStyle.Ramp && road.Name?.Contains("Exit") == true)
                    .DistinctBy(road => road.Name)
            )
                Board(canvas, map, road);
            // The key stays the shop's name from the list even where the country's own name is
            // drawn, so that whoever asks for a shop need not know the country.
            foreach (var (i, shop) in Shop.All.Index())
                Name(canvas, shop.Name, Looks[i * 5 % Looks.Length], .62f, NameIn(map, shop, i));
            if (map.Track is not null)
                foreach (var (i, sponsor) in Sponsors.Names.Index())
                    Name(canvas, sponsor, Looks[i * 3 % Looks.Length], .82f);
            foreach (var service in map.Services)
                Name(canvas, service.Name, Looks[(int)service.Kind * 2 % Looks.Length], .7f);
            var board =
                map.Signs == SignCustom.European ? (new SKColor(0xF2, 0xB8, 0x0D), SKColors.Black) : (new SKColor(0x0E, 0x5F, 0x40), SKColors.White);
            // Towns get a key of their own, as a street may bear the same name. The condition
            // doesn't depend on the town: without land, no town is entered.
            foreach (var town in map.Districts.Select(district => district.Name).OfType<string>().Distinct().Where(_ => map.Land is not null))
                Name(canvas, TownSign.KeyOf(town), board, .8f, town);
            // Streets come last, when it is known how many cells are left. A name already entered,
            // such as that of an exit, keeps its place and isn't drawn again.
            var streets = map.Roads.Select(road => road.Name).OfType<string>().Distinct().Where(name => !_places.ContainsKey(name)).ToList();
            // With 100 cells used and 40 streets, 140 is more than 128, so all the streets are
            // drawn small and need only 10 cells.
            var isCrowded = _used + streets.Count > Cells;
            foreach (var name in streets)
                Name(canvas, name, blade, .72f, isSmall: isCrowded);
        }
        // The bitmap starts with the top row and the texture with the bottom one, so row 0 is
        // copied to row 2047. The canvas is closed by then, so all drawing is done.
        var rows = bitmap.GetPixelSpan();
        for (var y = 0; y < Size; y++)
            rows.Slice(y * Size * 4, Size * 4).CopyTo(Pixels.AsSpan((Size - 1 - y) * Size * 4));
    }

    /// <summary>Texture place of a text: left, bottom, right, top.</summary>
    public Vector4 Find(string text) => _places.GetValueOrDefault(text, new Vector4(0, 0, .01f, .01f));

    /// <summary>Ready to be uploaded, once <see cref="Pack"/> has been called.</summary>
    public PackedPicture? Packed { get; private set; }

    /// <summary>Saves the frame that uploads it making the smaller copies. Slow: call it on a background thread.</summary>
    public void Pack() => Packed = new PackedPicture(Size, Pixels);

    /// <summary>Once they have been uploaded for good.</summary>
    public void DropPixels() => (Pixels, Packed) = ([], null);

    /// <summary>The houses know the shops of the first city; each country has its own names for them.</summary>
    private static string NameIn(MapDescription map, Shop shop, int number) =>
        map.Shops.GetValueOrDefault(shop.Trade.ToString().ToLowerInvariant()) is { Length: > 0 } names ? names[number % names.Length] : shop.Name;

    private SKRect Take(string key, int cells)
    {
        // A text of several cells must not be split between two columns. With 30 used and 4
        // wanted, 34 is more than 32, so two cells are skipped and the board starts the next
        // column.
        if (_used % Rows + cells > Rows)
            _used += Rows - _used % Rows;
        if (_used >= Cells)
            throw new InvalidDataException("The map has more names than the sign picture holds.");
        // Cells run down a column first, then on to the next: number 37 is column 1, row 5, at 512
        // by 320 pixels.
        var area = SKRect.Create(_used / Rows * CellWidth, _used % Rows * CellHeight, CellWidth, cells * CellHeight);
        _used += cells;
        Know(key, area);
        return area;
    }

    private SKRect TakeSmall(string key)
    {
        // Every fourth small name opens a new cell. The four quarters of 256 by 32 pixels are
        // filled left to right, the upper pair first.
        if (_sharing % Shared == 0)
            _cell = Take(key, 1);
        var (column, row) = (_sharing % 2, _sharing / 2 % 2);
        _sharing++;
        var area = SKRect.Create(_cell.Left + column * CellWidth / 2, _cell.Top + row * CellHeight / 2, CellWidth / 2, CellHeight / 2);
        Know(key, area);
        return area;
    }

    private void Know(string key, SKRect area)
    {
        // Two pixels are left out at each edge, so that filtering doesn't mix in the neighbouring
        // sign's colour.
        const float inset = 2f;
        // Skia measures down from the top, the texture up from the bottom, hence the 1 minus. The
        // first cell's bottom is 1 - 62 / 2048 and its top 1 - 2 / 2048.
        _places[key] = new Vector4(
            (area.Left + inset) / Size,
            1 - (area.Bottom - inset) / Size,
            (area.Right - inset) / Size,
            1 - (area.Top + inset) / Size
        );
    }

    /// <summary>
    /// The size is a share of the area's height: .62 gives letters of about 40 pixels in a whole
    /// cell. Without a text, the key itself is written.
    /// </summary>
    private void Name(SKCanvas canvas, string key, (SKColor Ground, SKColor Letters) look, float size, string? text = null, bool isSmall = false)
    {
        var area = isSmall ? TakeSmall(key) : Take(key, 1);
        using var paint = new SKPaint { Color = look.Ground, IsAntialias = true };
        canvas.DrawRect(area, paint);
        paint.Color = look.Letters;
        Write(canvas, text ?? key, area.MidX, area.MidY, area.Height * size, area.Width * .92f, paint, SKTextAlign.Center);
    }

    /// <summary>A green board over the motorway: the exit's name and where it leads.</summary>
    private void Board(SKCanvas canvas, MapDescription map, Road ramp)
    {
        var area = Take(ramp.Name!, BoardCells);
        var isEuropean = map.Signs == SignCustom.European;
        using var paint = new SKPaint { Color = isEuropean ? new SKColor(0x14, 0x49, 0x9E) : new SKColor(0x0E, 0x5F, 0x40), IsAntialias = true };
        canvas.DrawRect(area, paint);
        paint.Color = SKColors.White;
        (paint.IsStroke, paint.StrokeWidth) = (true, 5);
        canvas.DrawRoundRect(SKRect.Inflate(area, -8, -8), 14, 14, paint);
        // Back to filling, or the letters and the arrow would be drawn as outlines.
        paint.IsStroke = false;
        // Takes the streets that touch the node where the ramp ends, leaving out ramps and
        // motorways. Sorting makes the choice independent of the order of roads in the map; with
        // no named street the line stays empty.
        var leadsTo = map
            .Roads.Where(road =>
                road != ramp
                && (road.From == ramp.To || road.To == ramp.To)
                && map.Kinds[road.Kind].Style is not (RoadStyle.Ramp or RoadStyle.Highway)
            )
            .Select(road => road.Name)
            .OfType<string>()
            .Distinct()
            .Order()
            .FirstOrDefault("");
        if (map.Land is not null)
        {
            // Cuts off the last five characters: "Linden Exit" becomes "Linden".
            var name = ramp.Name![..^" Exit".Length];
            Write(canvas, isEuropean ? "Ausfahrt" : "EXIT", area.Left + 28, area.Top + 56, 40, 330, paint, SKTextAlign.Left);
            Write(canvas, name, area.Left + 28, area.Top + 132, 72, 370, paint, SKTextAlign.Left);
            Write(canvas, leadsTo, area.Left + 28, area.Top + 204, 44, 330, paint, SKTextAlign.Left);
            Arrow();
            return;
        }
        Write(canvas, ramp.Name!.ToUpperInvariant(), area.Left + 28, area.Top + 56, 44, 330, paint, SKTextAlign.Left);
        Write(canvas, leadsTo, area.Left + 28, area.Top + 128, 58, 370, paint, SKTextAlign.Left);
        Write(canvas, "City Centre", area.Left + 28, area.Top + 200, 46, 330, paint, SKTextAlign.Left);
        Arrow();

        // A filled outline of seven points, measured from the board's upper left corner, with its
        // tip at the upper right. It starts at 405, clear of the widest line of text, which ends
        // at 28 + 370 = 398.
        void Arrow()
        {
            using var arrow = new SKPathBuilder();
            arrow.MoveTo(area.Left + 405, area.Top + 205);
            foreach (var (x, y) in new[] { (450f, 130f), (425, 118), (485, 70), (492, 146), (470, 138), (425, 214) })
                arrow.LineTo(area.Left + x, area.Top + y);
            arrow.Close();
            using var path = arrow.Detach();
            canvas.DrawPath(path, paint);
        }
    }

    private static void Write(SKCanvas canvas, string text, float x, float y, float size, float width, SKPaint paint, SKTextAlign align)
    {
        using var font = new SKFont(SignFont.Bold, size) { Subpixel = true };
        // Shrinks a text that is too wide and never enlarges one: 660 pixels at size 40 with room
        // for 330 gives size 20. An empty text measures 0, the division gives infinity, and the
        // size stays as asked.
        font.Size = MathF.Min(size, size * width / font.MeasureText(text));
        // Text is placed by its baseline, which is lowered by about half the height of a capital
        // so that y is the middle of the letters.
        canvas.DrawText(text, x, y + font.Size * .355f, align, font, paint);
    }
}
