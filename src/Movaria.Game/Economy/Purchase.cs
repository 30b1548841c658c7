namespace Movaria.Game.Economy;

/// <param name="Sink">What the money went to, as the event log calls it; null for a part of a car.</param>
public sealed record Purchase(string Item, CurrencyType Currency, int Amount, string? Sink, string Category, string Subcategory);
