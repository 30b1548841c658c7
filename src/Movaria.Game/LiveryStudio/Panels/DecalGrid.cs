using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>The catalogue: a tab for each category of decals, one for texts and one for settings.</summary>
internal sealed class DecalGrid : Panel
{
    private const int Columns = 3;

    private readonly LiveryCreator _creator;
    private readonly List<CategoryTab> _tabs = [];
    private readonly Label _title = new("", TypeScale.Subheading);
    private readonly Element _body = new();
    private readonly TextPanel _text;
    private readonly CategoryTab _textTab;
    private readonly Func<Element> _settings;
    private CategoryTab _lastCategory;

    /// <param name="placeText">Puts the text on the car, in the middle of what is seen, unless it is there already.</param>
    public DecalGrid(LiveryCreator creator, DecalCatalogue decals, LiveryFontRegistry fonts, Func<Element> settings, Action placeText)
    {
        (_creator, _settings, Solid) = (creator, settings, true);
        _text = new TextPanel(creator, fonts.Fonts, placeText);
        _text.Ended += isReady => TextEnded?.Invoke(isReady);
        foreach (var category in decals.Categories)
            AddTab(category.Name, color => new DecalIcon(category.Icon.Outline, color), () => ShowCategory(category));
        _textTab = AddTab("LIVERY_TEXT", color => Symbol.FormatText.Icon(22, color), ShowTextTab);
        AddTab("LIVERY_SETTINGS", color => Symbol.Tune.Icon(22, color), ShowSettings);
        _lastCategory = _tabs[0];
        Add(new Column(Space.S) { new Row().Holding([.. _tabs]), _title.Shrinking().Gap(left: 2), _body.Grows() }.Pad(12, Space.S, 12, 12));
    }

    /// <summary>A decal was chosen: it can be placed now.</summary>
    public event Action? DecalChosen;

    /// <summary>The player has left the next text: whether there is one to place.</summary>
    public event Action<bool>? TextEnded;

    public event Action? TabOpened;

    /// <summary>Where keys and gamepad go on: the decal that was chosen, or else the open tab.</summary>
    public Element FocusPlace => (Element?)Tiles.FirstOrDefault(tile => tile.IsChosen) ?? _tabs.First(tab => tab.IsSelected);

    /// <summary>Texts and settings closed, the first category open, nothing chosen.</summary>
    public void ResetToDefault()
    {
        _creator.ChooseNothing();
        _tabs[0].Click();
    }

    /// <summary>For the selected text, or else the next one.</summary>
    public void ShowTextTab()
    {
        Open(_textTab, _text);
        _creator.ChooseText();
        RefreshText();
    }

    /// <summary>A decal was selected: its category is of more use than the texts.</summary>
    public void HideTextPanel()
    {
        if (_textTab.IsSelected)
            _lastCategory.Click();
    }

    /// <summary>Call it after a text was placed, confirmed or changed from elsewhere.</summary>
    public void RefreshText()
    {
        if (_creator.IsTextMode)
            _text.Show(_creator.SelectedText);
    }

    /// <summary>Marks the decal that the next tap places.</summary>
    public void RefreshDecals()
    {
        foreach (var tile in Tiles)
            tile.IsChosen = tile.Decal == _creator.Decal;
    }

    private IEnumerable<SelectDecal> Tiles =>
        _body.Children.OfType<ScrollView>().SelectMany(view => view.Children).SelectMany(grid => grid.Children).OfType<SelectDecal>();

    private CategoryTab AddTab(string key, Func<SkiaSharp.SKColor, Element> picture, Action open)
    {
        var tab = new CategoryTab(Localized.Text(key), picture).Named(key).OnClick(open);
        _tabs.Add(tab);
        return tab;
    }

    private void ShowCategory(DecalCategory category)
    {
        var tab = _tabs.First(tab => tab.Name == category.Name);
        if (tab.IsSelected)
            return;

        var grid = Grid.Tiles(Columns, 6);
        foreach (var decal in category.Decals)
            grid.Add(new SelectDecal(decal).OnClick(() => Choose(decal)));
        _lastCategory = tab;
        Open(tab, new ScrollView { grid.Pad(0, 2, 6, 2) });
        LeaveText();
    }

    private void ShowSettings()
    {
        Open(_tabs[^1], _settings());
        LeaveText();
    }

    /// <summary>A chosen decal can be placed from every tab but that of the texts.</summary>
    private void LeaveText()
    {
        if (_creator.IsTextMode)
            _creator.ChooseNothing();
        RefreshDecals();
    }

    private void Choose(Decal decal)
    {
        _creator.Choose(decal);
        RefreshDecals();
        DecalChosen?.Invoke();
    }

    private void Open(CategoryTab open, Element content)
    {
        foreach (var tab in _tabs.Where(tab => tab.IsSelected != (tab == open)))
            tab.SetSelected(tab == open);
        _title.Text = open.Title;
        if (!_body.Children.Contains(content))
        {
            _body.Clear();
            _body.Add(content);
        }

        TabOpened?.Invoke();
    }
}
