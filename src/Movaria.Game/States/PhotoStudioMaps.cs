namespace Movaria.Game.States;

/// <summary>The scenes of the photo studio. The garage leads to the first, and that one to the second.</summary>
public static class PhotoStudioMaps
{
    public const string PHOTO_STUDIO_1 = "PhotoStudio_1";
    public const string PHOTO_STUDIO_2 = "PhotoStudio_2";
}
