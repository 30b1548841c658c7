using System.Text.Json.Serialization;
using Movaria.People.Outfit;

namespace Movaria.Game.Characters.Catalogue;

/// <summary>Something that one character can wear. Its name is its key in the saved look, the inventory and the prices: never rename one.</summary>
/// <param name="Category">The tab it is under.</param>
public sealed record OutfitDatasheet(string Name, OutfitCategory Category)
{
    /// <summary>Garments of the wardrobe, from the inside out; none for bare hands.</summary>
    public string[] Wears { get; init; } = [];

    /// <summary>The colour of a skin.</summary>
    public string? Tone { get; init; }

    /// <summary>Higher ones come first.</summary>
    public int SortingOrder { get; init; }

    /// <summary>Hidden until it is discovered.</summary>
    public bool IsInvisible { get; init; }

    /// <summary>Can be tried on, but neither bought nor selected before it is unlocked.</summary>
    public bool IsLocked { get; init; }

    /// <summary>Objects on the character that are seen only while this is worn, such as glasses.</summary>
    public string[] RendererObjectNames { get; init; } = [];

    public bool CanBeColored { get; init; } = true;

    /// <summary>The material slots that take each of its three colours. Of two layers the outer one takes the first.</summary>
    [JsonIgnore]
    public string[][] Channels { get; private set; } = [];

    /// <summary>Characters share the names of what looks alike on them.</summary>
    public string TextKey => $"OUTFIT_{Name[(Name.LastIndexOf('_') + 1)..].ToUpperInvariant()}";

    internal void FindChannels(IReadOnlyDictionary<string, GarmentDesign> wardrobe)
    {
        var layers = Wears
            .Select(id =>
                wardrobe.GetValueOrDefault(id) ?? throw new InvalidDataException($"\"{Name}\" wears \"{id}\", which isn't in the wardrobe.")
            )
            .Where(garment => garment.Category is not (People.Outfit.Category.Beard or People.Outfit.Category.Hat))
            .Select(garment => garment.Slot)
            .ToArray();
        Channels = layers switch
        {
            [] => [],
            ["Shoe"] =>
            [
                ["Shoe"],
                ["ShoeTrim"],
                ["ShoeSole"],
            ],
            [var only] =>
            [
                [only],
                [$"{only}Trim"],
            ],
            [var inner, var outer, ..] =>
            [
                [outer, $"{outer}Trim"],
                [inner, $"{inner}Trim"],
            ],
        };
    }
}

/// <summary>One tab of the dressing room, for one character.</summary>
public sealed record OutfitCategoryDatasheet(OutfitCategory Category)
{
    /// <summary>Worn by who has chosen nothing yet; none where nothing need be worn.</summary>
    public string? DefaultOutfit { get; init; }

    /// <summary>Higher ones come first.</summary>
    public int SortingOrder { get; init; }
    public bool IsInvisible { get; init; }

    /// <summary>Of the default outfit: up to three, such as "#2B4159". What isn't there can't be changed on any outfit of the category.</summary>
    public string[] Colours { get; init; } = [];
}
