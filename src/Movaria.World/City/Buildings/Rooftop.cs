namespace Movaria.City.Buildings;

/// <summary>Machines, stair heads, water tanks and masts: flat roofs are seen from the beltway and from the map.</summary>
internal static class Rooftop
{
    public static void Clutter(MeshBuilder mesh, Footprint f, float height, ref Dice dice, bool isOld = false)
    {
        var frame = f.InMiddle(height);
        float wide = f.Width * .32f,
            deep = f.Depth * .30f;
        mesh.Tint = new Vector3(.8f);
        if (wide > 2.5f)
            mesh.Box("Plaster", frame, new Vector3(-wide * .5f, 0, -.2f), new Vector3(-wide * .5f + 3.2f, 2.6f, deep));
        for (var i = dice.Whole(1, 3); i > 0; i--)
        {
            float x = dice.Between(-wide, wide),
                z = dice.Between(-deep, deep * .2f),
                size = dice.Between(.7f, 1.3f);
            mesh.Tint = new Vector3(dice.Between(.55f, .8f));
            mesh.Box("PaintedMetal", frame, new Vector3(x - size, .25f, z - size * .6f), new Vector3(x + size, 1.3f, z + size * .6f), bottom: true);
            mesh.Tint = new Vector3(.12f);
            mesh.Tube("PaintedMetal", frame.At(x, 1.3f, z), frame.At(x, 1.38f, z), size * .42f, size * .42f, 10);
        }
        mesh.Tint = Vector3.One;
        if (isOld && wide > 2.5f && dice.Chance(.42f))
            WaterTank(mesh, frame.At(wide * .5f, 0, deep * .3f));
        else if (dice.Chance(.25f))
            mesh.Tube("Steel", frame.At(wide, 0, deep), frame.At(wide, dice.Between(3, 6), deep), .05f, .02f, 5);
    }

    private static void WaterTank(MeshBuilder mesh, Vector3 foot)
    {
        mesh.Tint = new Vector3(.25f, .24f, .23f);
        foreach (var (x, z) in new[] { (-1f, -1f), (-1, 1), (1, 1), (1, -1) })
            mesh.Tube("PaintedMetal", foot + new Vector3(x, 0, z), foot + new Vector3(x * .95f, 3, z * .95f), .09f, .09f, 4, cap: false);
        mesh.Tint = new Vector3(.62f, .50f, .42f);
        mesh.Tube("Wood", foot + new Vector3(0, 2.9f, 0), foot + new Vector3(0, 6, 0), 1.55f, 1.5f, 14, cap: false);
        mesh.Tint = new Vector3(.32f, .30f, .29f);
        mesh.Tube("PaintedMetal", foot + new Vector3(0, 6, 0), foot + new Vector3(0, 7, 0), 1.7f, .1f, 14);
        mesh.Tint = Vector3.One;
    }
}
