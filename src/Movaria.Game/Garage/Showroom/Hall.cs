using Movaria.Cars;
using Movaria.Cars.Parts;
using Movaria.Modelling;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>
/// The building: a dark hall, so that the car is the brightest thing in it. Long soft lamps over the stand draw one
/// clean highlight along the bodywork; a wall of fins and a lit workshop behind give depth.
/// </summary>
internal static class Hall
{
    public static readonly Vector3 Low = new(-11, 0, -10),
        High = new(11, 5.2f, 13);
    public const float StandRadius = 3.5f,
        WideStandRadius = 6.6f;

    /// <summary>The width of the ring of light round a stand. If it were thinner, its far side would break into dashes.</summary>
    public const float RingWidth = .12f;

    /// <summary>Degrees from +Z towards +X: the corner from which the light on a car is best.</summary>
    public const float BestCorner = 38;

    /// <summary>On the charger that stands on the bench.</summary>
    public static readonly Vector3 WarningLamp = new(-2.6f, 1.08f, BayBack + .45f);

    /// <summary>Beside the workshop's cabinets, where one can wait without being in the way.</summary>
    public static readonly Pose Corner = Pose.At(new Vector3(-3.8f, 0, -10.9f), new Vector3(0, 50, 0));

    private const float BayLeft = -4.4f,
        BayRight = 9.5f,
        BayTop = 3.1f,
        BayBack = -15;

    /// <summary>The building with its lamps; can be made on any thread.</summary>
    public static MeshData[] Meshes()
    {
        var shell = new MeshBuilder { MapsByPlace = true };
        Floor(shell);
        Walls(shell);
        Workshop(shell);
        return [shell.Mesh, Wheels(), Lamps()];
    }

    private static void Floor(MeshBuilder mesh)
    {
        FloorAround(mesh, "HallFloor", Low with { Z = BayBack }, High, StandRadius + RingWidth);
        mesh.Ring("StandLight", StandRadius, StandRadius + RingWidth, -.001f);
    }

    /// <summary>The floor around a round opening.</summary>
    private static void FloorAround(MeshBuilder mesh, string material, Vector3 low, Vector3 high, float radius)
    {
        const int segments = 96;
        for (var i = 0; i < segments; i++)
            mesh.Quad(material, Inner(i), Inner(i + 1), Outer(i + 1), Outer(i));

        Vector3 Inner(int k) => new(MathF.Cos(k * MathF.Tau / segments) * radius, 0, MathF.Sin(k * MathF.Tau / segments) * radius);

        Vector3 Outer(int k)
        {
            // Segments are a multiple of eight, so no triangle crosses a corner by much; the wall hides the rest.
            float x = MathF.Cos(k * MathF.Tau / segments),
                z = MathF.Sin(k * MathF.Tau / segments);
            var reach =
                MathF.Min((x > 0 ? high.X : -low.X) / MathF.Max(MathF.Abs(x), 1e-4f), (z > 0 ? high.Z : -low.Z) / MathF.Max(MathF.Abs(z), 1e-4f))
                * 1.08f;
            return new(x * reach, 0, z * reach);
        }
    }

    private static void Walls(MeshBuilder mesh)
    {
        mesh.Box("HallWall", new(Low.X - .3f, 0, Low.Z), new(Low.X, High.Y, High.Z));
        mesh.Box("HallWall", new(High.X, 0, BayBack), new(High.X + .3f, High.Y, High.Z));
        mesh.Box("HallWall", new(Low.X, 0, High.Z), new(High.X, High.Y, High.Z + .3f));
        mesh.Box("HallCeiling", new(Low.X, High.Y, BayBack), new(High.X, High.Y + .3f, High.Z));
        // Back wall with the opening to the workshop.
        mesh.Box("HallWall", new(Low.X, 0, Low.Z - .3f), new(BayLeft, High.Y, Low.Z));
        mesh.Box("HallWall", new(BayLeft, BayTop, Low.Z - .3f), new(BayRight, High.Y, Low.Z));
        mesh.Box("HallWall", new(BayRight, 0, Low.Z - .3f), new(High.X, High.Y, Low.Z));
        mesh.Box("HallTrim", new(BayLeft - .08f, 0, Low.Z - .32f), new(BayLeft, BayTop + .08f, Low.Z + .05f));
        mesh.Box("HallTrim", new(BayLeft, BayTop, Low.Z - .32f), new(BayRight, BayTop + .08f, Low.Z + .05f));
        for (var x = BayLeft - .35f; x > Low.X + .1f; x -= .3f)
            mesh.Box("HallFin", new(x - .05f, .12f, Low.Z), new(x + .05f, High.Y - .35f, Low.Z + .22f));
        for (var z = Low.Z + .45f; z < 3; z += .3f)
            mesh.Box("HallFin", new(Low.X, .12f, z - .05f), new(Low.X + .22f, High.Y - .35f, z + .05f));
        for (var z = 4.5f; z < High.Z; z += 2.8f)
            mesh.Box("HallTrim", new(Low.X, 0, z - .02f), new(Low.X + .01f, High.Y, z + .02f));
        // Beams break up the ceiling.
        for (var z = Low.Z + 1.6f; z < High.Z; z += 3.2f)
            mesh.Box("HallTrim", new(Low.X, High.Y - .28f, z - .12f), new(High.X, High.Y, z + .12f));
    }

    /// <summary>Cabinets and a bench behind the opening.</summary>
    private static void Workshop(MeshBuilder mesh)
    {
        mesh.Box("BayWall", new(Low.X, 0, BayBack - .2f), new(High.X, High.Y, BayBack));
        mesh.Box("BayWall", new(BayLeft - .2f, 0, BayBack), new(BayLeft - .05f, BayTop + .2f, Low.Z - .3f));
        mesh.Box("BayWall", new(BayLeft, BayTop + .1f, BayBack), new(High.X, BayTop + .2f, Low.Z - .3f));
        for (var i = 0; i < 10; i++)
        {
            var x = BayLeft + .3f + i * 1.02f;
            mesh.Box(i % 3 == 1 ? "HallAccent" : "Cabinet", new(x, .1f, BayBack), new(x + 1, .9f, BayBack + .62f));
            for (var drawer = 1; drawer < 4; drawer++)
                mesh.Box("HallTrim", new(x + .06f, .1f + drawer * .2f, BayBack + .62f), new(x + .94f, .112f + drawer * .2f, BayBack + .632f));
        }

        mesh.Box("BenchTop", new(BayLeft + .25f, .9f, BayBack), new(BayLeft + 10.6f, .95f, BayBack + .68f));
        mesh.Box("HallTrim", new(BayLeft + .3f, 1.22f, BayBack), new(High.X - .3f, 1.25f, BayBack + .24f));
        mesh.Box("Cabinet", WarningLamp - new Vector3(.3f, .13f, .3f), WarningLamp + new Vector3(.1f, .08f, 0));
    }

    /// <summary>They hang on the workshop's wall.</summary>
    private static MeshData Wheels()
    {
        var mesh = new MeshData();
        var styles = RimCatalog.Styles.Values.ToArray();
        for (var i = 0; i < 20; i++)
        {
            var wheel = new WheelBuilder(.34f, .26f, .24f, styles[i * 5 % styles.Length], Detail.Near).Wheel();
            var place =
                Matrix4x4.CreateRotationY(-MathF.PI / 2)
                * Matrix4x4.CreateTranslation(BayLeft + .9f + i % 10 * 1.02f, 1.66f + i / 10 * .78f, BayBack + .14f);
            mesh.Append(wheel, place);
        }

        return mesh;
    }

    private static MeshData Lamps()
    {
        var mesh = new MeshBuilder { MapsByPlace = true };
        void Panel(string material, float x, float z, float width, float length, float y)
        {
            mesh.Box(
                "HallTrim",
                new(x - width / 2 - .05f, y + .01f, z - length / 2 - .05f),
                new(x + width / 2 + .05f, y + .09f, z + length / 2 + .05f)
            );
            mesh.Quad(
                material,
                new(x - width / 2, y, z - length / 2),
                new(x + width / 2, y, z - length / 2),
                new(x + width / 2, y, z + length / 2),
                new(x - width / 2, y, z + length / 2)
            );
        }

        Panel("SoftLamp", 0, .2f, 1.9f, 6.2f, 4.1f);
        Panel("LineLamp", -2.9f, 0, .28f, 8.5f, 4.1f);
        Panel("LineLamp", 2.9f, 0, .28f, 8.5f, 4.1f);
        Panel("LineLamp", -6.4f, 0, .22f, 13, 4.5f);
        Panel("LineLamp", 6.4f, 0, .22f, 13, 4.5f);
        // Glowing walls behind the viewer: they are what the flanks of the car mirror.
        foreach (var (low, high, material) in ((float, float, string)[])[(1.35f, 3.1f, "LightWall"), (.62f, .86f, "LightLine")])
        {
            mesh.Box(material, new(Low.X + .9f, low, High.Z - .08f), new(High.X - .9f, high, High.Z - .03f));
            mesh.Box(material, new(High.X - .08f, low, Low.Z + 1.5f), new(High.X - .03f, high, High.Z - .9f));
        }

        // Light behind the fins, at the foot and under the ceiling.
        mesh.Box("Cove", new(Low.X + .02f, .03f, Low.Z + .02f), new(BayLeft - .1f, .09f, Low.Z + .06f));
        mesh.Box("Cove", new(Low.X + .02f, .03f, Low.Z + .02f), new(Low.X + .06f, .09f, 3));
        mesh.Box("BayLamp", new(BayLeft + .3f, BayTop + .04f, BayBack + .9f), new(High.X - .4f, BayTop + .09f, BayBack + 1.05f));
        mesh.Box("BayLamp", new(BayLeft + .3f, 1.20f, BayBack + .2f), new(High.X - .4f, 1.22f, BayBack + .235f));
        return mesh.Mesh;
    }

    public static void AddLights(SceneObject hall)
    {
        void Spot(Vector3 position, Vector3 target, Vector3 colour, float cone, float range)
        {
            var spot = hall.AddChild("Spot", at: Pose.At(position));
            spot.Transform.LookAt(target);
            spot.Add(
                new Lamp
                {
                    Light = new LocalLight
                    {
                        Colour = colour,
                        ConeAngle = cone,
                        Range = range,
                    },
                }
            );
        }

        // Warm light grazes the fins; cool white fills the workshop.
        for (var x = -10f; x < BayLeft; x += 2.2f)
            Spot(new(x, 4.9f, Low.Z + .9f), new(x, 0, Low.Z + .1f), new(6, 4.9f, 3.8f), 95, 8);
        for (var z = -8f; z < 3; z += 2.4f)
            Spot(new(Low.X + .9f, 4.9f, z), new(Low.X + .1f, 0, z), new(6, 4.9f, 3.8f), 95, 8);
        for (var x = BayLeft + 1; x < High.X; x += 2.4f)
            Spot(new(x, BayTop - .1f, BayBack + 2), new(x, 1, BayBack), new(6, 6.6f, 7.2f), 130, 7);
        // All these are behind whoever waits in the corner.
        Spot(Corner.Position + new Vector3(2.3f, 2.6f, 1.9f), Corner.Position + new Vector3(0, 1.2f, 0), new(38, 35, 31.5f), 48, 8);
    }
}
