using System.Text.Json.Serialization;

namespace Movaria.Game.Economy;

public enum CurrencyType
{
    /// <summary>Money.</summary>
    Soft = 0,

    /// <summary>Coins.</summary>
    Hard = 1,

    /// <summary>Only ever given; no balance pays for it.</summary>
    DailyRewardCar = 3,
}

[JsonConverter(typeof(JsonStringEnumConverter))]
public enum ItemTag
{
    Car,
    Cosmetic,
    Upgrade,
}

[JsonConverter(typeof(JsonStringEnumConverter))]
public enum ItemCategory
{
    Unknown,
    Car,
    Character,
}

[JsonConverter(typeof(JsonStringEnumConverter))]
public enum ItemSubcategory
{
    Unknown,
    ExteriorCustomization,
    InteriorCustomization,
    PerformanceUpgrade,
    Animations,
    BodyKit,
    Decal,
}

/// <summary>What one item costs. All who ask share the object, so they see an override as well.</summary>
public sealed class ItemPriceData(string id, float price, CurrencyType currencyType = CurrencyType.Soft)
{
    public string Id { get; } = id;
    public float Price { get; internal set; } = price;
    public CurrencyType CurrencyType { get; internal set; } = currencyType;
    public ItemTag ItemTag { get; init; }
    public ItemCategory ItemCategory { get; init; }
    public ItemSubcategory ItemSubCategory { get; init; }

    /// <summary>For a search field: whether every word occurs in the id.</summary>
    public bool IsMatch(string searchString) =>
        searchString.Split(' ', StringSplitOptions.RemoveEmptyEntries).All(word => Id.Contains(word, StringComparison.InvariantCultureIgnoreCase));
}
