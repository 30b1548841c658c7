using Movaria.Game.Economy;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>Below the car, while something is selected: its size and turn, what can be done with it, and what a new layer costs.</summary>
internal sealed class PlacementBar : Panel
{
    private readonly LiveryCreator _creator;
    private readonly Slider _rotate = new Slider(-180, 180, 0, 1) { MinWidth = 80 }
        .Named("LayerRotation")
        .High(24);
    private readonly Label _angle = new("", TypeScale.Label);
    private readonly LayerPreview _preview = new() { Name = "LayerPreview" };
    private readonly Button _confirm = new("", ButtonKind.Primary, Symbol.Check) { Name = "LayerConfirm" };

    public PlacementBar(LiveryCreator creator)
    {
        _creator = creator;
        Solid = true;
        _rotate.Changed += degrees => creator.SetBrushRotation(degrees);
        var sliders = new Row(Space.M)
        {
            Captioned("LIVERY_SIZE", Scale("LayerSize", creator.Resize)),
            Captioned("LIVERY_WIDTH", Scale("LayerWidth", change => creator.Stretch(new(change, 0)))),
            Captioned("LIVERY_HEIGHT", Scale("LayerHeight", change => creator.Stretch(new(0, change)))),
            Captioned("LIVERY_ROTATION", _rotate, _angle),
            _preview.Size(56, 44),
        };
        var buttons = new Row(Space.S)
        {
            Tool("LayerToTop", Symbol.ArrowCollapseUp, "LIVERY_TO_TOP", () => creator.Layers.MoveLayersToTop(creator.Selected)),
            Tool("LayerUp", Symbol.ArrowUp, "LIVERY_MOVE_UP", () => creator.MoveInList(1)),
            Tool("LayerDown", Symbol.ArrowDown, "LIVERY_MOVE_DOWN", () => creator.MoveInList(-1)),
            Tool("LayerToBottom", Symbol.ArrowCollapseDown, "LIVERY_TO_BOTTOM", () => creator.Layers.MoveLayersToBottom(creator.Selected)),
            Tool("LayerDuplicate", Symbol.ContentCopy, "LIVERY_DUPLICATE", creator.DuplicateWithCharge),
            Tool("LayerFlipHorizontal", Symbol.FlipHorizontal, "LIVERY_FLIP_HORIZONTAL", creator.FlipHorizontal),
            Tool("LayerFlipVertical", Symbol.FlipVertical, "LIVERY_FLIP_VERTICAL", creator.FlipVertical),
            Tool("LayerDelete", Symbol.Delete, "LIVERY_DELETE", creator.DeleteSelectedLayer),
            Tool("LayerCancel", Symbol.Close, "LIVERY_CANCEL", creator.CancelPlacement),
            _confirm.OnClick(() => creator.ConfirmWithEconomy()).High(40).Grows(),
        };
        Add(new Column(Space.S) { sliders, buttons }.Pad(Space.M, 10, Space.M, Space.M));
    }

    /// <summary>Shows what is selected now.</summary>
    public void Show()
    {
        var price = GameEconomyManager.Instance.GetPriceData(LiveryPricing.GetLayerPriceId(_creator.Layers.Open?.Unpaid));
        _confirm.Text = price.Price > 0 ? LiveryPricing.FormatTextLayerPriceLabel(price.Price) : Localized.Text("LIVERY_DONE");
        _confirm.Symbol = price.Price > 0 ? CurrencyLook.Of(price.CurrencyType).Symbol : Symbol.Check;
        ShowLayer();
        Follow();
    }

    /// <summary>Its colour or its text may have changed.</summary>
    public void ShowLayer() => _preview.Show(_creator.Layers.MultiSelectMode ? null : _creator.Layers.SelectedLayer);

    /// <summary>The gizmo turns, too.</summary>
    public void Follow()
    {
        float degrees = MathF.Round(MathF.IEEERemainder(_creator.Brush.BrushRotation, 360));
        if (_rotate.Value != degrees)
            _rotate.Set(degrees, notify: false);
        string angle = $"{degrees:0}°";
        if (_angle.Text != angle)
            _angle.Text = angle;
    }

    private static ScaleSlider Scale(string name, Action<float> change)
    {
        var slider = new ScaleSlider(name);
        slider.Changed += change;
        return slider;
    }

    private static Column Captioned(string key, Element control, Label? figure = null) =>
        new Column(6)
        {
            new Row(Space.Xs) { new Label(Localized.Text(key), TypeScale.Label, Palette.Mist).Shrinking().Grows(), figure },
            control,
        }.Grows();

    private static ToolButton Tool(string name, Symbol symbol, string key, Action action) =>
        new ToolButton(name, symbol, Localized.Text(key)).OnClick(action);
}
