using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage.Dressing;

/// <summary>The tab of one category of outfits, or of the emotes.</summary>
/// <param name="category">None for the emotes.</param>
public sealed class OutfitCategoryView(OutfitCategory? category)
    : CategoryButton(NameOf(category), SymbolOf(category), Localized.Text($"DRIVER_{NameOf(category).ToUpperInvariant()}"))
{
    public OutfitCategory? Category => category;

    private static string NameOf(OutfitCategory? category) => category?.ToString() ?? "Emotes";

    private static Symbol SymbolOf(OutfitCategory? category) =>
        category switch
        {
            OutfitCategory.Hair => Symbol.HairDryer,
            OutfitCategory.Top => Symbol.TshirtCrew,
            OutfitCategory.Bottom => Symbol.ClothesHanger,
            OutfitCategory.Shoes => Symbol.ShoeSneaker,
            OutfitCategory.Glove => Symbol.HandBackRight,
            OutfitCategory.Skin => Symbol.FaceMan,
            _ => Symbol.HumanHandsup,
        };
}
