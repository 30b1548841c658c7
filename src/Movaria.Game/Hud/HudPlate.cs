namespace Movaria.Game.Hud;

/// <summary>The plain dark ground of everything on the HUD: frosted glass would need a blur in every frame.</summary>
public class HudPlate : Panel
{
    public HudPlate()
        : base(PanelLook.Solid) => Tint = Palette.Ink.WithAlpha(178);
}
