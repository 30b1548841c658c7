using Movaria.Modelling;
using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using static Movaria.Game.Multiplayer.DragRace.Strip.SportsmanTree;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>A post between the lanes with a column of lamps for each, seen by those who wait at the line.</summary>
internal static class TreeModel
{
    private const string Metal = "PaintedMetal";
    private const float Column = 0.24f,
        Top = 3.3f,
        Pitch = 0.34f;

    private static readonly Vector3 White = new Vector3(1, 0.8f, 0.5f) * 2.2f,
        Yellow = new Vector3(1, 0.4f, 0.01f) * 2.4f,
        Green = new Vector3(0.01f, 1, 0.08f) * 2,
        Red = new Vector3(1, 0.02f, 0.01f) * 2.2f;

    private static readonly string[] Slots = [.. Enum.GetNames<Stage>().Select(stage => $"DragLamp{stage}")];

    public static string SlotOf(Stage lamp) => Slots[(int)lamp];

    public static Vector3 ColourOf(Stage lamp) =>
        lamp switch
        {
            Stage.GreenLight => Green,
            Stage.RedLight => Red,
            >= Stage.Yellow01 => Yellow,
            _ => White,
        };

    public static void Define(Renderer renderer)
    {
        for (var lamp = Stage.PreStageLeft; lamp <= Stage.RedLight; lamp++)
            renderer.Define(new Material(SlotOf(lamp)) { Albedo = ColourOf(lamp) * 0.03f, Roughness = 0.25f });
    }

    public static MeshData Build()
    {
        var mesh = new MeshBuilder { Tint = new Vector3(0.03f) };
        mesh.Box(Metal, new Vector3(-0.32f, 0, -0.2f), new Vector3(0.32f, 0.12f, 0.3f));
        mesh.Tube(Metal, new Vector3(0, 0.1f, 0.06f), new Vector3(0, Top + 0.3f, 0.06f), 0.07f, 0.07f, sides: 10);
        mesh.Box(Metal, new Vector3(-0.46f, Top - 6.6f * Pitch, -0.05f), new Vector3(0.46f, Top + 0.26f, 0.02f));

        Small(Stage.PreStageLeft, -Column, row: 0);
        Small(Stage.PreStageRight, Column, row: 0);
        Small(Stage.StageLeft, -Column, row: 1);
        Small(Stage.StageRight, Column, row: 1);
        for (var lamp = Stage.Yellow01; lamp <= Stage.RedLight; lamp++)
        {
            Round(lamp, -Column, lamp - Stage.Yellow01 + 2);
            Round(lamp, Column, lamp - Stage.Yellow01 + 2);
        }

        return mesh.Mesh;

        void Small(Stage lamp, float x, int row)
        {
            foreach (float aside in (ReadOnlySpan<float>)[-0.09f, 0.09f])
                Bulb(lamp, x + aside, row, 0.055f);
        }

        void Round(Stage lamp, float x, int row) => Bulb(lamp, x, row, 0.125f);

        void Bulb(Stage lamp, float x, int row, float radius)
        {
            float y = Top - row * Pitch;
            mesh.Tint = new Vector3(0.03f);
            mesh.Tube(Metal, new Vector3(x, y, -0.05f), new Vector3(x, y, -0.13f), radius + 0.025f, radius + 0.025f, sides: 16, cap: false);
            mesh.Tint = Vector3.One;
            mesh.Tube(SlotOf(lamp), new Vector3(x, y, -0.05f), new Vector3(x, y, -0.1f), radius, radius * 0.9f, sides: 16);
        }
    }
}
