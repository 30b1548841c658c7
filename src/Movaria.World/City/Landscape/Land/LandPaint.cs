using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Landscape.Land;

/// <summary>The colours of soil and plants, by the land's cover.</summary>
internal sealed class LandPaint
{
    /// <summary>All of these take their colour from the tint alone.</summary>
    public const string Plants = "Meadow";

    private const string Stones = "Rock",
        Cliffs = "Cliff",
        Snow = "Snow",
        Sands = "Sand";

    private const string Concrete = "Yard";

    /// <param name="Bare">Slope from which only rock is left, as the normal's height.</param>
    /// <param name="SnowLine">Metres above the water.</param>
    /// <param name="Woods">From 0 (all is wood) to 1 (none).</param>
    /// <param name="Ditch">Grass beside roads, where it is greener than on the land.</param>
    private sealed record Colours(
        Vector3 Light,
        Vector3 Dark,
        Vector3 Wood,
        Vector3 Rock,
        float Bare = .8f,
        float SnowLine = 1e6f,
        float Woods = .52f,
        Vector3? Ditch = null
    );

    /// <summary>Metres above the water from which rock is seen from afar only.</summary>
    private const float HighCliffs = 80;

    private static readonly Vector3 Sand = Of(0x9C8C6C),
        FreshSnow = new(.93f, .96f, 1);

    private readonly LandShape _shape;
    private readonly Colours _colours;

    /// <summary>None where nobody farms.</summary>
    public FieldPattern? Fields { get; }

    public LandPaint(LandShape shape)
    {
        (_shape, Fields) = (shape, FieldPattern.Of(shape));
        _colours = shape.Cover switch
        {
            LandCover.Fields => new(Of(0x8A9160), Of(0x6C7848), Of(0x363F26), Of(0x8A8274)),
            LandCover.Prairie => new(Of(0xC9A860), Of(0xA98F4C), Of(0x6B6A35), Of(0xA08C6C), Woods: .64f, Ditch: Of(0x8E9152)),
            LandCover.Alpine => new(Of(0x747F52), Of(0x586744), Of(0x272F22), Of(0x5A5B5E), .8f, 250),
            LandCover.Desert => new(Of(0xC98A60), Of(0xB06A46), Of(0xA57B52), Of(0xA8593C), .86f, Woods: .74f),
            LandCover.Coast => new(Of(0x93A05A), Of(0x74874A), Of(0x55662F), Of(0xF4F1E6), .9f, Woods: .66f),
            LandCover.Birches => new(Of(0x66713C), Of(0x4C5A33), Of(0x3F4A28), Of(0x7C8068), .86f, Woods: .12f),
            LandCover.Dry => new(Of(0xBFA06C), Of(0x9C8A54), Of(0x4E5630), Of(0xA8906E), .84f, Woods: .4f),
            LandCover.Autumn => new(Of(0x97904E), Of(0x7C7A44), Of(0x6E5334), Of(0x7E7A74), .7f, Woods: .26f),
            LandCover.Quay => new(Of(0x75736E), Of(0x6A6864), Of(0x6A6864), Of(0x75736E), Woods: 2),
            _ => new(Of(0x7F8758), Of(0x626F42), Of(0x323B24), Of(0x86806F)),
        };
    }

    /// <summary>The commonest first.</summary>
    public static TreeKind[] TreesOf(LandCover cover) =>
        cover switch
        {
            LandCover.Alpine => [TreeKind.Spruce, TreeKind.Spruce, TreeKind.Spruce, TreeKind.Spruce, TreeKind.Pine, TreeKind.Birch],
            LandCover.Desert => [TreeKind.Cactus],
            LandCover.Fields => [TreeKind.Lime, TreeKind.Lime, TreeKind.Maple, TreeKind.Birch, TreeKind.Spruce, TreeKind.Pine],
            LandCover.Coast => [TreeKind.Palm, TreeKind.Palm, TreeKind.UmbrellaPine],
            LandCover.Birches => [TreeKind.Birch, TreeKind.Birch, TreeKind.Birch, TreeKind.Spruce],
            LandCover.Dry => [TreeKind.UmbrellaPine, TreeKind.UmbrellaPine, TreeKind.UmbrellaPine, TreeKind.Lime],
            LandCover.Autumn => [TreeKind.RedMaple, TreeKind.GoldMaple, TreeKind.RedMaple, TreeKind.GoldMaple, TreeKind.Maple, TreeKind.Spruce],
            LandCover.Quay => [],
            _ => [TreeKind.Lime, TreeKind.Poplar, TreeKind.Maple, TreeKind.Birch],
        };

    /// <summary>From 0 on open land to 1 in the middle of a wood.</summary>
    public float Wood(Vector2 p)
    {
        var wood = Smooth(_colours.Woods, _colours.Woods + .1f, Noise.At(p / 170 + new Vector2(_shape.Seed * 7.7f)) * .7f + Noise.At(p / 60) * .3f);
        foreach (var (x, z, radius) in _shape.Clearings)
            wood *= Smooth(radius * .85f, radius, Vector2.Distance(p, new(x, z)));
        return wood;
    }

    public string MaterialOf(Vector3 place, float up) => MaterialOf(SnowAt(place, up), IsBare(place.Y, up), place.Y);

    private string MaterialOf(float snow, float bare, float height) =>
        snow > .5f ? Snow
        : bare > .5f
            ? HasSnow && height > _shape.Water + HighCliffs ? Cliffs
                : Stones
        : _shape.Cover == LandCover.Quay ? Concrete
        : Soil;

    /// <summary>
    /// Pieces of a triangle, and what they are made of. High mountains have large triangles: snow and rock end in lines
    /// of their own there, and not where the triangles happen to end.
    /// </summary>
    /// <param name="ups">Heights of the normals at the corners.</param>
    /// <param name="sharesAt">How much of each corner there is at a place.</param>
    public IEnumerable<(List<Vector3> Piece, string Material)> Cut(Vector3 a, Vector3 b, Vector3 c, Vector3 ups, Func<Vector3, Vector3> sharesAt)
    {
        if (!HasSnow)
            return [([a, b, c], MaterialOf((a + b + c) / 3, (ups.X + ups.Y + ups.Z) / 3))];
        Vector3 snow = new(SnowAt(a, ups.X), SnowAt(b, ups.Y), SnowAt(c, ups.Z)),
            bare = new(IsBare(a.Y, ups.X), IsBare(b.Y, ups.Y), IsBare(c.Y, ups.Z));
        return from part in Halves([a, b, c], snow)
            from piece in Halves(part, bare)
            select (piece, MaterialOf(Mean(piece, snow), Mean(piece, bare), piece.Average(p => p.Y)));

        IEnumerable<List<Vector3>> Halves(List<Vector3> outline, Vector3 amounts) =>
            FieldPattern.Slices(outline, p => Vector3.Dot(sharesAt(p), amounts) + .5f);

        float Mean(List<Vector3> piece, Vector3 amounts) => piece.Average(p => Vector3.Dot(sharesAt(p), amounts));
    }

    /// <summary>What level ground is made of.</summary>
    public string Soil => _shape.Cover == LandCover.Desert ? Sands : Plants;

    /// <param name="crop">The colour of the field, and how much of it shows here.</param>
    public Vector3 TintAt(Vector2 p, float height, float up, Vector3 crop = default, float share = 0)
    {
        var mix = Noise.At(p / 70 + new Vector2(31)) * .7f + Noise.At(p / 19) * .3f;
        var plants = Vector3.Lerp(_colours.Light, _colours.Dark, Smooth(.25f, .75f, mix));
        plants = Vector3.Lerp(plants, crop * (.88f + .2f * mix), share);
        plants = Vector3.Lerp(plants, _colours.Wood, Wood(p) * .85f);
        var rock = _colours.Rock * (.8f + .35f * Noise.At(new Vector2(height / 7, p.X / 160)));
        var tint = Vector3.Lerp(plants, rock, IsBare(height, up));
        tint = Vector3.Lerp(Sand, tint, Smooth(1, 1.9f, height - _shape.Water));
        return Vector3.Lerp(tint, FreshSnow, SnowAt(Ground.Up(p, height), up));
    }

    /// <summary>Of the ground and the grass beside a road. Ditches hold water.</summary>
    public Vector3 VergeAt(Vector3 place) =>
        _colours.Ditch is { } grass ? TintAt(Ground.Flat(place), place.Y, 1, grass, .7f) : TintAt(Ground.Flat(place), place.Y, 1);

    private bool HasSnow => _colours.SnowLine < 1e5f;

    /// <summary>It lies in hollows and on ledges; what is steep stays dark.</summary>
    private float SnowAt(Vector3 place, float up)
    {
        if (!HasSnow)
            return 0;
        float drift = Noise.At(Ground.Flat(place) / 130) * .6f + Noise.At(Ground.Flat(place) / 47) * .4f - .5f,
            above = place.Y - _shape.Water - _colours.SnowLine;
        return Smooth(0, 70, above + drift * 260) * Smooth(.62f, .76f, up + drift * .42f + MathF.Min(.1f, above / 3500));
    }

    private float IsBare(float height, float up) =>
        MathF.Max(Smooth(_colours.Bare, _colours.Bare - .12f, up), Smooth(-70, 0, height - _shape.Water - _colours.SnowLine));

    /// <summary>The materials are about 0.6 bright under a white tint.</summary>
    public static Vector3 Of(int hex) => Vector3.Min(Colour.Hex(hex) / .6f, Vector3.One);
}
