using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage.Dressing;

/// <summary>The tab of one category of outfits, or of the emotes.</summary>
/// <param name="category">None for the emotes.</param>
/// <param name="hasHelmet">A racing driver's head shows a helmet instead of hair.</param>
public sealed class OutfitCategoryView(OutfitCategory? category, bool hasHelmet = false)
    : CategoryButton(NameOf(category), SymbolOf(category, hasHelmet), Localized.Text($"DRIVER_{NameOf(category).ToUpperInvariant()}"))
{
    public OutfitCategory? Category => category;

    private static string NameOf(OutfitCategory? category) => category?.ToString() ?? "Emotes";

    private static Symbol SymbolOf(OutfitCategory? category, bool hasHelmet) =>
        category switch
        {
            OutfitCategory.Hair => hasHelmet ? Symbol.RacingHelmet : Symbol.HairDryer,
            OutfitCategory.Top => Symbol.TshirtCrew,
            OutfitCategory.Bottom => Symbol.ClothesHanger,
            OutfitCategory.Shoes => Symbol.ShoeSneaker,
            OutfitCategory.Glove => Symbol.HandBackRight,
            OutfitCategory.Skin => Symbol.FaceMan,
            _ => Symbol.HumanHandsup,
        };
}
