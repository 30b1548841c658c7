using SkiaSharp;

namespace Movaria.Game.Lessons.Results;

/// <summary>A plastic card with a photograph, fine waves against forgers, and a seal that is stamped onto it.</summary>
public sealed class LicenceCard : Element
{
    private const float Radius = 18,
        BandHeight = 72;

    private readonly Brush _plastic = Brush.Linear(35, Palette.Paper, new SKColor(0xFFD5E6E4));
    private readonly Panel _photograph = new(PanelLook.Solid)
    {
        Tint = Palette.Mist,
        Edge = false,
        Radius = 0,
        ClipsChildren = true,
    };

    /// <param name="fields">Those without a value are left out.</param>
    public LicenceCard(string title, Symbol vehicle, params (string Caption, string Value)[] fields)
    {
        this.Size(640, 372);
        Turn = -2;
        var entries = Grid.Tiles(2, 22).Holding([.. fields.Where(field => field.Value != "").Select(Entry)]);
        var seal = Symbol.CheckDecagram.Icon(92, Palette.Amber).Pin(Anchor.BottomRight, right: Space.L, bottom: 18);
        this.Holding(
            new Row(Space.M) { new Label(title, TypeScale.Title).Shrinking().Grows(), vehicle.Icon(44, Palette.Signal) }
                .Packs(Align.Center)
                .High(BandHeight)
                .Pin(Anchor.TopEdge, left: 28, right: 28),
            _photograph.Size(196, 240).Pin(Anchor.BottomLeft, left: 28, bottom: 28),
            entries.Pin(Anchor.TopEdge, left: 252, top: BandHeight + 36, right: 28),
            seal.With(Stamp)
        );
    }

    protected override float Overhang => 70;

    /// <summary>Without a portrait there is a sign in its place.</summary>
    public void Show(SKImage? portrait)
    {
        _photograph.Clear();
        _photograph.Add(
            portrait is null ? Symbol.Account.Icon(170, Palette.Fog).Pin(Anchor.Center) : new Picture(portrait, ImageFit.Cover).Named("Portrait")
        );
    }

    protected override void Paint(Painter painter)
    {
        painter.Shadow(LocalBounds, Radius, 24, 14, Palette.Ink.WithAlpha(200));
        painter.Fill(LocalBounds, _plastic, Radius);
        painter.Fill(SKRect.Create(Bounds.Width, BandHeight), Palette.Slate, Radius - 1);
        painter.Fill(new SKRect(0, Radius, Bounds.Width, BandHeight), Palette.Slate);
        painter.Fill(SKRect.Create(0, BandHeight, Bounds.Width, 6), Palette.Signal);
        for (int wave = 0; wave < 14; wave++)
        {
            for (float x = 0; x < Bounds.Width; x += 8)
                painter.Line(x, WaveAt(wave, x), x + 8, WaveAt(wave, x + 8), Palette.Route.WithAlpha(56));
        }
    }

    private static float WaveAt(int wave, float x) => 270 + 46 * MathF.Sin(x / 70 + wave * 0.22f) + 22 * MathF.Sin(x / 31 - wave * 0.45f);

    private static Column Entry((string Caption, string Value) field) =>
        new(3)
        {
            new Label(field.Caption, TypeScale.Label, Palette.Slate).Wraps(),
            new Label(field.Value, TypeScale.Heading, Palette.Ink).Shrinking(),
        };

    private static void Stamp(Element seal) =>
        seal.WhenAttached(_ =>
        {
            (seal.Opacity, seal.Zoom, seal.Turn) = (0, 2.4f, -12);
            seal.FadeTo(1, Tempo.Panel, 0.7f);
            seal.ZoomTo(1, Tempo.Panel, 0.7f);
        });
}
