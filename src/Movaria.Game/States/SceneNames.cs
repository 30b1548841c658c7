using System.Collections.Immutable;

namespace Movaria.Game.States;

/// <summary>The addresses under which the scenes are registered.</summary>
public static class SceneNames
{
    public const string BOOTSTRAP = "Bootstrap";
    public const string INTRO_CUTSCENE = "IntroCutscene";
    public const string DOWNLOADING_SCENE = "DownloadAssetPacksScene";
    public const string TRANSITION_SCENE = "TransitionScene";
    public const string LOADING_SCREEN_SCENE = "LoadingScreenScene";
    public const string CHICAGO = "Chicago";
    public const string GARAGE = "Garage";
    public const string HIGHWAY_EUROPE = "Highway_Europe";
    public const string HIGHWAY_USA = "Highway_USA";
    public const string MADRID = "Madrid";
    public const string MONTREAL = "Montreal";
    public const string OUTSIDE_GERMANY = "outsideGermany";
    public const string OUTSIDE_USA = "outsideUSA";
    public const string RACE_TRACK_01 = "RaceTrack_01";
    public const string RACE_TRACK_02 = "RaceTrack_02";
    public const string RACE_TRACK_03 = "RaceTrack_03";
    public const string TUTORIAL = "Tutorial";
    public const string WASHINGTON_DC = "WashingtonDC";
    public const string LIGHT_TEST_SCENE = "LightTestScene";
    public const string DRAG_RACE = "Drag_Strip";
    public const string MULTIPLAYER_NETWORK_OBJECTS_SCENE = "MultiplayerNetworkObjectsScene";

    /// <summary>Games that meet online name a scene by its place here: never change the order.</summary>
    public static readonly ImmutableArray<string> SCENES =
    [
        CHICAGO,
        GARAGE,
        HIGHWAY_EUROPE,
        HIGHWAY_USA,
        MADRID,
        MONTREAL,
        OUTSIDE_GERMANY,
        OUTSIDE_USA,
        RACE_TRACK_01,
        RACE_TRACK_02,
        RACE_TRACK_03,
        WASHINGTON_DC,
        DRAG_RACE,
        LIGHT_TEST_SCENE,
    ];

    /// <param name="index">0 for an unknown scene, which is also the first scene's: look at the answer.</param>
    public static bool GetSceneIndex(string scene, out int index)
    {
        int found = SCENES.IndexOf(scene);
        index = Math.Max(found, 0);
        return found >= 0;
    }
}
