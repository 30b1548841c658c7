/*
 * Paints the title from Now alone: dashes rush past, three of them settle as the mark, then the
 * name and the tagline appear. EaseOut turns each part's stretch of time into a share from 0 to 1.
 * All movement ends at 1.9 s, and the picture rests until Length.
 */
using SkiaSharp;

namespace Movaria.Game.Startup.Intro;

/// <summary>Lane dashes rush by, slow down, and come to rest as the mark in front of the game's name.</summary>
internal sealed class NameClip : IntroClip
{
    private const float MarkScale = 1.5f;

    /// <summary>
    /// In units before MarkScale. The last dash ends at 70, where the name's clip begins.
    /// </summary>
    private static readonly (float X, float Width, byte Alpha)[] Mark = [(2, 10, 90), (20, 16, 170), (44, 26, 255)];

    private readonly Brush _ground = Brush.Radial(Palette.Slate, Palette.Ink);
    private readonly ShapedText _name = TextShaper.Shape("Movaria", TypeScale.Hero);
    private readonly ShapedText _tagline;

    public NameClip(string tagline) => _tagline = TextShaper.Shape(tagline, TypeScale.Subheading);

    public override float Length => 3.4f;

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, _ground);
        float arrival = EaseOut(Now / 1.1f),
            words = EaseOut((Now - 0.75f) / 0.6f),
            small = EaseOut((Now - 1.2f) / 0.7f),
            width = (78 + _name.Width) * MarkScale,
            left = (Bounds.Width - width) / 2,
            top = Bounds.Height / 2 - 60;
        PaintRush(painter, arrival, top);

        painter.Canvas.Save();
        painter.Canvas.Translate(left, top);
        painter.Canvas.Scale(MarkScale);
        foreach (var (x, dash, alpha) in Mark)
        {
            // They come from afar, drawn out by their speed.
            float away = (1 - arrival) * (1_300 + x * 6);
            // At first the leftmost dash is 1,312 units away and 469 wide; once arrival is 1, it
            // has its place and width from Mark.
            painter.Fill(SKRect.Create(x - away, 18, dash + away * 0.35f, 36), Palette.Signal.WithAlpha(alpha), 1, Corner.Lean);
        }

        // Widens with words, which uncovers the name from the left.
        painter.Canvas.ClipRect(SKRect.Create(70, -20, (_name.Width + 40) * words, 110));
        painter.Text(_name, 78 - 30 * (1 - words), 60, Palette.Paper.WithAlpha((byte)(255 * words)));
        painter.Canvas.Restore();
        painter.Text(_tagline, (Bounds.Width - _tagline.Width) / 2, top + 140 + 10 * (1 - small), Palette.Mist.WithAlpha((byte)(255 * small)));
    }

    private static float EaseOut(float share)
    {
        // Half the time makes 1 - 0.125 = 0.875 of the way. The clamp takes in shares from before
        // a part's start and after its end.
        float left = 1 - Math.Clamp(share, 0, 1);
        return 1 - left * left * left;
    }

    private void PaintRush(Painter painter, float arrival, float top)
    {
        for (int i = 0; i < 9; i++)
        {
            // The remainder brings dashes back from the right. They are at most 360 wide, so one
            // that starts again at -500 is out of sight.
            float x = (i * 271 % 1_900 + arrival * (2_600 + i * 130)) % (Bounds.Width + 700) - 500,
                y = top - 190 + i * 61;
            painter.Fill(SKRect.Create(x, y, 240 + 40 * (i % 4), 3 + i % 3), Palette.Paper.WithAlpha((byte)(46 * (1 - arrival))), 1, Corner.Lean);
        }
    }
}
