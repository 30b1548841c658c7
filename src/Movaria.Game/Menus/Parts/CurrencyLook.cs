using Movaria.Game.Economy;
using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>The sign and colour by which the player knows each of the things that are counted.</summary>
public sealed record CurrencyLook(Symbol Symbol, SKColor Color)
{
    public static readonly CurrencyLook Money = new(Symbol.Cash, Palette.Go);
    public static readonly CurrencyLook Coins = new(Symbol.CircleMultiple, Palette.Amber);
    public static readonly CurrencyLook Stars = new(Symbol.Star, Palette.Amber);

    public static CurrencyLook Of(CurrencyType currency) => currency == CurrencyType.Hard ? Coins : Money;

    public Icon Icon(float size) => Symbol.Icon(size, Color);
}
