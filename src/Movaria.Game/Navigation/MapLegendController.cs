namespace Movaria.Game.Navigation;

/// <summary>A page of the large map's legend. It is found by being there.</summary>
public abstract class LegendTab(int place, Symbol symbol)
{
    /// <summary>The pages stand in this order; the last is open at first.</summary>
    public int Place => place;

    public Symbol Symbol => symbol;

    public abstract string TextKey { get; }

    public virtual bool IsThere => true;

    public abstract Element Build();
}

/// <summary>The large map's legend: one page at a time, or none. Its buttons stand above it.</summary>
internal sealed class MapLegendController : Element
{
    private readonly List<(Button Button, Element Panel)> _panels = [];
    private readonly Panel _legendHolderPanel = new(PanelLook.Solid) { Tint = Palette.GlassDeep, Solid = true };
    private int _currentlySelectedButton = -1;

    public MapLegendController(IEnumerable<LegendTab> tabs, Strings strings)
    {
        var buttons = new Row(Space.Xs);
        foreach (var tab in tabs)
        {
            int index = _panels.Count;
            var button = new Button("", ButtonKind.Secondary, tab.Symbol)
                .Named($"Legend{tab.Place}")
                .Hint(strings.Get(tab.TextKey))
                .OnClick(() => OnButtonPressed(index));
            var page = new Column(Space.S) { new Label(strings.Get(tab.TextKey), TypeScale.Title).Gap(bottom: Space.Xs), tab.Build() };
            page.Visible = false;
            buttons.Add(button);
            _legendHolderPanel.Add(page.Pad(Space.L));
            _panels.Add((button, page));
        }

        Add(new Column(Space.S) { buttons, _legendHolderPanel }.Packs(Align.Start));
        OnButtonPressed(_panels.Count - 1);
    }

    public bool HasPages => _panels.Count > 1;

    public void TurnPage()
    {
        if (HasPages)
            OnButtonPressed((_currentlySelectedButton + 1) % _panels.Count);
    }

    /// <summary>Shows a page; pressed again, its button folds the legend.</summary>
    public void OnButtonPressed(int i)
    {
        _currentlySelectedButton = _currentlySelectedButton == i ? -1 : i;
        for (int at = 0; at < _panels.Count; at++)
        {
            bool isShown = at == _currentlySelectedButton;
            _panels[at].Panel.Visible = isShown;
            _panels[at].Button.Kind = isShown ? ButtonKind.Primary : ButtonKind.Secondary;
        }

        _legendHolderPanel.Visible = _currentlySelectedButton >= 0;
    }
}
