using Movaria.City.Signs;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Buildings;

/// <summary>Offices and hotels of downtown: a base that fills the lot, and a tower that steps back from it.</summary>
internal static class Tower
{
    private const float Storey = 3.7f,
        Lobby = 5.6f,
        ShopHeight = 4;

    internal readonly record struct Look(
        string Facade,
        Func<CityStyle, Vector3[]> Tints,
        string Blank,
        float Bay,
        int Sections,
        bool HasCrown,
        float? Ribs = null
    );

    internal static readonly Dictionary<string, Look> Looks = new()
    {
        ["glass"] = new("FacadeGlass", style => style.Glass, "PaintedMetal", 3.1f, 1, false),
        ["deco"] = new("FacadeDeco", style => style.Stone, "Stone", 3.3f, 4, true),
        ["crowned"] = new("FacadeGlass", style => style.Glass, "PaintedMetal", 3.1f, 2, true),
        ["grid"] = new("FacadeGrid", style => style.Concrete, "Concrete", 3.6f, 1, false),
        ["stone"] = new("FacadeStone", style => style.Stone, "Stone", 3.4f, 3, true),
        // Black frames and dark glass, straight up.
        ["steel"] = new("FacadeGlass", _ => Palette.Steel, "PaintedMetal", 3.1f, 1, false, Ribs: .022f),
        ["bundle"] = new("FacadeGlass", _ => Palette.Steel, "PaintedMetal", 3.1f, 4, true, Ribs: .022f),
        ["band"] = new("FacadeBand", style => style.Concrete, "Concrete", 3.4f, 2, false),
    };

    /// <param name="storeys">Above the base.</param>
    public static float Build(CityChunk chunk, Lot lot, int storeys, SignAtlas signs)
    {
        var (fine, coarse) = (chunk.FineBuilder, chunk.CoarseBuilder);
        var dice = new Dice(lot.Seed);
        var look = dice.Pick(chunk.Style.Towers);
        var tint = dice.Pick(look.Tints(chunk.Style));
        int shift = dice.Whole(0, 60),
            low = storeys < 5 ? storeys : dice.Whole(2, 4);
        var f = lot.Site;
        var height = Lobby + low * Storey;
        foreach (var mesh in new[] { fine, coarse })
        {
            for (var side = 0; side < 4; side++)
            {
                mesh.Tint = tint;
                if (lot.IsParty(side))
                {
                    Blank(mesh, look.Blank, f[side], f[side + 1], 0, height);
                    continue;
                }
                Wall(mesh, look.Facade, f[side], f[side + 1], Lobby, height, low, look.Bay, shift);
                GroundFloor(mesh, lot, side, look.Blank == "Stone" ? tint : new Vector3(.42f));
            }
            mesh.Tint = Vector3.One;
            FlatRoof(mesh, f, height, 1.1f, look.Blank);
        }
        chunk.Occlude(f, height);
        for (var side = 0; side < lot.StreetSides; side++)
        {
            var front = f.Turned(side);
            fine.Tint = look.Blank == "Stone" ? tint : new Vector3(.5f);
            Ledge(fine, look.Blank, front.A, front.B, Lobby - .25f, Lobby + .35f, .7f);
            Ledge(fine, look.Blank, front.A, front.B, height + .6f, height + 1.15f, .3f);
            fine.Tint = Vector3.One;
            if (HasShops(lot, side))
                ShopFront.Dress(chunk, front, ShopFront.TopOf(lot, ShopHeight), signs, lot.Seed + side);
        }
        if (storeys <= low)
        {
            Rooftop.Clutter(fine, f, height, ref dice);
            return height;
        }

        // The tower keeps clear of its neighbours, so that every side has windows.
        var site = f.Grow(-dice.Between(2.5f, 4));
        if (site.Width < 11 || site.Depth < 11)
            return height;
        var sections = storeys > 12 ? look.Sections : 1;
        for (var section = 0; section < sections; section++)
        {
            var left = storeys - low;
            var here = section == sections - 1 ? left - left / sections * section : left / sections;
            var top = height + here * Storey;
            foreach (var mesh in new[] { fine, coarse })
            {
                mesh.Tint = tint;
                for (var side = 0; side < 4; side++)
                    Wall(mesh, look.Facade, site[side], site[side + 1], height, top, here, look.Bay, shift + section * 13);
                mesh.Tint = Vector3.One;
                FlatRoof(mesh, site, top, 1.2f, look.Blank);
            }
            if (look.Facade == "FacadeGlass")
                Ribs(fine, site, height, top, look.Bay, new Vector3(look.Ribs ?? dice.Between(.25f, .7f)), "PaintedMetal", .14f, .32f);
            else if (look.Blank == "Stone")
                Ribs(fine, site, height, top, look.Bay * 2, tint, "Stone", .7f, .3f);
            chunk.Occlude(site, top);
            height = top;
            if (section < sections - 1 && site.Grow(-2.4f) is { Width: > 9, Depth: > 9 } smaller)
                site = smaller;
        }
        Rooftop.Clutter(fine, site.Grow(-2), height, ref dice);
        if (look.HasCrown && storeys > 14)
            return Crown(fine, coarse, site, height, look.Blank == "Stone", tint, ref dice);
        return height;
    }

    // Most fronts have shops; the others, and the back, a lobby.
    private static bool HasShops(Lot lot, int side) => side < lot.StreetSides && (side + lot.Seed) % 4 != 0;

    private static void GroundFloor(MeshBuilder mesh, Lot lot, int side, Vector3 stone)
    {
        var front = lot.Site.Turned(side);
        var top = ShopFront.TopOf(lot, ShopHeight);
        mesh.Tint = stone;
        Blank(mesh, "Stone", front.A, front.B, top, Lobby);
        mesh.Tint = new Vector3(.05f);
        if (HasShops(lot, side))
            ShopFront.Glaze(mesh, front, top, lot.Seed + side);
        else
            ShopFront.Halls(mesh, front, top, lot.Seed + side);
    }

    private static void Ribs(MeshBuilder mesh, Footprint f, float low, float high, float bay, Vector3 tint, string material, float wide, float deep)
    {
        mesh.Tint = tint;
        for (var side = 0; side < 4; side++)
        {
            var front = f.Turned(side);
            var bays = (int)MathF.Max(1, MathF.Round(front.Width / bay));
            for (var i = 0; i <= bays; i++)
                mesh.Box(material, front.OnFront(front.Width * i / bays, 0), new Vector3(-wide / 2, low, -deep), new Vector3(wide / 2, high + 1, 0));
        }
        mesh.Tint = Vector3.One;
    }

    /// <summary>Stone towers end in a lantern under a green copper roof, glass ones in a lit box; both are landmarks at night.</summary>
    private static float Crown(MeshBuilder fine, MeshBuilder coarse, Footprint f, float height, bool isStone, Vector3 tint, ref Dice dice)
    {
        var inner = f.Grow(-2.6f);
        var glow = dice.Pick(new[] { new Vector3(1, .62f, .30f), new Vector3(.55f, .8f, 1), new Vector3(1, .9f, .75f), new Vector3(1, .5f, .7f) });
        float mast = dice.Between(12, 22),
            tall = isStone ? 7 : 5;
        foreach (var mesh in new[] { fine, coarse })
        {
            mesh.Tint = isStone ? tint : new Vector3(.35f, .37f, .40f);
            for (var side = 0; side < 4; side++)
                if (isStone)
                    Wall(mesh, "FacadeStone", inner[side], inner[side + 1], height, height + tall, 1, 3, 5);
                else
                    Blank(mesh, "PaintedMetal", inner[side], inner[side + 1], height, height + tall);
            if (isStone)
            {
                mesh.Tint = new Vector3(.36f, .62f, .52f);
                var peak = Up(inner.Centre, height + tall + inner.Width * .9f);
                for (var side = 0; side < 4; side++)
                    mesh.Triangle("PaintedMetal", Up(inner[side], height + tall), peak, Up(inner[side + 1], height + tall));
            }
            else
                mesh.Quad(
                    "PaintedMetal",
                    Up(inner.A, height + tall),
                    Up(inner.D, height + tall),
                    Up(inner.C, height + tall),
                    Up(inner.B, height + tall)
                );
            mesh.Tint = glow;
            for (var side = 0; side < 4; side++)
                Ledge(mesh, "Neon", inner[side], inner[side + 1], height + tall - .5f, height + tall - .2f, .12f);
            mesh.Tint = Vector3.One;
            var foot = height + tall + (isStone ? inner.Width * .85f : 0);
            mesh.Tube("Steel", Up(inner.Centre, foot), Up(inner.Centre, foot + mast), .18f, .04f, 6);
        }
        return height + tall;
    }
}
