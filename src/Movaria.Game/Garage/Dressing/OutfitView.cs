/*
 * Shows one outfit as a tile whose state is read anew from the controller, the inventory and the
 * icons at each Refresh. Locked is tested before owned and owned before the price, so a locked
 * outfit appears as locked even if the player has it.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage.Dressing;

/// <summary>One outfit. A press tries it on.</summary>
public sealed class OutfitView : SelectableTile
{
    private readonly OutfitIcons _icons;
    private readonly OutfitController _controller;

    public OutfitView(OutfitDatasheet outfit, OutfitController controller, OutfitIcons icons)
        : base(Localized.Text(outfit.TextKey))
    {
        (Outfit, Name, _controller, _icons) = (outfit, outfit.Name, controller, icons);
        // An outfit that wears nothing and has no tone gets a symbol, and Refresh then leaves its
        // picture empty.
        Sign = outfit.Wears.Length == 0 && outfit.Tone is null ? Symbol.HandBackRight : null;
    }

    public OutfitDatasheet Outfit { get; }

    public override void Refresh()
    {
        Picture.Image = Sign is null ? _icons.Find(Outfit.Name) : null;
        IsSelected = _controller.ContainsOutfit(Outfit.Name);
        if (!_controller.IsUnlocked(Outfit))
            ShowLocked();
        else if (InventoryManager.Instance.HasCharacterPart(Outfit.Name))
            ShowOwned(_controller.IsItemEquippedOrEquipping(Outfit), "OUTFIT_IS_WORN");
        else
            ShowPrice(Outfit.Name);
    }
}
