using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Looks.Customize.Panels;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>The colour of what is selected and of what comes next.</summary>
internal sealed class ColourPanel : Panel
{
    private readonly ColorChoice _colors = new(pickerDiameter: 168);

    public ColourPanel(LiveryCreator creator)
    {
        Solid = true;
        _colors.Picked += color => creator.SetDecalColor(color);
        Add(_colors.Pad(12, 10, 12, 12));
        Show(creator.DecalColor);
    }

    public void Show(SKColorF color) => _colors.Show((SKColor)color);
}
