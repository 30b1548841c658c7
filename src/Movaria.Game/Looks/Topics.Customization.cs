/*
 * Names the messages by which the customize screen and a car's anchors, paint and plates reach one
 * another without direct references. The type argument of a topic is its payload, several values
 * travel as a named tuple, and a plain Topic is only a signal. For paint, the SET_ topics carry
 * stored values out to the picker and sliders, while PICKER_COLOR_CHANGED and
 * MATERIAL_PROPERTY_CHANGED bring the player's input back.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Looks.Paint;
using SkiaSharp;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Changing the looks of a car.</summary>
    public static partial class Customization
    {
        /// <summary>
        /// The paint controller accepts picker and slider input only while the last anchor sent
        /// here is a paint anchor.
        /// </summary>
        public static readonly Topic<string> ANCHOR_CHANGED = new("customizationAnchorChanged");
        public static readonly Topic<string> ANCHOR_PRESSED = new("customizationAnchorPressed");
        public static readonly Topic<string> CAR_PART_VARIANCE_PRESSED = new("customizationCarPartVariancePressed");
        /// <summary>
        /// Published after the car shows the part, and also when the stock part comes back.
        /// Listeners compare Vehicle to ignore other cars, as the paint controller does before it
        /// resets the rims.
        /// </summary>
        public static readonly Topic<(BaseCustomizableVehicle Vehicle, string AnchorId, CarPartDefinition Part)> CAR_PART_INSTALLED = new(
            "customizationCarPartInstalled"
        );
        public static readonly Topic<ColoredBodyPart> COLORED_BODY_PART_CHANGED = new("customizationColoredBodyPartChanged");
        public static readonly Topic<CarPartDataUI> CAR_PART_GROUP_SELECTED = new("customizationCarPartGroupSelected");
        public static readonly Topic<(CarPartDataUI Group, string PartId)> CAR_PART_GROUP_DESELECTED = new("customizationCarPartGroupDeselected");
        /// <summary>
        /// Comes last when a part is taken off, after CAR_PART_UNINSTALLED and CAR_PART_INSTALLED
        /// for the same swap. The payload is the id of the stock part, which ends in "_Stock".
        /// </summary>
        public static readonly Topic<string> DEFAULT_CAR_PART_INSTALLED = new("customizationDefaultCarPartInstalled");
        /// <summary>
        /// Carries the id of the outgoing part, and is published before the anchor takes the new
        /// one. A stock part that gives way is announced as well.
        /// </summary>
        public static readonly Topic<string> CAR_PART_UNINSTALLED = new("customizationCarPartUninstalled");
        /// <summary>
        /// This text is kept and goes into the plate's saved data, unlike that of
        /// LICENSE_PLATE_TEXT_EDITED, which is only shown.
        /// </summary>
        public static readonly Topic<string> LICENSE_PLATE_TEXT_CHANGED = new("customizationLicensePlateTextChanged");
        /// <summary>
        /// Carries a paint anchor. One that the car has no surface for leaves the paint controller
        /// with no active part.
        /// </summary>
        public static readonly Topic<string> PAINT_BODY_PART_SELECTED = new("customizationPaintBodyPartSelected");
        public static readonly Topic<string> FOCUS_ANCHOR_CAMERA = new("customizationFocusAnchorCamera");
        public static readonly Topic ENTER_PERFORMANCE_MODE = new("customizationEnterPerformanceMode");
        public static readonly Topic EXIT_PERFORMANCE_MODE = new("customizationExitPerformanceMode");
        public static readonly Topic<string> FOCUS_CHARACTER_ANCHOR_CAMERA = new("customizationFocusCharacterAnchorCamera");
        public static readonly Topic<string> RESET_CHARACTER_ANCHOR_CAMERA = new("customizationResetCharacterAnchorCamera");
        public static readonly Topic<SKColor> PICKER_COLOR_CHANGED = new("customizationPickerColorChanged");
        public static readonly Topic<SKColor> PICKER_COLOR_CHANGED_CHARACTER = new("customizationPickerColorChangedCharacter");
        public static readonly Topic<SKColor> SET_PICKER_COLOR = new("customizationSetPickerColor");
        public static readonly Topic<(string Property, float Value)> SET_PAINT_PROPERTY = new("customizationSetPaintProperty");
        public static readonly Topic<(string Property, float Value)> MATERIAL_PROPERTY_CHANGED = new("customizationPaintPropertyChanged");
        /// <summary>
        /// Names the colour property that the picker reads and writes. The paint controller only
        /// remembers it, so the picker gets that property's colour when a surface is next selected.
        /// </summary>
        public static readonly Topic<string> MATERIAL_ACTIVE_COLOR_PROPERTY_CHANGED = new("customizationMaterialActiveColorPropertyChanged");
        public static readonly Topic<float> CHARACTER_SMOOTHNESS = new("customizationCharacterSmoothness");
        public static readonly Topic<float> CHARACTER_SMOOTHNESS_SLIDER = new("customizationCharacterSmoothnessSlider");
        public static readonly Topic<string> LICENSE_PLATE_TEXT_EDITED = new("customizationLicensePlateTextEdited");
        public static readonly Topic LICENSE_PLATE_EXIT = new("customizationLicensePlateTextEdited");
        public static readonly Topic CUSTOMIZATION_SCREEN_CLOSED = new("customizationCustomizationScreenClosed");
        public static readonly Topic<string> CAR_VARIATION_SELECTED = new("customizationCarVariationSelected");
        public static readonly Topic<bool> CAR_HAS_BODY_KIT = new("customizationCarHasBodyKit");
        public static readonly Topic CHARACTER_SPAWNED = new("customizationCharacterSpawned");
        public static readonly Topic CAR_COLOR_CHANGED = new("customizationCarColorChanged");
        public static readonly Topic<(string AnchorId, string PartId)> CAR_PART_SELECTED = new("customizationCarPartSelected");
        public static readonly Topic<(string AnchorId, string PartId)> CAR_PART_BOUGHT = new("customizationCarPartBought");
    }
}
