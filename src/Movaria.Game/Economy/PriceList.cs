/*
 * Turns the price files into ItemPriceData entries, which the constructor of ItemPriceRepo can
 * take. ReadAll lists the folder, loads each file and lets Entries check its lines and stamp the
 * file's tag and categories on them. Loading and checking are deferred, so a bad line throws only
 * when the enumeration reaches it.
 */
namespace Movaria.Game.Economy;

/// <summary>One file of <c>content/economy/prices</c>: the prices of one subject. A new file is found by being there.</summary>
public sealed record PriceList(IReadOnlyList<PriceList.Line> Items, ItemTag ItemTag, ItemCategory ItemCategory, ItemSubcategory ItemSubCategory)
{
    private const string Folder = "economy/prices";

    public static IEnumerable<ItemPriceData> ReadAll(Assets assets) =>
        assets.AddressesIn(Folder).SelectMany(address => assets.Get<PriceList>(address).Entries(address));

    private IEnumerable<ItemPriceData> Entries(string address) =>
        Items.Select(line =>
            line is { Id.Length: > 0, Price: { } price } && ItemPriceRepo.IsValidPrice(line.CurrencyType, price)
                ? new ItemPriceData(line.Id, price, line.CurrencyType)
                {
                    ItemTag = ItemTag,
                    ItemCategory = ItemCategory,
                    ItemSubCategory = ItemSubCategory,
                }
                : throw new InvalidDataException($"{address}.json, \"{line.Id}\": needs an id, a price of 0 or more and a known currency.")
        );

    /// <summary>
    /// Price is nullable so that a line without one fails the check in Entries instead of counting
    /// as 0, which is valid.
    /// </summary>
    public sealed record Line(string Id, int? Price, CurrencyType CurrencyType);
}
