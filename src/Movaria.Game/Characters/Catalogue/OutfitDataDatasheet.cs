/*
 * Loads the characters and holds them as a list, for access by index, and as a dictionary, for
 * access by name. Read indexes the wardrobe by garment id once, then has ReadOne check and name
 * each character and let its outfits work out their colour channels. The constructor runs through
 * that lazy sequence, so one damaged character makes the whole Read throw.
 */
using Movaria.People.Outfit;

namespace Movaria.Game.Characters.Catalogue;

/// <summary>All characters, each a file of <c>content/people/characters</c>. A damaged one is named at the start, not when somebody meets it.</summary>
public sealed class OutfitDataDatasheet
{
    private const string Folder = "people/characters";

    public OutfitDataDatasheet(IEnumerable<OutfitData> characters)
    {
        OutfitDataList = [.. characters];
        // If a name came twice, the list would keep both and the dictionary the later one.
        foreach (var character in OutfitDataList)
            OutfitDataDictionary[character.CharacterName] = character;
    }

    public static OutfitDataDatasheet Read(Assets assets)
    {
        var wardrobe = WardrobeFile.Read(assets).ToDictionary(garment => garment.Id);
        return new(assets.AddressesIn(Folder).Select(address => ReadOne(assets, address, wardrobe)));
    }

    /// <summary>In the order in which the dressing room offers them; a place here is a character's index.</summary>
    public List<OutfitData> OutfitDataList { get; }

    public Dictionary<string, OutfitData> OutfitDataDictionary { get; } = [];

    private static OutfitData ReadOne(Assets assets, string address, IReadOnlyDictionary<string, GarmentDesign> wardrobe)
    {
        var character = assets.Read<OutfitData>(address);
        if (character is not { Figure: not null, Categories: not null, Outfits: not null })
            throw Damaged("needs a figure, categories and outfits");
        character.CharacterName = address[(address.LastIndexOf('/') + 1)..];
        foreach (var outfit in character.Outfits)
        {
            // CategoryOf hides a possible null from the compiler, so later callers rely on this
            // check.
            if (character.CategoryOf(outfit) is null)
                throw Damaged($"\"{outfit.Name}\" is in the category {outfit.Category}, which isn't listed");
            outfit.FindChannels(wardrobe);
        }

        // A category without a default passes. An unknown name finds null, which equals no
        // category, so it fails like an outfit from another tab.
        foreach (var category in character.Categories)
            if (category.DefaultOutfit is { } name && character.Find(name)?.Category != category.Category)
                throw Damaged($"\"{name}\" isn't an outfit of the category {category.Category}");
        return character;

        InvalidDataException Damaged(string fault) => new($"{address}.json: {fault}.");
    }
}
