using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>A small leaning plate with a few capital letters.</summary>
public sealed class Badge : Panel
{
    public Badge(string text, SKColor? plate = null, SKColor? ink = null)
        : base(PanelLook.Solid)
    {
        (Tint, Edge, Radius, Lean) = (plate ?? Palette.Signal, false, 2, Corner.Lean);
        Height = 22;
        Padding = new Edges(9, 0);
        Add(new Label(text, TypeScale.Label, ink ?? Palette.Ink));
    }
}
