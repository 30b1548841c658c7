using Movaria.Roads.Description;
using static Movaria.City.Buildings.Shell;

namespace Movaria.City.Buildings;

/// <summary>A detached house with garage, porch and drive; behind it a garden somebody uses.</summary>
internal static class Villa
{
    public const float Plot = 20,
        Depth = 34;

    /// <param name="plot">Origin in the middle of the street side, looking into the plot.</param>
    public static (Footprint House, float Height) Build(CityChunk chunk, Frame plot, int seed)
    {
        var (fine, coarse, ground) = (chunk.FineBuilder, chunk.CoarseBuilder, chunk.GroundBuilder);
        var dice = new Dice(seed);
        float wide = dice.Between(9, 11.5f),
            deep = dice.Between(8, 10),
            setback = dice.Between(6, 8.5f),
            garageSide = dice.Chance(.5f) ? 1 : -1;
        var left = -wide / 2 - garageSide * 1.8f;
        var f = Footprint.Box(plot, left, left + wide, setback, setback + deep);
        int storeys = dice.Whole(1, 2),
            shift = dice.Whole(0, 50);
        var tint = dice.Pick(chunk.Style.Suburb);
        var isUsual = dice.Chance(.72f);
        var facade =
            chunk.Style.Houses == HouseStyle.HalfTimbered
                ? isUsual
                    ? "FacadeTimber"
                    : "FacadeOldTown"
                : isUsual
                    ? "FacadeSuburb"
                    : "FacadeBrick";
        var roof = dice.Pick(dice.Chance(.35f) ? chunk.Style.Roof : chunk.Style.RoofDark);
        float top = .45f + storeys * 2.9f,
            pitch = dice.Between(.5f, .8f);
        var hip = dice.Chance(.4f);
        var isWooden = chunk.Style.Houses == HouseStyle.Wooden;
        if (chunk.Style.Houses == HouseStyle.HalfTimbered)
            pitch *= 1.6f;
        // Half of the houses turn a second gable to the street.
        var wing = !hip && dice.Chance(.55f) && !isWooden ? Wing(setback + deep * .5f) : (Footprint?)null;
        foreach (var mesh in new[] { fine, coarse })
        {
            mesh.Tint = tint;
            for (var side = 0; side < 4; side++)
                Wall(mesh, facade, f[side], f[side + 1], .45f, top, storeys, 3, shift);
            if (hip)
                HipRoof(mesh, f, top, pitch, .6f, roof);
            else
                GableRoof(mesh, f, top, pitch, .6f, roof, "Plaster", tint);
            if (wing is not { } w)
                continue;
            mesh.Tint = tint;
            // Only its roof runs on into the house: two walls in one plane would shred each other's windows.
            var front = Wing(setback + .05f);
            for (var side = 0; side < 4; side++)
                Wall(mesh, facade, front[side], front[side + 1], .45f, top, storeys, 3, shift + 9);
            GableRoof(mesh, w, top, pitch * 1.2f, .4f, roof, "Plaster", tint);
        }
        chunk.Occlude(f, top);
        if (wing is { } gabled)
            chunk.Enclosures.Add(new BuildingCollider(gabled, top));
        fine.Tint = new Vector3(.6f);
        for (var side = 0; side < 4; side++)
            Blank(fine, "Concrete", f[side], f[side + 1], 0, .45f);
        var path = garageSide > 0 ? left + wide * .72f : left + wide * .28f;
        if (isWooden)
            Porch.Veranda(chunk, plot, left, left + wide, setback, path, roof);
        Entrance(fine, plot, path, setback, isWooden, ref dice);
        Garage(chunk, plot, garageSide > 0 ? left + wide : left - 3.8f, setback + 1.2f, tint, roof);
        fine.Tint = new Vector3(.9f, .8f, .75f);
        fine.Box(
            "Brick",
            plot,
            new Vector3(left + wide * .3f, top, setback + deep * .6f),
            new Vector3(left + wide * .3f + .8f, top + deep / 2 * pitch + .9f, setback + deep * .6f + .6f)
        );

        fine.Tint = Vector3.One;
        var drive = garageSide > 0 ? left + wide + 1.9f : left - 1.9f;
        ground.Patch("Pavement", plot, drive - 1.6f, drive + 1.6f, 0, setback + 1.2f, .145f);
        ground.Patch("Pavement", plot, path - .6f, path + .6f, 0, setback, .145f);
        Front(chunk, plot, drive, path, ref dice);
        Garden(chunk, plot, setback + deep, ref dice);
        return (f, top + deep / 2 * pitch);

        Footprint Wing(float back)
        {
            var (from, to) = garageSide > 0 ? (0, wide * .48f) : (wide * .52f, wide);
            return Footprint.Box(plot, left + from, left + to, setback - 2.2f, back).Turned(1);
        }
    }

    private static void SolidBox(CityChunk chunk, string material, Frame plot, Vector3 low, Vector3 high)
    {
        chunk.FineBuilder.Box(material, plot, low, high);
        chunk.Enclose(plot, low, high);
    }

    private static void Entrance(MeshBuilder mesh, Frame plot, float x, float front, bool isInPorch, ref Dice dice)
    {
        mesh.Tint = Vector3.One;
        mesh.Box("Concrete", plot, new Vector3(x - 1.5f, .1f, front - 1.6f), new Vector3(x + 1.5f, .42f, front));
        mesh.Tint = dice.Pick(Palette.Door);
        mesh.Box("Wood", plot, new Vector3(x - .5f, .42f, front - .06f), new Vector3(x + .5f, 2.5f, front));
        if (isInPorch)
            return;
        mesh.Tint = new Vector3(.88f);
        foreach (var side in new[] { -1.35f, 1.35f })
            mesh.Box("PaintedMetal", plot, new Vector3(x + side - .08f, .42f, front - 1.5f), new Vector3(x + side + .08f, 2.75f, front - 1.34f));
        mesh.Box("PaintedMetal", plot, new Vector3(x - 1.65f, 2.75f, front - 1.75f), new Vector3(x + 1.65f, 2.95f, front), bottom: true);
    }

    private static void Garage(CityChunk chunk, Frame plot, float left, float front, Vector3 wall, Vector3 roof)
    {
        var mesh = chunk.FineBuilder;
        mesh.Tint = wall;
        SolidBox(chunk, "Plaster", plot, new Vector3(left, 0, front), new Vector3(left + 3.8f, 2.8f, front + 6));
        mesh.Tint = new Vector3(.82f, .82f, .80f);
        for (var i = 0; i < 5; i++)
            mesh.Box(
                "PaintedMetal",
                plot,
                new Vector3(left + .45f, .15f + i * .44f, front - .05f),
                new Vector3(left + 3.35f, .55f + i * .44f, front)
            );
        mesh.Tint = roof;
        mesh.Box("RoofTiles", plot, new Vector3(left - .2f, 2.8f, front - .3f), new Vector3(left + 4, 2.98f, front + 6.2f), bottom: true);
    }

    /// <summary>Hedge, picket fence or open lawn; a letter box at the kerb.</summary>
    private static void Front(CityChunk chunk, Frame plot, float drive, float path, ref Dice dice)
    {
        var mesh = chunk.FineBuilder;
        var kind = dice.Whole(0, 2);
        float half = Plot / 2,
            x = -half + .3f;
        foreach (var (centre, gap) in new[] { (drive, 1.9f), (path, .9f) }.OrderBy(g => g.Item1).Append((half + 1, 1.3f)))
        {
            var end = centre - gap;
            if (end > x + .5f && kind == 0)
                SolidBox(chunk, "Hedge", plot, new Vector3(x, .1f, .35f), new Vector3(end, 1.05f, 1.05f));
            if (end > x + .5f && kind == 1)
            {
                chunk.Enclose(plot, new Vector3(x, 0, .4f), new Vector3(end, .95f, .7f));
                mesh.Tint = new Vector3(.9f, .9f, .87f);
                for (var p = x; p < end; p += .24f)
                    mesh.Box("PaintedMetal", plot, new Vector3(p, .1f, .4f), new Vector3(p + .10f, .95f, .44f));
                foreach (var y in new[] { .35f, .72f })
                    mesh.Box("PaintedMetal", plot, new Vector3(x, y, .44f), new Vector3(end, y + .08f, .48f), bottom: true);
                mesh.Tint = Vector3.One;
            }
            x = centre + gap;
        }
        mesh.Tint = new Vector3(.16f, .18f, .2f);
        mesh.Box("PaintedMetal", plot, new Vector3(drive - 2.4f, 0, .1f), new Vector3(drive - 2.3f, 1, .2f));
        mesh.Box("PaintedMetal", plot, new Vector3(drive - 2.46f, 1, -.08f), new Vector3(drive - 2.24f, 1.24f, .38f), bottom: true);
        mesh.Tint = Vector3.One;
        SolidBox(chunk, "Hedge", plot, new Vector3(half - .3f, .1f, 3), new Vector3(half + .3f, 1.7f, Depth - 1));
    }

    private static void Garden(CityChunk chunk, Frame plot, float back, ref Dice dice)
    {
        var (mesh, ground) = (chunk.FineBuilder, chunk.GroundBuilder);
        ground.Patch("Forecourt", plot, -4, 4, back, back + 2.6f, .145f);
        mesh.Tint = dice.Pick(Palette.Door);
        mesh.Tube("Fabric", plot.At(1.5f, 2.2f, back + 1.5f), plot.At(1.5f, 2.7f, back + 1.5f), 1.5f, .05f, 8, cap: false);
        mesh.Tint = Vector3.One;
        mesh.Tube("Steel", plot.At(1.5f, .1f, back + 1.5f), plot.At(1.5f, 2.6f, back + 1.5f), .03f, .03f, 5);
        mesh.Box("Wood", plot, new Vector3(.9f, .75f, back + 1), new Vector3(2.1f, .8f, back + 2), bottom: true);
        if (Depth - back < 11)
            return;
        var x = dice.Between(-4, 2);
        if (dice.Chance(.42f))
        {
            ground.Patch("Kerb", plot, x - .7f, x + 7.7f, back + 4.3f, back + 9.7f, .15f);
            ground.Patch("Pool", plot, x, x + 7, back + 5, back + 9, .16f);
        }
        else if (dice.Chance(.5f))
        {
            mesh.Tint = dice.Pick(chunk.Style.Suburb) * .8f;
            SolidBox(chunk, "Wood", plot, new Vector3(x, .1f, back + 6), new Vector3(x + 3.2f, 2.2f, back + 8.6f));
            mesh.Tint = new Vector3(.4f);
            mesh.Box("RoofTiles", plot, new Vector3(x - .2f, 2.2f, back + 5.8f), new Vector3(x + 3.4f, 2.4f, back + 8.8f), bottom: true);
        }
        else
        {
            mesh.Tint = new Vector3(.12f, .22f, .42f);
            mesh.Tube("Fabric", plot.At(x + 2, .75f, back + 6), plot.At(x + 2, .8f, back + 6), 1.9f, 1.9f, 16);
            mesh.Tint = new Vector3(.10f);
            for (var i = 0; i < 6; i++)
                mesh.Tube(
                    "PaintedMetal",
                    plot.At(x + 2 + MathF.Cos(i * 1.047f) * 1.8f, .1f, back + 6 + MathF.Sin(i * 1.047f) * 1.8f),
                    plot.At(x + 2 + MathF.Cos(i * 1.047f) * 1.8f, .75f, back + 6 + MathF.Sin(i * 1.047f) * 1.8f),
                    .03f,
                    .03f,
                    4
                );
        }
        mesh.Tint = Vector3.One;
    }
}
