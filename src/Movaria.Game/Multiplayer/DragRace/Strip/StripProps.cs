using Movaria.Modelling;
using Movaria.Rendering.Materials;
using CityStrip = Movaria.City.Plan.DragStrip;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>What makes a race of it: a chequered arch over the finish, and flags along the way.</summary>
internal static class StripProps
{
    private const string Metal = "PaintedMetal";
    private const float FlagPitch = 50,
        Aside = CityStrip.HalfWidth - 0.6f,
        ArchHeight = 5.2f;

    private static readonly Vector3 Dark = new(0.03f),
        Light = new(0.8f),
        Lime = Colour.Hex(0xD8FF3D);

    public static void Furnish(SceneObject props)
    {
        var mesh = new MeshBuilder();
        Arch(mesh);
        for (float z = 0; z <= CityStrip.Length; z += FlagPitch)
        {
            Flag(mesh, new Vector3(-Aside, 0, z));
            Flag(mesh, new Vector3(Aside, 0, z));
        }

        props.Add(new MeshView { Mesh = mesh.Mesh });
    }

    private static void Arch(MeshBuilder mesh)
    {
        const int Columns = 28,
            Rows = 3;
        const float Width = 2 * Aside - 1,
            Size = Width / Columns,
            Z = CityStrip.Length;
        mesh.Tint = Dark;
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            mesh.Tube(Metal, new Vector3(side * Width / 2, 0, Z), new Vector3(side * Width / 2, ArchHeight + Rows * Size, Z), 0.1f, 0.1f, sides: 10);
        for (int column = 0; column < Columns; column++)
        for (int row = 0; row < Rows; row++)
        {
            mesh.Tint = (column + row) % 2 == 0 ? Dark : Light;
            float x = column * Size - Width / 2,
                y = ArchHeight + row * Size;
            mesh.Box(Metal, new Vector3(x, y, Z - 0.05f), new Vector3(x + Size, y + Size, Z + 0.05f));
        }
    }

    private static void Flag(MeshBuilder mesh, Vector3 foot)
    {
        const float Height = 2.6f,
            Length = 0.9f;
        mesh.Tint = Dark;
        mesh.Tube(Metal, foot, foot + new Vector3(0, Height, 0), 0.025f, 0.015f, sides: 6);
        mesh.Tint = Lime;
        Vector3 high = foot + new Vector3(0, Height, 0),
            low = foot + new Vector3(0, Height - 0.55f, 0),
            tip = foot + new Vector3(-MathF.Sign(foot.X) * Length, Height - 0.28f, 0.12f);
        mesh.Triangle(Metal, high, tip, low);
        mesh.Triangle(Metal, high, low, tip);
    }
}
