namespace Movaria.Game.Core;

/// <summary>Names that several features must spell alike.</summary>
public static class Constants
{
    // Preferences that start-up writes from the configuration.
    public const string CAN_SHOW_POPUPS_ON_FIRST_ENTRY = "CanShowPopupsOnFirstEntry";
    public const string CHECK_FOR_NEW_UPDATE_AVAILABLE = "CheckForNewUpdateAvailable";
    public const string NEW_UPDATE_VERSION = "NewUpdateVersion";

    // Properties of a material.
    public const string MATERIAL_SMOOTHNESS = "_Smoothness";
    public const string MATERIAL_R_COLOR = "_R_Color";
    public const string MATERIAL_G_COLOR = "_G_Color";
    public const string MATERIAL_B_COLOR = "_B_Color";
}
