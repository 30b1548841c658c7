/*
 * Builds one block of flats into a chunk and returns the height of its top, which the caller uses
 * for the collider. Build draws look, tint and storeys from the lot's seed, puts the same walls
 * and roof into the fine and the coarse mesh, and then adds doors, trim, balconies and rooftop
 * clutter to the fine one. Roof, Trim and Canopy are its helpers. Tint is state on the mesh
 * builder, so the code sets it before drawing and puts it back to white afterwards.
 */
using Movaria.City.Signs;
using Movaria.City.Surfaces;
using static Movaria.City.Buildings.Shell;

namespace Movaria.City.Buildings;

/// <summary>Flats and lofts in closed rows: brick, stone or concrete, three to eight storeys, shops below.</summary>
internal static class Apartments
{
    /// <summary>
    /// Tints is a function of the style, so that one table serves cities with different colours.
    /// IsSouthern brings a pitched tiled roof and balconies on every house, and rules out trim,
    /// fire escapes and rooftop clutter; IsOld matters in Build only without it.
    /// </summary>
    internal readonly record struct Look(
        string Facade,
        Func<CityStyle, Vector3[]> Tints,
        string Blank,
        float Bay,
        bool IsOld,
        bool IsSouthern = false
    );

    internal static readonly Dictionary<string, Look> Looks = new()
    {
        ["brick"] = new("FacadeBrick", style => style.Brick, "Brick", 3, true),
        ["loft"] = new("FacadeLoft", style => style.Brick, "Brick", 3.9f, true),
        ["painted"] = new("FacadeBrick", style => style.Rows, "Brick", 3, true),
        ["deco"] = new("FacadeDeco", style => style.Stone, "Stone", 3.3f, true),
        ["grid"] = new("FacadeGrid", style => style.Concrete, "Concrete", 3.6f, false),
        ["band"] = new("FacadeBand", style => style.Concrete, "Concrete", 3.2f, false),
        // Iron balconies at every window, and tiles on the roof.
        ["southern"] = new("FacadeOldTown", style => style.OldTown, "Plaster", 3, true, IsSouthern: true),
        ["granite"] = new("FacadeStone", style => style.Stone, "Stone", 3.1f, true, IsSouthern: true),
        ["greystone"] = new("FacadeStone", style => style.Stone, "Stone", 3.2f, true),
    };

    public static float Build(CityChunk chunk, Lot lot, int lowest, int highest, bool shops, SignAtlas signs)
    {
        const float storey = 3.25f;
        var (fine, coarse) = (chunk.FineBuilder, chunk.CoarseBuilder);
        var dice = new Dice(lot.Seed);
        var f = lot.Site;
        var look = dice.Pick(chunk.Style.Flats);
        var tint = dice.Pick(look.Tints(chunk.Style));
        // Counts the storeys above the ground floor, so the house has one more in all.
        int storeys = dice.Whole(lowest, highest),
            shift = dice.Whole(0, 40);
        // Without shops the ground floor takes 3.55 m, so with four storeys above it the top is
        // 16.55 m over the kerb.
        float ground = shops ? ShopFront.TopOf(lot, 4.1f) : storey + .3f,
            top = StreetSurface.KerbHeight + ground + storeys * storey;
        // Nothing in this loop draws from the dice, so both meshes get the same house and the
        // draws below don't depend on how many meshes there are.
        foreach (var mesh in new[] { fine, coarse })
        {
            for (var side = 0; side < 4; side++)
            {
                Vector2 a = f[side],
                    b = f[side + 1];
                mesh.Tint = tint;
                // A party wall is closed by the neighbour, so it gets plain material from the
                // ground to the top and neither windows nor shops.
                if (lot.IsParty(side))
                {
                    Blank(mesh, look.Blank, a, b, 0, top);
                    continue;
                }
                Wall(mesh, look.Facade, a, b, ground, top, storeys, look.Bay, shift);
                // Sides that face a street come first, counted from the front, so side <
                // StreetSides picks them. Other open sides keep windows on the ground floor even
                // when there are shops.
                if (shops && side < lot.StreetSides)
                    ShopFront.Glaze(mesh, f.Turned(side), ground, lot.Seed + side);
                else
                    Wall(mesh, look.Facade, a, b, StreetSurface.KerbHeight - .1f, ground, 1, look.Bay, shift + 7);
            }
            mesh.Tint = Vector3.One;
            // The remainder serves as an index, so a southern house needs a seed that isn't
            // negative and a style with at least one roof colour.
            if (look.IsSouthern)
                Roof(mesh, f, lot.IsCorner, top, chunk.Style.Roof[lot.Seed % chunk.Style.Roof.Length], tint);
            else
                FlatRoof(mesh, f, top, .9f, look.Blank);
        }
        for (var side = 0; side < lot.StreetSides; side++)
        {
            // Turning the footprint makes this side the front, so the helpers need to handle only
            // the side from A to B.
            var front = f.Turned(side);
            HouseFront.Pipe(fine, front, top);
            if (!look.IsSouthern)
                Trim(fine, front, look.IsOld, ground, top, tint);
            if (shops)
                ShopFront.Dress(chunk, front, ground, signs, lot.Seed + side);
            else
            {
                // The dice go by reference, so that each helper carries on the same sequence;
                // reordering these calls changes the house.
                HouseFront.Door(fine, front, front.Width / 2, StreetSurface.KerbHeight, ref dice);
                Canopy(fine, front, dice.Pick(Palette.Door));
            }
            // An old house with more than two storeys has a fire escape in 40% of cases, balconies
            // in 36% (.6 of the rest) and neither in 24%. Lower or newer ones have balconies in
            // 60%.
            if (look.IsSouthern)
                HouseFront.Balconies(fine, front, ground, storey, storeys, .9f, ref dice);
            else if (look.IsOld && storeys > 2 && dice.Chance(.4f))
                HouseFront.FireEscape(fine, front, ground, storey, storeys, ref dice);
            else if (dice.Chance(.6f))
                HouseFront.Balconies(fine, front, ground, storey, storeys, .4f, ref dice);
        }
        if (!look.IsSouthern)
            Rooftop.Clutter(fine, f, top, ref dice, look.IsOld);
        fine.Tint = Vector3.One;
        chunk.Occlude(f, top);
        return top;
    }

    private static void Roof(MeshBuilder mesh, Footprint f, bool isCorner, float eaves, Vector3 tiles, Vector3 wall)
    {
        // A corner house shows two sides to the street, so its roof slopes on all sides; in a row,
        // gables close the ends towards the neighbours.
        if (isCorner)
            HipRoof(mesh, f, eaves, .36f, .8f, tiles);
        else
            GableRoof(mesh, f, eaves, .36f, .8f, tiles, "Plaster", wall);
        mesh.Tint = Vector3.One;
    }

    private static void Trim(MeshBuilder mesh, Footprint f, bool isOld, float ground, float top, Vector3 tint)
    {
        // Halfway to white, so a tint of .6 gives trim of .8 that stands out from the wall.
        mesh.Tint = Vector3.Lerp(tint, Vector3.One, .5f);
        if (isOld)
        {
            // The two bands meet at top + .15 and together form a cornice from top - .3 to top +
            // .95.
            Ledge(mesh, "Plaster", f.A, f.B, top + .15f, top + .95f, .55f);
            Ledge(mesh, "Plaster", f.A, f.B, top - .3f, top + .15f, .25f);
        }
        else
            Ledge(mesh, "Plaster", f.A, f.B, top + .6f, top + .95f, .12f);
        Ledge(mesh, "Plaster", f.A, f.B, ground - .1f, ground + .22f, .22f);
        mesh.Tint = new Vector3(.5f, .48f, .46f);
        Ledge(mesh, "Plaster", f.A, f.B, 0, .5f, .05f);
        mesh.Tint = Vector3.One;
    }

    /// <summary>A fabric roof from the door to the kerb, as hotels and better houses have.</summary>
    private static void Canopy(MeshBuilder mesh, Footprint f, Vector3 colour)
    {
        // The origin is the middle of the front, where Build also puts the door; move one and the
        // other must follow. Negative z points to the street, so the ridge runs 2.6 m outwards at
        // 3.4 m, with edges at 2.8 m.
        var frame = f.OnFront(f.Width / 2, 0);
        mesh.Tint = colour;
        Vector3 P(float x, float y, float z) => frame.At(x, y, z);
        mesh.Quad("Fabric", P(-1.2f, 2.8f, -2.6f), P(0, 3.4f, -2.6f), P(0, 3.4f, 0), P(-1.2f, 2.8f, 0));
        mesh.Quad("Fabric", P(0, 3.4f, -2.6f), P(1.2f, 2.8f, -2.6f), P(1.2f, 2.8f, 0), P(0, 3.4f, 0));
        mesh.Triangle("Fabric", P(-1.2f, 2.8f, -2.6f), P(0, 3.4f, -2.6f), P(1.2f, 2.8f, -2.6f));
        mesh.Tint = new Vector3(.75f, .62f, .30f);
        // The posts stand .1 m inside the edges of the fabric. It is 2.85 m high there, so posts
        // of 2.8 m don't poke through.
        foreach (var x in new[] { -1.1f, 1.1f })
            mesh.Tube("PaintedMetal", P(x, .13f, -2.5f), P(x, 2.8f, -2.5f), .035f, .035f, 6, cap: false);
        mesh.Tint = Vector3.One;
    }
}
