/*
 * Sets up a row of material samples, three coloured lamps, a free camera and a car, to be looked
 * at under each time of day. Build creates the still objects and an empty place for the car.
 * LightTestControls sits on that place: it offers the times in a list, passes the chosen one to
 * the scene's LevelLightmapData, and brings the car to its own object.
 */
using Movaria.Engine.Playing;
using Movaria.Game.City;
using Movaria.Game.City.Lighting;
using Movaria.Game.States;
using Movaria.Modelling;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Scenarios.Light;

/// <summary>A few materials and a car in every light that the game has. Fly around as in the city.</summary>
public sealed class LightTestOpening : Opening
{
    private static readonly string[] Materials = ["Concrete", "Asphalt", "Steel", "PaintedMetal", "Bronze", "Cobble", "Pool"];

    public override Task Open(GameHost game) => game.World.LoadScene(SceneNames.LIGHT_TEST_SCENE);

    internal static Task Build(Scene scene, CancellationToken cancel)
    {
        scene.Create("Lighting").Add(new LevelLightmapData());
        scene.Create("Ground").Add(new MeshView { Mesh = Samples() });
        foreach (var (place, colour) in ((float, Vector3)[])[(-6, new(90, 20, 12)), (0, new(70, 66, 58)), (6, new(12, 30, 90))])
        {
            var light = new LocalLight { Colour = colour, Range = 14 };
            scene.Create("Lamp", at: Pose.At(new Vector3(place, 4, 3))).Add(new Lamp { Light = light });
        }

        var eye = scene.Create("Camera", at: Pose.At(new Vector3(0, 3.2f, -9), new Vector3(12, 0, 0)));
        eye.Add(new Viewpoint());
        eye.Add(new FreeCamera());
        scene.Create("Car", at: Pose.At(new Vector3(0, 0, -1), new Vector3(0, 215, 0))).Add(new LightTestControls());
        return Task.CompletedTask;
    }

    private static MeshData Samples()
    {
        var mesh = new MeshBuilder();
        mesh.Patch("Asphalt", Frame.Identity, -40, 40, -40, 40, 0);
        for (int i = 0; i < Materials.Length; i++)
        {
            // With seven materials, i - 3 runs from -3 to 3, so the row spans -7.8 to 7.8 and is
            // centred on the camera. The whole-number division centres it only for an odd count.
            // Each dome stands in front of its box.
            var foot = new Vector3((i - Materials.Length / 2) * 2.6f, 0, 6);
            mesh.Box(Materials[i], foot + new Vector3(-1, 0, 1.5f), foot + new Vector3(1, 2, 3));
            mesh.Dome(Materials[i], foot, 0.9f, 0.9f, 32);
        }

        return mesh.Mesh;
    }
}

/// <summary>Chooses the light, and brings the car that stands in it.</summary>
internal sealed class LightTestControls : Component
{
    [Inject]
    private GameHost _game;

    protected override void OnStarted()
    {
        // The list reports an index, not a value, so times must keep the order in which the
        // entries were made.
        var times = Enum.GetValues<DayTime>();
        var choice = new DropDown(0, [.. times.Select(time => $"{time}")]).Named("DayTime");
        choice.Changed += time => World.Find<LevelLightmapData>()!.Show(times[time]);
        // The first light is set directly, to match the entry at index 0.
        World.Find<LevelLightmapData>()!.Show(times[0]);
        Object.Add(new Screen { Content = choice.Wide(200).Pin(Anchor.TopLeft, left: Space.L, top: Space.L) });
        TestCars.Bring(_game, TestCars.Ids(_game, 1)[0], Object).Forget();
    }
}
