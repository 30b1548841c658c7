using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>The plain surfaces that screens are built on.</summary>
public static class Plates
{
    /// <summary>One colour from edge to edge.</summary>
    public static Panel Ground(SKColor tint) =>
        new(PanelLook.Solid)
        {
            Tint = tint,
            Edge = false,
            Radius = 0,
        };

    /// <summary>Frosts the world from edge to edge, and lets no click through.</summary>
    public static Panel Frost(SKColor tint) =>
        new()
        {
            Tint = tint,
            Edge = false,
            Radius = 0,
            Solid = true,
        };

    /// <summary>Frosts the world, and darkens the screens below with it. Lets no click through.</summary>
    public static Panel Curtain()
    {
        var curtain = Frost(SKColor.Empty);
        curtain.Brush = Brush.Linear(0, Palette.Curtain, Palette.Curtain);
        return curtain;
    }

    /// <summary>A leaning plate in a loud colour, for a sign or a few words.</summary>
    public static Panel Banner(SKColor tint) =>
        new(PanelLook.Solid)
        {
            Tint = tint,
            Edge = false,
            Lean = Corner.Lean,
            Radius = Corner.Small,
        };
}
