using Movaria.People;

namespace Movaria.Game.Characters.Catalogue;

/// <summary>One of the characters that can drive, with all that he or she can wear.</summary>
/// <param name="Figure">The person under the clothes.</param>
public sealed record OutfitData(CharacterRecord Figure, List<OutfitCategoryDatasheet> Categories, List<OutfitDatasheet> Outfits)
{
    /// <summary>That of its file.</summary>
    public string CharacterName { get; internal set; } = "";

    /// <summary>How he or she waits beside the car; the player's own characters sit down.</summary>
    public string? Stance { get; init; }

    /// <summary>The special cars that this character comes with.</summary>
    public SpecialCharacterByCar[] Cars { get; init; } = [];

    public OutfitDatasheet? Find(string? name) => Outfits.Find(outfit => outfit.Name == name);

    /// <summary>The person with nothing else on, for a picture of the outfit.</summary>
    public CharacterRecord Wearing(OutfitDatasheet outfit) =>
        Figure with
        {
            Skin = outfit.Tone ?? Figure.Skin,
            Outfit = [.. outfit.Wears.Select(id => new Worn(id))],
        };

    public OutfitCategoryDatasheet CategoryOf(OutfitDatasheet outfit) => Categories.Find(category => category.Category == outfit.Category)!;
}

/// <param name="Car">The car's id.</param>
public sealed record SpecialCharacterByCar(string Car)
{
    public bool CanBeDressed { get; init; } = true;
}
