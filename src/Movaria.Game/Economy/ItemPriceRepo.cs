namespace Movaria.Game.Economy;

/// <summary>The prices of all that is on sale, by item id.</summary>
public sealed class ItemPriceRepo
{
    /// <summary>The money that one coin is worth.</summary>
    public const float CurrencyConverter = 800;

    private readonly Dictionary<string, ItemPriceData> _items = [];
    private readonly ItemPriceData _missing = new("Missing", 0);
    private readonly Log _log;

    /// <summary>Of an id that comes twice the later entry counts.</summary>
    public ItemPriceRepo(IEnumerable<ItemPriceData> items, Log log)
    {
        _log = log;
        foreach (var item in items)
            _items[item.Id] = item;
    }

    public IReadOnlyCollection<ItemPriceData> Items => _items.Values;

    /// <summary>An unknown id gets the entry "Missing" with a price of 0: ask <see cref="HasItemPrice"/> before you offer it.</summary>
    public ItemPriceData GetItemPrice(string? id) => _items.GetValueOrDefault(id ?? "", _missing);

    public bool HasItemPrice(string? id) => _items.ContainsKey(id ?? "");

    /// <summary>Overrides the price of a known item for this run.</summary>
    public void UpdateItemPriceData(string? id, CurrencyType newCurrency, int newPrice)
    {
        if (!_items.TryGetValue(id ?? "", out var item))
            return;

        if (IsValidPrice(newCurrency, newPrice))
            (item.CurrencyType, item.Price) = (newCurrency, newPrice);
        else
            _log.Warning($"The price {newPrice} in currency {newCurrency} for \"{id}\" is ignored.");
    }

    /// <summary>Prices all tiers of all parts by what the car, or the engine, costs. The last tier is paid in coins.</summary>
    /// <param name="isSeparate">For engines that any car may have: their parts are named by the engine alone, and dearer.</param>
    public void SetPrices(IEnumerable<string> objIds, bool isSeparate, bool isElectric, PartWeights weights)
    {
        foreach (string id in objIds)
        {
            if (!_items.TryGetValue(id, out var whole) || whole.Price <= 0)
            {
                _log.Error($"Failed to get price for car with id {id}");
                continue;
            }

            int price = GetCarPrice(whole);
            price = isSeparate ? (int)(price * 1.5f) : price;
            foreach (var (part, partShare) in WeightedPart.SharesOf(isElectric ? weights.WeightedElectricParts : weights.WeightedParts))
            {
                int amount = (int)(price * partShare);
                foreach (var ((tier, tierShare), index) in WeightedPart.SharesOf(weights.WeightedTiers).Select((share, index) => (share, index)))
                {
                    var (money, target) = ((int)(amount * tierShare), isSeparate ? $"{id}_{part}_{tier}" : $"{id}_Default_{part}_{tier}");
                    bool isLast = index == weights.WeightedTiers.Length - 1;
                    _items[target] = new ItemPriceData(
                        target,
                        isLast ? Math.Max(1, (int)(money / CurrencyConverter)) : Math.Max(1, money),
                        isLast ? CurrencyType.Hard : CurrencyType.Soft
                    )
                    {
                        ItemTag = ItemTag.Upgrade,
                        ItemCategory = ItemCategory.Car,
                        ItemSubCategory = ItemSubcategory.PerformanceUpgrade,
                    };
                }
            }

            _log.Info($"Prices Set For {id}");
        }
    }

    public static string GetItemCategory(ItemPriceData item) => item.ItemCategory.ToString();

    public static string GetItemSubCategory(ItemPriceData item) => item.ItemSubCategory.ToString();

    /// <summary>In money, also for a car that is paid in coins.</summary>
    public static int GetCarPrice(ItemPriceData car) => (int)(car.CurrencyType == CurrencyType.Hard ? car.Price * CurrencyConverter : car.Price);

    internal static bool IsValidPrice(CurrencyType currency, int price) => price >= 0 && Enum.IsDefined(currency);
}
