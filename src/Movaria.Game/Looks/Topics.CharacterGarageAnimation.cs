/*
 * Declares cues that carry no payload: each only signals that something was bought or selected, so
 * a listener must learn elsewhere which part or car it was.
 */
namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Cues for the figure who stands in the garage.</summary>
    public static partial class CharacterGarageAnimation
    {
        public static readonly Topic NEW_CAR_CUSTOMIZATION_PART_BOUGHT = new("animationNewCarCustomizationPartBought");
        public static readonly Topic NEW_CAR_CUSTOMIZATION_PART_SELECTED = new("animationNewCarCustomizationPartSelected");
        public static readonly Topic NEW_NON_IAP_CAR_BOUGHT = new("animationNewNonIAPCarBought");
    }
}
