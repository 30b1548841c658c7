using Movaria.Game.Economy;
using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>The price of something, in another colour while the player can't afford it. It follows his wallet, which may fill while he looks.</summary>
public sealed class PriceTag : Element, ITicker
{
    private readonly GameEconomyManager _economy = GameEconomyManager.Instance;
    private readonly string _itemId;
    private readonly SKColor _affordable,
        _tooDear;
    private readonly Label _figure;

    public PriceTag(string itemId, string text, float signSize, SKColor affordable, SKColor tooDear)
    {
        (_itemId, _affordable, _tooDear) = (itemId, affordable, tooDear);
        _figure = new Label(text, TypeScale.Label);
        var currency = _economy.GetPriceData(itemId).CurrencyType;
        Add(new Row(Space.Xs) { CurrencyLook.Of(currency).Icon(signSize), _figure }.Packs(Align.Center));
        Tick(0);
    }

    public bool Tick(float seconds)
    {
        _figure.Color = _economy.CanAffordITem(_itemId) ? _affordable : _tooDear;
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);
}
