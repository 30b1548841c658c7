using System.Text.Json;
using System.Text.Json.Serialization;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using MaterialData = Movaria.Game.Characters.CustomizeData.MaterialData;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>Who a player is, and what he wears. Whoever reads it bears what another player may have written into it.</summary>
/// <param name="MaterialKeys">The names of the outfits that are worn, in the order of their colours.</param>
internal sealed record CharacterAppearance(
    [property: JsonPropertyName("characterName")] string CharacterName,
    [property: JsonPropertyName("materialKeys")] string[] MaterialKeys,
    [property: JsonPropertyName("materialValues")] MaterialData[] MaterialValues
)
{
    /// <summary>A full wardrobe takes 3 kB.</summary>
    public const int LongestMessage = 16 * 1024;

    public static CharacterAppearance Of(string character, Dictionary<string, MaterialData> look) => new(character, [.. look.Keys], [.. look.Values]);

    public byte[] Write() => Json.Write(this);

    /// <returns>Null for what is none.</returns>
    public static CharacterAppearance? Read(byte[] message)
    {
        try
        {
            var read = Json.Read<CharacterAppearance>(message);
            return
                read is { CharacterName: not null, MaterialKeys: { } keys, MaterialValues: { } values }
                && keys.Length <= values.Length
                && !keys.Contains(null!)
                && values.All(IsSound)
                ? read
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Only what this game knows; where something is missing, that character's first clothes.</summary>
    public Dictionary<string, MaterialData> ToLook(CharacterCustomizeManager customization)
    {
        var sent = MaterialKeys.Zip(MaterialValues).DistinctBy(piece => piece.First).ToDictionary(piece => piece.First, piece => piece.Second);
        var look = new Dictionary<string, MaterialData>();
        foreach (var category in customization.GetOutfitCategories(CharacterName))
        {
            if (
                customization.GetOutfit(CharacterName).Find(outfit => outfit.Category == category.Category && sent.ContainsKey(outfit.Name)) is
                { } worn
            )
                look[worn.Name] = sent[worn.Name];
            else if (category.DefaultOutfit is { } first)
                look[first] = CharacterCustomizeManager.DefaultColors(category);
        }

        return look;
    }

    private static bool IsSound(MaterialData? colours) =>
        colours is not null
        && float.IsFinite(colours.Smoothness)
        && IsSound(colours._R_Color)
        && IsSound(colours._G_Color)
        && IsSound(colours._B_Color);

    private static bool IsSound(StoredColor colour) => float.IsFinite(colour.R + colour.G + colour.B + colour.A);
}
