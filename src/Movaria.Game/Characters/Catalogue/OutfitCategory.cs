/*
 * Sorts outfits into categories, written to JSON by name, so renaming one breaks existing data.
 */
using System.Text.Json.Serialization;

namespace Movaria.Game.Characters.Catalogue;

[JsonConverter(typeof(JsonStringEnumConverter<OutfitCategory>))]
public enum OutfitCategory
{
    Shoes,
    Hair,
    Bottom,
    Top,
    Glove,
    Skin,
}
