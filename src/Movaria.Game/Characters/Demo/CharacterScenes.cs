/*
 * Registers four small scenes and builds them on demand. AddTo ties each name to its spawn types,
 * and Furnish then creates one place per type, a floor, and a camera that carries the views which
 * react to keys. The characters themselves come from the CharacterSpawning components at those
 * places.
 */
using Movaria.Modelling;
using Movaria.Rendering.Meshes;
using static Movaria.Game.Characters.CharacterSpawning;

namespace Movaria.Game.Characters.Demo;

/// <summary>Small scenes to look at the player's characters in: one of them, both, or the one that was chosen.</summary>
internal static class CharacterScenes
{
    public const string Game = "CharacterCustomization01_Game",
        Gender = "CharacterCustomization02_Gender",
        Male = "CharacterCustomization03_Male",
        Female = "CharacterCustomization04_Female";

    public static void AddTo(Assets assets)
    {
        Add(Game, SpawnType.DATA_DRIVEN);
        Add(Gender, SpawnType.MALE, SpawnType.FEMALE);
        Add(Male, SpawnType.MALE);
        Add(Female, SpawnType.FEMALE);

        void Add(string name, params SpawnType[] characters) => assets.Add<SceneBuilder>(name, (scene, _) => Furnish(scene, characters));
    }

    private static Task Furnish(Scene scene, SpawnType[] characters)
    {
        // Centres the row on X 0, one unit apart: two characters stand at -0.5 and 0.5, a single
        // one at 0.
        for (int i = 0; i < characters.Length; i++)
            scene
                .Create($"Place {i + 1}", at: Pose.At(new Vector3(i - (characters.Length - 1) / 2f, 0, 0)))
                .Add(new CharacterSpawning { Type = characters[i] });

        var floor = new MeshBuilder();
        // The top of the box lies at Y 0, the height of the places.
        floor.Box("Plain", new Vector3(-3, -0.1f, -2), new Vector3(3, 0, 4));
        scene.Create("Floor").Add(new MeshView { Packed = new PackedModel(floor.Mesh) });

        var camera = scene.Create("Camera", at: Pose.At(new Vector3(0, 0.95f, 4), new Vector3(0, 180, 0)));
        // CharacterCustomizationCameraView requires a Viewpoint on its own object when it starts,
        // so both belong on the camera.
        camera.Add(new Viewpoint { FieldOfView = 32 });
        camera.Add(new CharacterCustomizationCameraView());
        camera.Add(new CharacterCustomizationSceneManagementView());
        camera.Add(new AllOutfitsView());
        camera.Add(new IconGenerator());
        return Task.CompletedTask;
    }
}
