using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>The buttons above the car: what a tap does, several layers at once, undo and help.</summary>
internal sealed class StudioTools : Panel
{
    private readonly LiveryCreator _creator;
    private readonly ToolButton _place,
        _select,
        _several;

    public StudioTools(LiveryCreator creator, SlidingPanel colour, SlidingPanel layers, Action help)
    {
        _creator = creator;
        Solid = true;
        _place = Tool("TapCreate", Symbol.Spray, "LIVERY_TAP_CREATE").OnClick(() => creator.SetTapMode(TapMode.Create));
        _select = Tool("TapSelect", Symbol.CursorDefault, "LIVERY_TAP_SELECT").OnClick(() => creator.SetTapMode(TapMode.Select));
        _several = Tool("MultiSelect", Symbol.SelectMultiple, "LIVERY_MULTI_SELECT").OnClick(creator.ToggleMultiSelect);
        Add(
            new Row(Space.Xs)
            {
                _place,
                _select,
                _several.Gap(right: Space.S),
                Tool("LiveryUndo", Symbol.Undo, "LIVERY_UNDO").OnClick(creator.Layers.Undo),
                Tool("LiveryRedo", Symbol.Redo, "LIVERY_REDO").OnClick(creator.Layers.Redo).Gap(right: Space.S),
                Toggle(Tool("ColourPanel", Symbol.Palette, "LIVERY_COLOUR"), colour),
                Toggle(Tool("LayersPanel", Symbol.Layers, "LIVERY_LAYERS"), layers),
                Tool("LiveryHelp", Symbol.HelpCircleOutline, "LIVERY_HELP").OnClick(help).Gap(left: Space.S),
            }.Pad(Space.S, 6)
        );
        Show();
    }

    public void Show()
    {
        (_place.IsOn, _select.IsOn) = (_creator.TapMode == TapMode.Create, _creator.TapMode == TapMode.Select);
        _several.IsOn = _creator.Layers.MultiSelectMode;
    }

    private static ToolButton Toggle(ToolButton button, SlidingPanel panel)
    {
        button.IsOn = panel.IsIn;
        return button.OnClick(() => panel.Slide(button.IsOn = !panel.IsIn));
    }

    private static ToolButton Tool(string name, Symbol symbol, string key) => new(name, symbol, Localized.Text(key), 34);
}
