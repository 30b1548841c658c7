namespace Movaria.Game.Menus;

/// <summary>The pages of the shop, in their order.</summary>
public enum ShopTab
{
    Offers,
    Money,
    Coins,
    Packs,
    Free,
}
