/*
 * Declares the topics for dressing a character, for the animations that go with it in the garage,
 * and for one button of the interface. It holds no logic: code that listens hands one of these
 * fields to Listen together with its handler. The type argument is what a message carries, and a
 * topic without one suits a handler without parameters. The classes are partial, so a new topic
 * must not repeat a member that another part of its group declares.
 */
using Movaria.Game.Characters.Catalogue;
using SkiaSharp;

namespace Movaria.Game;

// Dressing the driver.
public static partial class Topics
{
    public static partial class Customization
    {
        public static readonly Topic<string> CHARACTER_MATERIAL_ID = new("customizationCharacterMaterialId");
        public static readonly Topic<OutfitCategory> CHARACTER_OUTFIT_CATEGORY = new("customizationCharacterOutfitCategory");
        public static readonly Topic<OutfitCategory> CHARACTER_COLORED = new("customizationCharacterColored");
        public static readonly Topic CHARACTER_ELEMENT_CHANGED = new("customizationCharacterElementChanged");
        public static readonly Topic<OutfitCategory> DEFAULT_ELEMENT_SELECTED = new("customizationDefaultElementSelected");
        /// <summary>
        /// Three whole colours in one message, not the red, green and blue of a single one; the
        /// tuple's names tell them apart.
        /// </summary>
        public static readonly Topic<(SKColor R, SKColor G, SKColor B)> SEND_ALL_COLORS = new("customizationSendAllColors");
        /// <summary>
        /// One flag for each of the three colours, under the same names as in SEND_ALL_COLORS, so
        /// the two tuples should keep the same order.
        /// </summary>
        public static readonly Topic<(bool R, bool G, bool B)> SET_ALL_COLOR_BUTTON_STATES = new("customizationSetAllColorButtonStates");
        public static readonly Topic<string> SPAWN_CHARACTER = new("customizationspawnCharacter");
        public static readonly Topic<string> SPAWN_SPECIAL_CHARACTER = new("customizationspawnSpecialCharacter");
        /// <summary>
        /// Carries a number, whereas the two topics for spawning carry text, so one handler can't
        /// serve all three.
        /// </summary>
        public static readonly Topic<int> RESTORE_CHARACTER = new("customizationrestoreCharacter");
        public static readonly Topic NEW_CHARACTER_BOUGHT = new("customizationnewCharacterBought");
    }

    public static partial class CharacterGarageAnimation
    {
        /// <summary>
        /// Carries the outfit itself, not just its category as the dressing topics do.
        /// </summary>
        public static readonly Topic<OutfitDatasheet> ITEM_SELECTED_OR_BOUGHT = new("animationItemSElectedOrBought");
        public static readonly Topic<string> PURCHASABLE_ANIMATION_SELECTED = new("animationPurchasableAnimationSelected");
        public static readonly Topic CHARACTER_CUSTOMIZE_MENU_OPENED = new("animationCharacterCustomizeMenuOpened");
        public static readonly Topic CHARACTER_CUSTOMIZE_MENU_CLOSED = new("animationCharacterCustomizeMenuClosed");
        public static readonly Topic NEW_CHARACTER_LOADED = new("animationNewCharacterLoaded");
    }

    public static partial class UI
    {
        public static readonly Topic<OutfitCategory> CHARACTER_CUSTOMIZATION_BOUGHT_PRESSED = new("uiCharacterCustomizationBought");
    }
}
