/*
 * Shows a photograph by itself on an ink ground, with a focused button pinned to the top left that
 * closes the panel.
 */
using Movaria.Game.Menus;
using SkiaSharp;

namespace Movaria.Game.PhotoStudio.Controls;

/// <summary>The photograph alone, as large as the window allows.</summary>
internal sealed class PhotographPanel : BasePanel
{
    /// <summary>
    /// Called while the panel is built, so it shows the picture current at that moment.
    /// </summary>
    public required Func<SKImage?> Picture { get; init; }

    protected override Element Build() =>
        new Element
        {
            Plates.Ground(Palette.Ink),
            new Picture(Picture()).Named("Photograph"),
            Focused(new Button("", icon: Symbol.ChevronLeft).Named("ClosePhotograph").OnClick(Close))
                .Pin(Anchor.TopLeft, left: Space.L, top: Space.L),
        };
}
