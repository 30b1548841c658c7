using Movaria.Cars.Body;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>Toys for the cabin. They are modelled in centimetres and look towards -Z, at the driver.</summary>
public static class Ornaments
{
    private const string Yellow = "ToyYellow",
        Red = "ToyRed",
        Green = "ToyGreen",
        Brown = "ToyBrown",
        White = "ToyWhite",
        Black = "PlasticGloss";

    /// <summary>Stands on the dashboard, between the screen and the passenger.</summary>
    public static MeshData BobbleHead(string variant, Seating seat)
    {
        Action<MeshData>? shape = variant switch
        {
            "duck" => Duck,
            "dog" => Dog,
            "cactus" => Cactus,
            "racer" => Racer,
            _ => null,
        };
        return Placed(shape, new Vector3(0.27f, seat.DashTop - 0.002f, seat.DashEdge + 0.08f));
    }

    /// <summary>Hangs on a thread from the mirror.</summary>
    public static MeshData HangingObject(string variant, Seating seat, BodySurface surface)
    {
        Action<MeshData>? shape = variant switch
        {
            "tree" => Tree,
            "dice" => Dice,
            "cherries" => Cherries,
            "globe" => Globe,
            _ => null,
        };
        if (shape is null)
            return new MeshData();

        return Placed((Action<MeshData>)Thread + shape, seat.RearMirror(surface) + new Vector3(0f, -0.06f, 0.02f));

        static void Thread(MeshData mesh) => Solids.Tube(mesh, White, [new(0, 0, 0), new(0, 6, 0)], 0.15f, 0.15f, 5);
    }

    private static MeshData Placed(Action<MeshData>? shape, Vector3 at)
    {
        MeshData toy = new(),
            placed = new();
        shape?.Invoke(toy);
        placed.Append(toy, Matrix4x4.CreateScale(0.01f) * Matrix4x4.CreateRotationY(0.4f) * Matrix4x4.CreateTranslation(at));
        return placed;
    }

    private static void Duck(MeshData mesh)
    {
        Ball(mesh, Yellow, new(0, 2.3f, 0.5f), new(3.2f, 2.5f, 3.9f));
        Ball(mesh, Yellow, new(0, 3.8f, 3.8f), new(1.2f, 1.4f, 1.2f));
        Ball(mesh, Yellow, new(0, 6.4f, -1), new(2.6f));
        Ball(mesh, Red, new(0, 5.8f, -3.6f), new(1.4f, 0.5f, 1.3f));
        Pair(mesh, Yellow, new(2.8f, 2.6f, 0.8f), new(0.8f, 1.4f, 2.3f));
        Pair(mesh, Black, new(1.1f, 7.1f, -3.1f), new(0.4f));
    }

    private static void Dog(MeshData mesh)
    {
        Ball(mesh, Brown, new(0, 2.2f, 1.5f), new(2.3f, 2.3f, 4.2f));
        Ball(mesh, Red, new(0, 4, -1.2f), new(1.9f, 0.6f, 1.9f));
        Ball(mesh, Brown, new(0, 6.5f, -1.6f), new(2.6f));
        Ball(mesh, White, new(0, 5.7f, -4), new(1.4f, 1.1f, 1.6f));
        Ball(mesh, Black, new(0, 6.2f, -5.4f), new(0.55f));
        Pair(mesh, Black, new(2.7f, 6, -1.4f), new(0.6f, 2.2f, 1.2f));
        Pair(mesh, Black, new(1.1f, 7.4f, -3.7f), new(0.38f));
        Pair(mesh, White, new(1.4f, 0.7f, -2.6f), new(0.9f, 0.7f, 1.6f));
    }

    private static void Cactus(MeshData mesh)
    {
        Solids.Box(mesh, Brown, new Vector3(0, 1.5f, 0), new Vector3(4.2f, 3, 4.2f), 0.9f);
        Ball(mesh, Green, new(0, 6, 0), new(1.6f, 4, 1.6f));
        Pair(mesh, Green, new(1.9f, 5.3f, 0), new(1.5f, 0.75f, 0.75f));
        Pair(mesh, Green, new(2.9f, 6.5f, 0), new(0.8f, 1.7f, 0.8f));
        Ball(mesh, Red, new(0, 10, 0), new(0.9f, 0.6f, 0.9f));
    }

    private static void Racer(MeshData mesh)
    {
        Ball(mesh, Black, new(0, 0.3f, 0), new(2.8f, 0.4f, 2.8f));
        Pair(mesh, Red, new(0.8f, 1.6f, 0), new(0.75f, 1.5f, 0.8f));
        Ball(mesh, Red, new(0, 3.7f, 0), new(1.6f, 1.8f, 1.2f));
        Pair(mesh, White, new(1.9f, 3.6f, 0), new(0.55f, 1.3f, 0.6f));
        Ball(mesh, White, new(0, 7.7f, 0), new(2.8f));
        Ball(mesh, Red, new(0, 7.8f, 0), new(0.9f, 2.85f, 2.85f));
        Ball(mesh, Black, new(0, 7.6f, -1.3f), new(2.3f, 1.2f, 1.9f));
    }

    private static void Tree(MeshData mesh)
    {
        var upright = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateScale(1, 1, 0.25f);
        for (int tier = 0; tier < 3; tier++)
        {
            float top = -1.6f * tier;
            Solids.Lathe(mesh, Green, upright, [new(top, 0.01f), new(top - 3, 1.7f + 0.6f * tier), new(top - 3, 0.01f)], 14);
        }

        Solids.Box(mesh, White, new Vector3(0, -6.7f, 0), new Vector3(2.4f, 1.1f, 0.4f), 0.1f);
    }

    private static void Dice(MeshData mesh)
    {
        Die(White, Black, Matrix4x4.CreateRotationZ(0.5f) * Matrix4x4.CreateTranslation(-1.5f, -1.4f, 0));
        Die(Red, White, Matrix4x4.CreateRotationZ(-0.3f) * Matrix4x4.CreateTranslation(1.7f, -3.2f, 0));

        void Die(string material, string pips, Matrix4x4 place)
        {
            Solids.Box(mesh, material, place, new Vector3(3.2f), 0.5f);
            foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(0, 0), (-1, -1), (1, 1), (-1, 1), (1, -1)])
                Ball(mesh, pips, Vector3.Transform(new Vector3(x * 0.8f, y * 0.8f, -1.5f), place), new(0.32f));
        }
    }

    private static void Cherries(MeshData mesh)
    {
        Pair(mesh, Red, new(1.7f, -4.6f, 0), new(1.65f));
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
            Solids.Tube(mesh, Green, [new(0, 0, 0), new(side * 1.1f, -1.4f, 0), new(side * 1.6f, -3.3f, 0)], 0.3f, 0.3f, 6);
        Ball(mesh, Green, new(1.4f, 0.1f, 0), new(1.5f, 0.6f, 0.2f));
    }

    // Few segments and sharp creases make its facets.
    private static void Globe(MeshData mesh) =>
        Solids.Lathe(
            mesh,
            "Chrome",
            Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateScale(2.8f) * Matrix4x4.CreateTranslation(0, -2.8f, 0),
            Meridian(),
            16,
            5f
        );

    private static void Pair(MeshData mesh, string material, Vector3 right, Vector3 radii)
    {
        Ball(mesh, material, right, radii);
        Ball(mesh, material, right with { X = -right.X }, radii);
    }

    private static void Ball(MeshData mesh, string material, Vector3 centre, Vector3 radii) =>
        Solids.Lathe(mesh, material, Matrix4x4.CreateScale(radii) * Matrix4x4.CreateTranslation(centre), Meridian(), 16, 80f);

    private static Vector2[] Meridian() =>
        [.. Enumerable.Range(0, 11).Select(i => new Vector2(MathF.Cos(i * MathF.PI / 10), MathF.Sin(i * MathF.PI / 10)))];
}
