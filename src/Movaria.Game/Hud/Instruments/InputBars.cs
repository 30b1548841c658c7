using Movaria.Game.Hud.Controls;
using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>Pedals and steering as thin bars: keys give no feel of how far they have gone.</summary>
internal sealed class InputBars : Element
{
    private const float BarHeight = 60;

    private ShownInput _shown;
    private bool _hasClutch;

    public InputBars() => (Width, Height) = (60, BarHeight + 18);

    protected override float Overhang => 6;

    public void Show(in ShownInput input, bool hasClutch)
    {
        var coarse = new ShownInput(Coarse(input.Steering), Coarse(input.Accelerator), Coarse(input.Brake), Coarse(input.Clutch));
        if (coarse == _shown && hasClutch == _hasClutch)
            return;
        (_shown, _hasClutch) = (coarse, hasClutch);
        Invalidate();

        static float Coarse(float value) => MathF.Round(value * 40) / 40;
    }

    protected override void Paint(Painter painter)
    {
        float x = Bounds.Width / 2 - (_hasClutch ? 16 : 10);
        if (_hasClutch)
            Bar(_shown.Clutch, Palette.Route);
        Bar(_shown.Brake, Palette.Brake);
        Bar(_shown.Accelerator, Palette.Go);

        var line = SKRect.Create(0, BarHeight + 11, Bounds.Width, 3);
        painter.Fill(SKRect.Inflate(line, 1, 1), Palette.Ink.WithAlpha(120), 2);
        painter.Fill(line, Palette.Paper.WithAlpha(90), 1.5f);
        painter.Fill(SKRect.Create(line.MidX - 3 + _shown.Steering * (line.Width / 2 - 3), line.Top - 4, 6, 11), Palette.Paper, 2, Corner.Lean);

        void Bar(float amount, SKColor color)
        {
            var track = SKRect.Create(x, 0, 8, BarHeight);
            painter.Fill(track, Palette.Ink.WithAlpha(140), 2);
            painter.Fill(track, Palette.Paper.WithAlpha(40), 2);
            painter.Fill(track with { Top = BarHeight * (1 - amount) }, color, 2);
            x += 12;
        }
    }
}
