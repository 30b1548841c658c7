namespace Movaria.Game.Looks;

/// <summary>The places of a car whose looks can be changed. Saves and prices know them by these names.</summary>
public static class AnchorNames
{
    public const string EXTERIOR_ANCHOR = "ExteriorAnchor",
        INTERIOR_ANCHOR = "InteriorAnchor",
        BODY_KITS_ANCHOR = "BodyKitsAnchor",
        LICENSE_PLATE_ANCHOR = "LicensePlateAnchor";

    public const string PAINT_ANCHOR = "PaintAnchor",
        PAINT_BODY_ANCHOR = "PaintBodyAnchor",
        PAINT_SECOND_ANCHOR = "PaintSecondAnchor",
        PAINT_RIM_ANCHOR = "PaintRimsAnchor",
        PAINT_WINDSHIELD_ANCHOR = "PaintWindshieldAnchor",
        PAINT_LED_ANCHOR = "PaintLedAnchor";

    public const string RIM_ANCHOR = "RimAnchor",
        TIRE_ANCHOR = "TireAnchor",
        FRONT_BUMPER_ANCHOR = "FrontBumperAnchor",
        BONNET_ANCHOR = "BonnetAnchor",
        FENDERS_ANCHOR = "FendersAnchor",
        MIRRORS_ANCHOR = "MirrorsAnchor",
        SKIRTS_ANCHOR = "SkirtsAnchor",
        ROOF_ANCHOR = "RoofAnchor",
        SPOILER_ANCHOR = "SpoilerAnchor",
        REAR_BUMPER_ANCHOR = "RearBumperAnchor",
        EXHAUST_ANCHOR = "ExhaustAnchor";

    public const string LED_STRIP_ANCHOR = "LedStripAnchor",
        DASHBOARD_BUTTONS_ANCHOR = "DashboardButtonsAnchor",
        BOBBLE_HEAD_ANCHOR = "BobbleHeadAnchor",
        HANGING_OBJECT_ANCHOR = "HangingObjectAnchor";

    public static bool IsInteriorAnchor(string name) =>
        name is LED_STRIP_ANCHOR or DASHBOARD_BUTTONS_ANCHOR or BOBBLE_HEAD_ANCHOR or HANGING_OBJECT_ANCHOR;

    public static bool IsPaintAnchor(string name) =>
        name is PAINT_ANCHOR or PAINT_BODY_ANCHOR or PAINT_WINDSHIELD_ANCHOR or PAINT_LED_ANCHOR or LED_STRIP_ANCHOR or DASHBOARD_BUTTONS_ANCHOR;

    /// <summary>Whether it can be changed on a car that wears a body kit.</summary>
    public static bool IsBodyKitCompatible(string name) =>
        IsInteriorAnchor(name) || IsWheelAnchor(name) || name is BODY_KITS_ANCHOR or PAINT_ANCHOR or LICENSE_PLATE_ANCHOR;

    public static bool IsWheelAnchor(string name) => name is RIM_ANCHOR or TIRE_ANCHOR;
}
