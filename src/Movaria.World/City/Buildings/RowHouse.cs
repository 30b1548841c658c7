using Movaria.City.Surfaces;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Buildings;

/// <summary>A narrow brick house of the Capitol rows: painted front, bay window, stone steps, a turret at the corner.</summary>
internal static class RowHouse
{
    public const float Garden = 3.6f;
    private const float Storey = 3.2f,
        Base = 1.05f;

    public static float Build(CityChunk chunk, Lot lot)
    {
        var (fine, coarse) = (chunk.FineBuilder, chunk.CoarseBuilder);
        var dice = new Dice(lot.Seed);
        var f = lot.Site;
        // Some fronts keep their brick, others have been painted for a century.
        var isPainted = dice.Chance(.55f);
        var (facade, blank, tints) =
            !isPainted ? ("FacadeBrick", "Brick", chunk.Style.Brick)
            : chunk.Style.HasOutsideStairs ? ("FacadeStone", "Stone", chunk.Style.Stone)
            : ("FacadePainted", "Plaster", chunk.Style.Rows);
        var tint = dice.Pick(tints);
        int storeys = dice.Chance(.3f) ? 2 : 3,
            shift = dice.Whole(0, 40);
        float top = Base + storeys * Storey + .2f;
        var bayOnLeft = dice.Chance(.5f);
        foreach (var mesh in new[] { fine, coarse })
        {
            mesh.Tint = tint;
            for (var side = 0; side < 4; side++)
            {
                if (lot.IsParty(side))
                {
                    Blank(mesh, "Brick", f[side], f[side + 1], 0, top + .9f);
                    continue;
                }
                Wall(mesh, facade, f[side], f[side + 1], Base, top, storeys, 2.9f, shift);
                Blank(mesh, blank, f[side], f[side + 1], 0, Base);
            }
            mesh.Tint = Vector3.One;
            FlatRoof(mesh, f, top, .4f, "Brick");
            for (var side = 0; side < lot.StreetSides; side++)
                if (f.Turned(side) is { Width: > 5 } front)
                    Bay(mesh, front, bayOnLeft, top, storeys, tint, shift, lot.IsCorner && side == 0, facade, blank);
        }
        for (var side = 0; side < lot.StreetSides; side++)
        {
            var front = f.Turned(side);
            Cornice(fine, front, top, tint);
            HouseFront.Pipe(fine, front, top - .45f);
            if (side == 0 && chunk.Style.HasOutsideStairs)
                HouseFront.CurvedStair(fine, front, bayOnLeft ? front.Width - 1.5f : 1.5f, Base, Base + Storey, ref dice);
            else if (side == 0)
                Steps(fine, front, bayOnLeft ? front.Width - 1.3f : 1.3f, ref dice);
            Fence(chunk, front, bayOnLeft ? front.Width - 1.3f : 1.3f, ref dice);
        }
        if (dice.Chance(.5f))
            Rooftop.Clutter(fine, f, top, ref dice);
        fine.Tint = Vector3.One;
        chunk.Occlude(f, top);
        return top;
    }

    /// <summary>Three windows that lean out over the garden, with a roof of their own; a cone where it is a turret.</summary>
    private static void Bay(
        MeshBuilder mesh,
        Footprint f,
        bool onLeft,
        float top,
        int storeys,
        Vector3 tint,
        int shift,
        bool isTurret,
        string facade,
        string blank
    )
    {
        const float half = 1.75f,
            deep = 1.05f;
        Vector2 run = Vector2.Normalize(f.B - f.A),
            outwards = new(run.Y, -run.X),
            middle = f.A + run * (onLeft ? half + .35f : f.Width - half - .35f);
        Vector2 a = middle - run * half,
            b = middle - run * half * .5f + outwards * deep,
            c = middle + run * half * .5f + outwards * deep,
            d = middle + run * half;
        var head = isTurret ? top + 1.6f : top - .2f;
        mesh.Tint = tint;
        foreach (var (p, q) in new[] { (a, b), (b, c), (c, d) })
        {
            Wall(mesh, facade, p, q, Base, Base + storeys * Storey, storeys, 2.4f, shift + 3);
            Blank(mesh, blank, p, q, 0, Base);
            Blank(mesh, blank, p, q, Base + storeys * Storey, head);
        }
        mesh.Tint = new Vector3(.36f, .38f, .42f);
        var peak = Up(middle + outwards * (isTurret ? .1f : -.1f), head + (isTurret ? 3.6f : 1.1f));
        Vector2 Eave(Vector2 p) => p + (p - middle) * .12f;
        foreach (var (p, q) in new[] { (a, b), (b, c), (c, d) })
            mesh.Triangle("RoofTiles", Up(Eave(p), head - .05f), peak, Up(Eave(q), head - .05f));
        if (isTurret)
            mesh.Triangle("RoofTiles", Up(Eave(d), head - .05f), peak, Up(Eave(a), head - .05f));
        mesh.Tint = Vector3.One;
    }

    private static void Cornice(MeshBuilder mesh, Footprint f, float top, Vector3 tint)
    {
        mesh.Tint = Vector3.Lerp(tint, new Vector3(.95f, .93f, .88f), .7f);
        Ledge(mesh, "Plaster", f.A, f.B, top - .05f, top + .5f, .30f);
        Ledge(mesh, "Plaster", f.A, f.B, top - .45f, top - .05f, .12f);
        for (var x = .3f; x < f.Width - .1f; x += .85f)
        {
            var frame = f.OnFront(x, top);
            mesh.Box("Plaster", frame, new Vector3(-.09f, -.42f, -.27f), new Vector3(.09f, -.04f, 0), bottom: true);
        }
        mesh.Tint = Vector3.One;
    }

    private static void Steps(MeshBuilder mesh, Footprint f, float at, ref Dice dice)
    {
        HouseFront.Door(mesh, f, at, Base, ref dice);
        var frame = f.OnFront(at, 0);
        const int steps = 6;
        for (var i = 0; i < steps; i++)
            mesh.Box("Kerb", frame, new Vector3(-.75f, 0, -.9f - (steps - i) * .3f), new Vector3(.75f, Base * (i + 1) / steps, 0));
        mesh.Tint = new Vector3(.05f);
        foreach (var x in new[] { -.72f, .72f })
        {
            mesh.Tube("PaintedMetal", frame.At(x, Base + .85f, -.9f), frame.At(x, .95f, -2.7f), .025f, .025f, 4, cap: false);
            mesh.Tube("PaintedMetal", frame.At(x, Base, -.9f), frame.At(x, Base + .85f, -.9f), .025f, .025f, 4, cap: false);
            mesh.Tube("PaintedMetal", frame.At(x, .1f, -2.7f), frame.At(x, 1.05f, -2.7f), .035f, .035f, 5);
        }
        mesh.Tint = Vector3.One;
    }

    /// <summary>An iron fence and a bed of shrubs between house and pavement.</summary>
    private static void Fence(CityChunk chunk, Footprint f, float gate, ref Dice dice)
    {
        var mesh = chunk.FineBuilder;
        var frame = f.OnFront(0, StreetSurface.KerbHeight);
        foreach (var (from, to) in new[] { (.1f, gate - .9f), (gate + .9f, f.Width - .1f) })
        {
            if (to - from < .6f)
                continue;
            chunk.Enclose(frame, new Vector3(from, 0, -Garden + .25f), new Vector3(to, .95f, -Garden + 1.3f));
            mesh.Railing(frame.At(from, 0, -Garden + .25f), frame.At(to, 0, -Garden + .25f), height: .95f);
            mesh.Tint = dice.Pick(
                new[] { new Vector3(.9f, 1, .8f), new Vector3(1, .75f, .85f), new Vector3(.8f, .95f, .75f), new Vector3(.95f, .9f, .6f) }
            );
            if (dice.Chance(.75f))
                mesh.Box(
                    "Hedge",
                    frame,
                    new Vector3(from + .1f, -.1f, -Garden + .5f),
                    new Vector3(to - .1f, dice.Between(.35f, .8f), -Garden + 1.3f)
                );
            mesh.Tint = Vector3.One;
        }
    }
}
