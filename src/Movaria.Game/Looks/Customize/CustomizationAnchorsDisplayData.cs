/*
 * Gives each anchor the text key and the sign of its category, the key by a naming rule and the
 * sign from a fixed table, without keeping any state.
 */
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Customize;

/// <summary>The sign and the name under which the player knows each anchor.</summary>
public static class CustomizationAnchorsDisplayData
{
    /// <summary>
    /// Only builds the key, so a new anchor also needs a text under it: an anchor named X gives
    /// ANCHOR_X.
    /// </summary>
    public static string NameKeyOf(string anchorName) => $"ANCHOR_{anchorName}";

    /// <summary>
    /// Signs are not unique, as PAINT_SECOND_ANCHOR and ROOF_ANCHOR share one, so they cannot tell
    /// anchors apart. An anchor without a case gets Symbol.Car and does not throw.
    /// </summary>
    public static Symbol SymbolOf(string anchorName) =>
        anchorName switch
        {
            BODY_KITS_ANCHOR => Symbol.CarSports,
            PAINT_ANCHOR => Symbol.Spray,
            PAINT_BODY_ANCHOR or FENDERS_ANCHOR => Symbol.CarSide,
            PAINT_SECOND_ANCHOR => Symbol.CarEstate,
            PAINT_RIM_ANCHOR or RIM_ANCHOR => Symbol.CameraIris,
            PAINT_WINDSHIELD_ANCHOR => Symbol.CarWindshield,
            PAINT_LED_ANCHOR => Symbol.CarParkingLights,
            TIRE_ANCHOR => Symbol.Tire,
            BONNET_ANCHOR => Symbol.Engine,
            MIRRORS_ANCHOR => Symbol.MirrorRectangle,
            SKIRTS_ANCHOR => Symbol.CarConvertible,
            ROOF_ANCHOR => Symbol.CarEstate,
            SPOILER_ANCHOR => Symbol.WeatherWindy,
            REAR_BUMPER_ANCHOR => Symbol.CarBack,
            EXHAUST_ANCHOR => Symbol.Pipe,
            LICENSE_PLATE_ANCHOR => Symbol.CardText,
            LED_STRIP_ANCHOR => Symbol.LedStripVariant,
            DASHBOARD_BUTTONS_ANCHOR => Symbol.GestureTapButton,
            BOBBLE_HEAD_ANCHOR => Symbol.Duck,
            HANGING_OBJECT_ANCHOR => Symbol.PineTree,
            _ => Symbol.Car,
        };
}
