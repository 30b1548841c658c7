using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Looks.Customize.Panels;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>The colour of what is selected and of what comes next.</summary>
internal sealed class ColourPanel : Panel
{
    private readonly ColorChoice _colors = new(pickerDiameter: 168);
    private readonly Label _code = new("", TypeScale.Small, Palette.Mist);

    public ColourPanel(LiveryCreator creator)
    {
        Solid = true;
        _colors.Picked += color =>
        {
            creator.SetDecalColor(color);
            ShowCode(color);
        };
        Add(_colors.Pad(12, 10, 12, 12));
        Add(_code.Pin(Anchor.BottomLeft, left: 10, bottom: 6));
        Show(creator.DecalColor);
    }

    public void Show(SKColorF color)
    {
        _colors.Show((SKColor)color);
        ShowCode((SKColor)color);
    }

    /// <summary>As drawing programs write it: red, green, blue and how opaque it is.</summary>
    private void ShowCode(SKColor color) => _code.Text = $"{color.Red:X2}{color.Green:X2}{color.Blue:X2}{color.Alpha:X2}";
}
