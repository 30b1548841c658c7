namespace Movaria.Game.Livery.Layers;

/// <param name="Name">The key of the text that names it.</param>
/// <param name="Icon">Stands for the category in its tab.</param>
public sealed record DecalCategory(string Name, Decal Icon, IReadOnlyList<Decal> Decals);

/// <summary>
/// All decals on offer. Each file in <c>content/livery/decals</c> is a category, in the order of their names. Any thread may
/// ask; the first one reads them.
/// </summary>
public sealed class DecalCatalogue
{
    private readonly Lazy<IReadOnlyList<DecalCategory>> _categories;
    private readonly Lazy<Dictionary<string, Decal>> _byName;

    public DecalCatalogue(Assets assets)
    {
        _categories = new(() => [.. assets.AddressesIn("livery/decals").Select(address => Read(assets, address)).OfType<DecalCategory>()]);
        _byName = new(() => Categories.SelectMany(category => category.Decals).DistinctBy(decal => decal.Name).ToDictionary(decal => decal.Name));
    }

    public IReadOnlyList<DecalCategory> Categories => _categories.Value;

    /// <summary>Each decal once, in the order of the categories.</summary>
    public IReadOnlyCollection<Decal> All => _byName.Value.Values;

    public Decal? Find(string? name) => name is null ? null : _byName.Value.GetValueOrDefault(name);

    private static DecalCategory? Read(Assets assets, string address)
    {
        try
        {
            var file = assets.Read<CategoryFile>(address);
            List<Decal> decals = [.. file.Decals.Select(entry => Decal.FromSvg(entry.Key, entry.Value))];
            return new(file.Name, decals.Find(decal => decal.Name == file.Icon) ?? decals[0], decals);
        }
        catch (Exception exception)
        {
            assets.LeaveOut(address, exception);
            return null;
        }
    }

    /// <param name="Decals">The path of each as SVG has it, by its name.</param>
    private sealed record CategoryFile(string Name, string? Icon, Dictionary<string, string> Decals);
}
