using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Driving.Controls;

/// <summary>A pedal on the screen. As a slider it goes further down the higher the finger stands on it.</summary>
public sealed class Pedal : HeldControl
{
    private const float Lean = 0.06f;

    private readonly SKColor _color;
    private float _shown;

    public Pedal(string textKey, SKColor color)
    {
        _color = color;
        Add(Caption = Localized.Label(textKey, TypeScale.Label).Centered().Shrinking().Pin(Anchor.BottomEdge, left: 2, right: 8, bottom: 10));
    }

    public Label Caption { get; }

    /// <summary>0 to 1; it springs back when let go.</summary>
    public float Value { get; private set; }

    /// <summary>Otherwise it jumps to 1 at a touch.</summary>
    public bool IsSlider { get; set; } = true;

    protected override float Overhang => 8;

    /// <summary>Moves along with what the car gets, also from keys.</summary>
    public void Show(float depth)
    {
        depth = MathF.Round(MathF.Max(depth, Value) * 40) / 40;
        if (depth == _shown)
            return;
        _shown = depth;
        Invalidate();
    }

    protected override void OnDragged(SKPoint local) => Value = IsSlider ? Math.Clamp(1.15f - local.Y / Bounds.Height, 0.1f, 1) : 1;

    protected override void OnReleased() => Value = 0;

    protected override void Paint(Painter painter)
    {
        // A pressed pedal tips away: shorter and narrower.
        var area = new SKRect(_shown * 3, _shown * 10, Bounds.Width - _shown * 3, Bounds.Height);
        painter.Fill(area, Rubber, Corner.Large, Lean);
        var filled = area with { Top = area.Bottom - area.Height * _shown };
        filled.Offset((filled.Height - area.Height) * Lean / 2, 0);
        painter.Fill(filled, _color.WithAlpha(120), Corner.Large, Lean);
        painter.Outline(area, Palette.Paper.WithAlpha((byte)(60 + 100 * _shown)), 1.5f, Corner.Large, Lean);
        for (float y = area.Top + 20; y < area.Bottom - 34; y += 15)
        {
            float x = (area.MidY - y) * Lean;
            painter.Fill(new SKRect(area.Left + 15 + x, y, area.Right - 15 + x, y + 6), Palette.Paper.WithAlpha((byte)(70 + 90 * _shown)), 2, Lean);
        }
    }
}
