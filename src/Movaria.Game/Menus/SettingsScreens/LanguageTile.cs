using Movaria.Game.Texts;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>A language under its own name and with a line in it: nobody has to read another one to find theirs.</summary>
internal sealed class LanguageTile : ClickControl
{
    // Not in capitals, whose rules are those of the chosen language.
    private static readonly TextStyle NameStyle = TypeScale.Heading with { Caps = false, Size = 30 };

    private readonly bool _isChosen;

    public LanguageTile(LanguageType language, bool isChosen, Strings strings)
    {
        (Name, Height, _isChosen) = (language.ToString(), 92, isChosen);
        var words = new Column(Space.Xs)
        {
            new Label(language.OwnName(), NameStyle, isChosen ? Palette.Ink : Palette.Paper),
            new Label(strings.GetIn(language.Code(), "MENU_TAGLINE"), TypeScale.Body, isChosen ? Palette.Ink : Palette.Mist).Shrinking(),
        };
        Add(words.Packs(Align.Stretch, Justify.Center).Pad(Space.L, 0));
        Add(isChosen ? Symbol.CheckBold.Icon(26, Palette.Ink).Pin(Anchor.Right, right: Space.L) : null);
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, _isChosen ? Palette.Signal : Palette.Paper.WithAlpha((byte)(16 + 26 * Hover.Value)), Corner.Small);
        PaintRing(painter, Corner.Small);
    }
}
