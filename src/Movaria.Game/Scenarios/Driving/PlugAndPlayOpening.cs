/*
 * Builds a flat plain two kilometres square and puts the player's car on it with a HUD. Open loads
 * the scene first, because the light it then sets is an object that Build creates. Build makes the
 * visible and the solid ground from one mesh, so that they agree.
 */
using Movaria.Engine.Playing;
using Movaria.Game.City.Lighting;
using Movaria.Game.Driving;
using Movaria.Game.Hud;
using Movaria.Game.States;
using Movaria.Modelling;
using Movaria.Physics.Meshes;

namespace Movaria.Game.Scenarios.Driving;

/// <summary>A car on a wide plain, which drives at once: no menus, no rules, no streets.</summary>
public class PlugAndPlayOpening : Opening
{
    internal const string Scene = "Scenarios/PlugAndPlay";

    private const int Half = 1000,
        Field = 50;

    public override async Task Open(GameHost game)
    {
        await game.World.LoadScene(Scene);
        LevelLightmapData.Instance.Show(DayTime.Day);
        var car = await new CarSpawner(CarRole.Player).SpawnCar(TestCars.Ids(game, 1)[0]);
        var vehicle = car!.GetRequired<VehicleController>();
        // Half a metre up, so that the car drops onto its wheels instead of starting in the
        // ground.
        vehicle.Teleport(Pose.At(Vector3.UnitY * 0.5f));
        game.World.Create("HUD").Add(new UIPlugAndPlay(vehicle));
    }

    internal static Task Build(Scene scene, CancellationToken cancel)
    {
        var mesh = new MeshBuilder();
        for (int x = -Half; x < Half; x += Field)
        {
            // Both are multiples of Field, so the division is exact. Odd sums may give -1, as
            // -1950 / 50 % 2 does, hence the comparison with 0.
            for (int z = -Half; z < Half; z += Field)
                mesh.Patch((x + z) / Field % 2 == 0 ? "Asphalt" : "AsphaltOld", Frame.Identity, x, x + Field, z, z + Field, 0);
        }

        var solid = new StaticMeshDefinition
        {
            Vertices = [.. mesh.Mesh.Positions],
            Indices = [.. mesh.Mesh.SubMeshes.SelectMany(part => part.Indices)],
        };
        scene.Create("Ground", root => root.Layer = Layers.Roads).Add(new SolidMesh { Definition = solid });
        scene.Create("Asphalt").Add(new MeshView { Mesh = mesh.Mesh });
        scene.Create("Lighting").Add(new LevelLightmapData());
        return Task.CompletedTask;
    }
}
