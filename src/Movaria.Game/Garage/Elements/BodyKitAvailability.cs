using Movaria.Game.Cars;

namespace Movaria.Game.Garage.Elements;

/// <summary>The stock body and the kits of a car, side by side. It is one stop for the focus, where each press puts on the next.</summary>
internal sealed class BodyKitAvailability : ClickControl
{
    private readonly Strings _strings;
    private readonly Action<string> _switchTo;
    private readonly Row _toggles = new(Space.S);
    private IReadOnlyList<CarVariation> _variations = [];

    public BodyKitAvailability(Strings strings, Action<string> switchTo)
    {
        (_strings, _switchTo, Name, Solid) = (strings, switchTo, "BodyKits", false);
        Add(_toggles);
        Clicked += () => _switchTo(_variations[(SelectedCarVariation + 1) % _variations.Count].CarName);
    }

    /// <summary>0 for the first that is shown.</summary>
    public int SelectedCarVariation { get; private set; }

    public void Show(IReadOnlyList<CarVariation> variations, string chosenId)
    {
        (_variations, Visible) = (variations, variations.Count > 0);
        _toggles.Clear();
        foreach (var (index, variation) in variations.Index())
        {
            bool isChosen = variation.CarName == chosenId;
            if (isChosen)
                SelectedCarVariation = index;
            var toggle = new BodykitToggle(
                variation.Kit?.Name ?? _strings.Get("STOCK"),
                isChosen,
                variation.Kit is not null && !CarPurchase.IsOwned(variation.CarName)
            );
            _toggles.Add(toggle.Named($"BodyKit{index}").OnClick(() => _switchTo(variation.CarName)));
        }
    }

    protected override void PaintOver(Painter painter) => PaintRing(painter, Corner.Small, Corner.Lean);

    private sealed class BodykitToggle : ClickControl
    {
        private readonly bool _isChosen;

        public BodykitToggle(string name, bool isChosen, bool isForSale)
        {
            (_isChosen, Height, Padding) = (isChosen, 32, new Edges(14, 0));
            var ink = isChosen ? Palette.Ink : Palette.Paper;
            Add(new Row(6) { isForSale ? Symbol.CartOutline.Icon(14, ink) : null, new Label(name, TypeScale.Label, ink) }.Packs(Align.Center));
        }

        public override bool Focusable => false;

        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, _isChosen ? Palette.Paper : Palette.GlassDeep, Corner.Small, Corner.Lean);
            painter.Outline(LocalBounds, Palette.Paper.WithAlpha((byte)(60 + 120 * Hover.Value)), 1, Corner.Small, Corner.Lean);
        }
    }
}
