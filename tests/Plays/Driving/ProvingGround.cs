/*
 * Builds a flat map in code and opens a free ride on it. Open registers the builder under the
 * map's name, sets level and plan, and only then enters the state whose loading asks for that
 * name; Build then makes the ground, the marks and the spawn point. The public constants and track
 * origins shape the meshes and tell a play where to drive, so both stay in step.
 */
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Respawn;
using Movaria.Game.FreeRide;
using Movaria.Game.Loading;
using Movaria.Game.Navigation;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Modelling;
using Movaria.Physics.Meshes;
using Movaria.Rendering.Meshes;

namespace Movaria.Plays.Driving;

/// <summary>A map without a town: a long straight, and beside it a slalom, a kerb, a hill and a bend.</summary>
internal sealed class ProvingGround : Opening
{
    public const float ConeGap = 18,
        FirstCone = 60,
        KerbHeight = 0.14f,
        Grade = 0.15f,
        BendRadius = 80;
    public const int Cones = 8;
    private const string MapName = "ProvingGround";

    /// <summary>Where each track begins; all run towards Z.</summary>
    public static readonly Vector3 Straight = Vector3.Zero,
        Slalom = new(-30, 0, 0),
        Kerb = new(-60, 0, 0),
        Hill = new(-90, 0, 0),
        Bend = new(30, 0, 0);

    /// <summary>
    /// Null leaves the car that the plan already holds.
    /// </summary>
    public string? Car { get; init; }

    public DayTime DayTime { get; init; } = DayTime.Day;

    /// <summary>A point of the bend, which turns right, so many metres into it.</summary>
    public static Vector3 OnBend(float metres, float radius = BendRadius) =>
        Bend + new Vector3(BendRadius - radius * MathF.Cos(metres / BendRadius), 0, radius * MathF.Sin(metres / BendRadius));

    public override async Task Open(GameHost game)
    {
        // The managers used below exist only once the game has started, so a fresh game goes
        // through the garage first.
        if (GameStateManager.InstanceOrNull is null)
            await new GarageOpening().Open(game);
        Replace(game, MapName);
        var (level, states) = (LevelManager.Instance, GameStateManager.Instance);
        level.SetMap(MapName);
        level.SetTimeOfDay(DayTime);
        if (Car is not null)
            states.Plan = states.Plan with { GivenCar = Car };
        states.Enter<FreeRoamGameState>();
        await SceneLoaderManager.Settled();
    }

    /// <summary>Puts it in the place of a map, where a city would only take time.</summary>
    public static void Replace(GameHost game, string map)
    {
        game.Get<Assets>().Add<SceneBuilder>(map, Build);
        // The map has no navigation marks of its own, so an empty template answers for them.
        game.Get<Assets>().Add<Template>(NavigationFeature.NavmarkOf(map), _ => { });
    }

    private static Task Build(Scene scene, CancellationToken cancel)
    {
        // One mesh serves for both physics and picture, so the wheels roll on just what is seen.
        // The marks further down get no solid: a car drives through the cones.
        var ground = Ground();
        var solid = new StaticMeshDefinition { Vertices = [.. ground.Positions], Indices = [.. ground.SubMeshes.SelectMany(part => part.Indices)] };
        scene.Create("Ground", root => root.Layer = Layers.Roads).Add(new SolidMesh { Definition = solid });
        scene.Create("Asphalt").Add(new MeshView { Mesh = ground });
        scene.Create("Marks").Add(new MeshView { Mesh = Marks() });
        scene.Create("Lighting").Add(new LevelLightmapData());
        var start = scene.Create("Start").Transform;
        scene.Create("Spawn points").Add(new SpawningSystem { SpawningPoints = [start], SpawningPointsBig = [start] });
        return Task.CompletedTask;
    }

    private static MeshData Ground()
    {
        var mesh = new MeshBuilder();
        for (float z = -200; z < 2000; z += 50)
        {
            // Corners go near left, far left, far right, near right, here as in the hill and the
            // lines. Another order would turn the face downwards.
            for (float x = -200; x < 300; x += 50)
                mesh.Quad("Asphalt", new(x, 0, z), new(x, 0, z + 50), new(x + 50, 0, z + 50), new(x + 50, 0, z));
        }

        // It reaches 10 cm below the ground, so that no gap shows under the kerb.
        mesh.Box("Pavement", new Frame(Kerb, Vector2.UnitY), new(-8, -0.1f, 20), new(8, KerbHeight, 40));
        // 150 m at a grade of 0.15 climb to 22.5 m, where the slope simply ends.
        var top = new Vector3(0, 150 * Grade, 150);
        Vector3 left = Hill - Vector3.UnitX * 8,
            right = Hill + Vector3.UnitX * 8;
        mesh.Quad("Concrete", left, left + top, right + top, right);
        return mesh.Mesh;
    }

    private static MeshData Marks()
    {
        var mesh = new MeshBuilder();
        // On the left 3 m dashes with gaps of 6 m, on the right pieces of 9 m that join into a
        // solid line; the lane between them is 3.8 m wide.
        for (float z = -20; z < 1500; z += 9)
        {
            Line(new(-1.9f, 0, z), new(-1.9f, 0, z + 3));
            Line(new(1.9f, 0, z), new(1.9f, 0, z + 9));
        }

        // A full circle, about 503 m along its middle. Metres count on that middle radius, so a
        // step of 3 is some 2.9 m on the inner line and 3.1 m on the outer, and the ends stay
        // abreast.
        for (float metres = 0; metres < BendRadius * MathF.Tau; metres += 3)
        {
            foreach (float radius in (float[])[BendRadius - 3, BendRadius + 3])
                Line(OnBend(metres, radius), OnBend(metres + 3, radius));
        }

        // The cones stand from 60 m to 60 + 7 * 18 = 186 m.
        for (int cone = 0; cone < Cones; cone++)
        {
            var foot = Slalom + Vector3.UnitZ * (FirstCone + cone * ConeGap);
            mesh.Tube("Indicator", foot, foot + Vector3.UnitY * 0.7f, 0.2f, 0.04f);
        }

        return mesh.Mesh;

        // Draws a strip 16 cm wide, lifted 5 mm so that it doesn't flicker against the asphalt.
        // The two ends must differ, or there is no direction to normalize.
        void Line(Vector3 from, Vector3 to)
        {
            var (side, lift) = (Roads.Geometry.Ground.Right(Vector3.Normalize(to - from)) * 0.08f, Vector3.UnitY * 0.005f);
            mesh.Quad("Marking", from - side + lift, to - side + lift, to + side + lift, from + side + lift);
        }
    }
}
