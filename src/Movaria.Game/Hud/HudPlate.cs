using SkiaSharp;

namespace Movaria.Game.Hud;

/// <summary>The plain dark ground of everything on the HUD: frosted glass would need a blur in every frame.</summary>
public class HudPlate : Panel
{
    public static readonly SKColor Ground = Palette.GlassDeep;

    public HudPlate()
        : base(PanelLook.Solid) => Tint = Ground;
}
