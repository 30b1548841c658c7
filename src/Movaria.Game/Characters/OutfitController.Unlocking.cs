/*
 * Remembers which outfits were shown or bought, apart from the saved look, so a new controller
 * starts with none. An outfit counts as visible or unlocked if its catalogue flag never hid it or
 * it is in the matching set.
 */
using Movaria.Game.Characters.Catalogue;

namespace Movaria.Game.Characters;

// Outfits that must be found or unlocked before they are offered.
public sealed partial class OutfitController
{
    private readonly HashSet<OutfitDatasheet> _becameVisibleOutfits = [],
        _becameUnlockedOutfits = [];

    public void ShowOutfit(OutfitDatasheet targetOutfit) => _becameVisibleOutfits.Add(targetOutfit);

    public void BuyOutfit(OutfitDatasheet targetOutfit) => _becameUnlockedOutfits.Add(targetOutfit);

    public bool IsVisible(OutfitDatasheet outfit) => !outfit.IsInvisible || _becameVisibleOutfits.Contains(outfit);

    public bool IsUnlocked(OutfitDatasheet outfit) => !outfit.IsLocked || _becameUnlockedOutfits.Contains(outfit);
}
