using Movaria.City.Props;
using Movaria.Game.City.Lighting;
using Movaria.Modelling;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Garage.Showroom;

/// <summary>
/// The yard outside, for vehicles that don't fit into the hall: a street, the workshop's front with its gates behind it, trees,
/// and the low sun of an afternoon. It is laid out around the stand.
/// </summary>
internal static class Forecourt
{
    /// <summary>Far from the hall, and turned so that the sun lights the two sides of a vehicle that are seen.</summary>
    public static readonly Pose Place = Pose.At(new Vector3(0, 0, 260), new Vector3(0, -170, 0));

    public static readonly BakedLightingScenarioData Light = new()
    {
        Id = "Forecourt",
        Hour = 16.4f,
        CloudCover = 0.36f,
        Exposure = 1.08f,
        SkyLight = 1.4f,
        Saturation = 1.12f,
    };

    /// <summary>Metres to which the street goes on, each way.</summary>
    public const float StreetReach = 150;

    private const float StreetNear = -9.6f,
        StreetFar = -16.2f;

    // The stand's disc lies on the ground.
    private const float Ground = -0.015f,
        FrontLeft = -30,
        FrontRight = 14,
        Front = -17,
        Back = -27,
        Roof = 6.2f;

    /// <summary>In one of the two lanes of the street, from its middle towards +X.</summary>
    public static Vector3 OnStreet(float along, bool isNear) => new(along, Ground, float.Lerp(StreetNear, StreetFar, isNear ? 0.26f : 0.74f));

    /// <summary>Can be made on any thread.</summary>
    public static MeshData Mesh()
    {
        var yard = new MeshBuilder { MapsByPlace = true };
        Grounds(yard);
        Workshop(yard);
        Lamps(yard);
        Trees(yard.Mesh);
        return yard.Mesh;
    }

    private static void Grounds(MeshBuilder mesh)
    {
        mesh.Patch("Meadow", Frame.Identity, -230, 230, -230, 230, Ground - 0.12f);
        mesh.Patch("Forecourt", Frame.Identity, -34, 34, Front, 40, Ground);
        mesh.Box("Kerb", new(-34.3f, -0.3f, Front), new(-34, 0.1f, 40));
        foreach (var (from, to) in ((float, float)[])[(Back, Front), (StreetNear + 0.8f, 40)])
            mesh.Box("Hedge", new(-36, -0.1f, from), new(-34.9f, 1.1f, to));
        mesh.Patch("Asphalt", Frame.Identity, -StreetReach, StreetReach, StreetFar, StreetNear, Ground + 0.004f);
        foreach (float edge in (ReadOnlySpan<float>)[StreetNear - 0.25f, StreetFar + 0.25f])
            mesh.Patch("Marking", Frame.Identity, -StreetReach, StreetReach, edge - 0.06f, edge + 0.06f, Ground + 0.01f);
        const float Middle = (StreetNear + StreetFar) / 2;
        for (float x = -StreetReach; x < StreetReach; x += 9)
            mesh.Patch("Marking", Frame.Identity, x, x + 3, Middle - 0.06f, Middle + 0.06f, Ground + 0.01f);
    }

    private static void Workshop(MeshBuilder mesh)
    {
        mesh.Box("HallWall", new(FrontLeft, Ground, Back), new(FrontRight, Roof, Front));
        mesh.Box("HallTrim", new(FrontLeft - 0.3f, Roof, Back - 0.3f), new(FrontRight + 0.3f, Roof + 0.5f, Front + 1.4f));
        mesh.Box("LineLamp", new(FrontLeft, Roof - 0.03f, Front + 1.1f), new(FrontRight, Roof, Front + 1.2f));
        for (float x = FrontLeft + 0.2f; x < FrontRight; x += 0.42f)
            mesh.Box("HallFin", new(x, 4.1f, Front), new(x + 0.12f, Roof, Front + 0.14f));

        const float GateWidth = 4.6f,
            GateHeight = 3.7f;
        for (int gate = 0; gate < 7; gate++)
        {
            float left = FrontLeft + 1.4f + gate * 6.1f,
                right = left + GateWidth;
            mesh.Box("HallTrim", new(left - 0.14f, Ground, Front), new(right + 0.14f, GateHeight + 0.14f, Front + 0.1f));
            if (gate % 3 == 1)
            {
                mesh.Box("HallAccent", new(left, Ground, Front), new(right, GateHeight, Front + 0.13f));
                continue;
            }

            // Panes with light behind them.
            for (int row = 0; row < 4; row++)
            for (int pane = 0; pane < 4; pane++)
            {
                float x = left + pane * GateWidth / 4,
                    y = row * GateHeight / 4;
                mesh.Box(
                    row == 0 ? "Cabinet" : "GateGlass",
                    new(x + 0.05f, y + 0.05f, Front),
                    new(x + GateWidth / 4 - 0.05f, y + GateHeight / 4 - 0.05f, Front + 0.13f)
                );
            }
        }
    }

    private static void Lamps(MeshBuilder mesh)
    {
        foreach (var foot in (Vector3[])[new(-25, Ground, -8.6f), new(-32, Ground, 6), new(10, Ground, -8.6f), new(-32, Ground, 24)])
        {
            mesh.Tube("HallTrim", foot, foot + new Vector3(0, 5.4f, 0), 0.08f, 0.055f);
            mesh.Box("HallTrim", foot + new Vector3(-0.08f, 5.4f, -0.1f), foot + new Vector3(1.3f, 5.5f, 0.1f));
            mesh.Box("SoftLamp", foot + new Vector3(0.5f, 5.37f, -0.07f), foot + new Vector3(1.25f, 5.4f, 0.07f));
        }
    }

    private static void Trees(MeshData mesh)
    {
        MeshData[] kinds = [PropModels.Tree(0)[1], PropModels.Tree(1)[1], PropModels.Tree(2)[1]];
        var dice = new Dice(7);
        for (int i = 0; i < 26; i++)
        {
            // A loose row behind the hedge and the workshop.
            var place =
                i < 12
                    ? new Vector3(-40 - 5 * dice.Next(), -0.1f, 34 - i * 6)
                    : new Vector3(-44 + (i - 12) * 5.2f, -0.1f, Back - 7 - 6 * dice.Next());
            float size = 0.9f + 0.5f * dice.Next();
            mesh.Append(
                kinds[i * 5 % kinds.Length],
                Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(dice.Next() * MathF.Tau) * Matrix4x4.CreateTranslation(place)
            );
        }
    }
}
