using static Movaria.City.Buildings.Shell;

namespace Movaria.City.Buildings;

/// <summary>Sheds, tanks, chimneys and container stacks of the industrial estate and the harbour.</summary>
internal static class Works
{
    public static float Shed(MeshBuilder fine, MeshBuilder coarse, Frame frame, float wide, float deep, int seed)
    {
        var dice = new Dice(seed);
        var f = Footprint.Box(frame, -wide / 2, wide / 2, 0, deep);
        var tint = dice.Pick(Palette.Industrial);
        float height = dice.Between(7.5f, 11);
        var teeth = dice.Chance(.4f);
        foreach (var mesh in new[] { fine, coarse })
        {
            mesh.Tint = tint;
            for (var side = 0; side < 4; side++)
            {
                Wall(mesh, "FacadeFactory", f[side], f[side + 1], height - 4.2f, height, 1, 4.5f);
                Blank(mesh, "Corrugated", f[side], f[side + 1], 0, height - 4.2f);
            }
            if (teeth)
                Teeth(mesh, frame, wide, deep, height, tint);
            else
            {
                mesh.Tint = new Vector3(.62f);
                FlatRoof(mesh, f, height, .5f, "Corrugated");
            }
        }
        fine.Tint = new Vector3(.5f);
        for (var side = 0; side < 4; side++)
            Ledge(fine, "Concrete", f[side], f[side + 1], 0, .9f, .08f);
        for (var x = -wide / 2 + 5; x < wide / 2 - 4; x += 9)
        {
            fine.Tint = dice.Pick(Palette.Container);
            for (var i = 0; i < 8; i++)
                fine.Box("PaintedMetal", frame, new Vector3(x - 2, .1f + i * .52f, -.09f), new Vector3(x + 2, .58f + i * .52f, 0));
            fine.Tint = new Vector3(.9f, .7f, .1f);
            foreach (var side in new[] { -2.35f, 2.2f })
                fine.Tube("PaintedMetal", frame.At(x + side, 0, -.6f), frame.At(x + side, 1.1f, -.6f), .09f, .09f, 8);
        }
        fine.Tint = Vector3.One;
        if (dice.Chance(.35f))
            Chimney(fine, frame.At(-wide / 2 + 3, 0, deep + 4), dice.Between(22, 34));
        if (dice.Chance(.5f))
            for (var i = 0; i < 3; i++)
                Tank(fine, frame.At(wide / 2 - 4 - i * 6.2f, 0, deep + 4.5f), 2.6f, dice.Between(6, 9));
        return height;
    }

    public static void Containers(MeshBuilder mesh, Frame frame, int rows, int columns, int seed)
    {
        var dice = new Dice(seed);
        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        for (var level = dice.Whole(0, 3); level > 0; level--)
        {
            mesh.Tint = dice.Pick(Palette.Container);
            Vector3 low = new(column * 2.7f, .12f + (level - 1) * 2.6f, row * 13f),
                high = low + new Vector3(2.44f, 2.59f, 12.2f);
            mesh.Box("Corrugated", frame, low, high);
        }
        mesh.Tint = Vector3.One;
    }

    private static void Teeth(MeshBuilder mesh, Frame frame, float wide, float deep, float height, Vector3 tint)
    {
        var count = Math.Max(2, (int)(wide / 9));
        for (var i = 0; i < count; i++)
        {
            float x0 = -wide / 2 + wide * i / count,
                x1 = x0 + wide / count,
                rise = 3.2f;
            Vector3 P(float x, float y, float z) => frame.At(x, height + y, z);
            mesh.Tint = new Vector3(.55f);
            mesh.Quad("Corrugated", P(x0, rise, 0), P(x0, rise, deep), P(x1, 0, deep), P(x1, 0, 0));
            mesh.Tint = Vector3.One;
            mesh.Quad("WindowGlass", P(x0, 0, deep), P(x0, rise, deep), P(x0, rise, 0), P(x0, 0, 0));
            mesh.Tint = tint;
            mesh.Triangle("Corrugated", P(x0, 0, 0), P(x0, rise, 0), P(x1, 0, 0));
            mesh.Triangle("Corrugated", P(x1, 0, deep), P(x0, rise, deep), P(x0, 0, deep));
        }
    }

    private static void Tank(MeshBuilder mesh, Vector3 foot, float radius, float height)
    {
        mesh.Tint = new Vector3(.82f, .83f, .82f);
        mesh.Tube("PaintedMetal", foot, foot + new Vector3(0, height, 0), radius, radius, 24, cap: false);
        mesh.Tube("PaintedMetal", foot + new Vector3(0, height, 0), foot + new Vector3(0, height + .8f, 0), radius, .3f, 24);
        mesh.Tint = Vector3.One;
    }

    private static void Chimney(MeshBuilder mesh, Vector3 foot, float height)
    {
        mesh.Tint = new Vector3(.95f, .85f, .8f);
        mesh.Tube("Brick", foot, foot + new Vector3(0, height, 0), 1.7f, 1.05f, 18);
        mesh.Tint = new Vector3(.85f, .1f, .08f);
        foreach (var y in new[] { .80f, .92f })
            mesh.Tube("PaintedMetal", foot + new Vector3(0, height * y, 0), foot + new Vector3(0, height * y + 1, 0), 1.28f, 1.24f, 18);
        mesh.Tint = Vector3.One;
    }
}
