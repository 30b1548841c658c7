using Movaria.City.Signs;
using Movaria.City.Surfaces;
using Movaria.Roads.Description;
using static Movaria.City.Buildings.Shell;

namespace Movaria.City.Buildings;

/// <summary>A plastered house of the old quay: pitched roof, dormers, a shop or a door.</summary>
internal static class TownHouse
{
    private const float Storey = 3.1f,
        GroundStorey = 3.9f;

    public static float Build(CityChunk chunk, Lot lot, bool shops, SignAtlas signs)
    {
        var (fine, coarse) = (chunk.FineBuilder, chunk.CoarseBuilder);
        var dice = new Dice(lot.Seed);
        var f = lot.Site;
        var isUsual = dice.Chance(.8f);
        var facade = chunk.Style.Houses switch
        {
            HouseStyle.HalfTimbered => isUsual ? "FacadeTimber" : "FacadeOldTown",
            HouseStyle.Wooden => isUsual ? "FacadeSuburb" : "FacadeBrick",
            _ => isUsual ? "FacadeOldTown" : "FacadeBrick",
        };
        var tint = dice.Pick(chunk.Style.OldTown);
        int storeys = dice.Whole(1, 3) + (lot.IsCorner ? 1 : 0),
            shift = dice.Whole(0, 40);
        float ground = shops ? ShopFront.TopOf(lot, GroundStorey) : Storey + .2f,
            top = StreetSurface.KerbHeight + ground + storeys * Storey;
        var pitch =
            dice.Between(.72f, .95f)
            * chunk.Style.Houses switch
            {
                HouseStyle.HalfTimbered => 1.45f,
                HouseStyle.Wooden => .75f,
                _ => 1,
            };
        var roof = dice.Pick(dice.Chance(.75f) ? chunk.Style.Roof : chunk.Style.RoofDark);
        foreach (var mesh in new[] { fine, coarse })
        {
            for (var side = 0; side < 4; side++)
            {
                Vector2 a = f[side],
                    b = f[side + 1];
                // Party walls are blank; they show where the neighbour is lower.
                mesh.Tint = tint;
                if (lot.IsParty(side))
                {
                    Blank(mesh, "Plaster", a, b, 0, top);
                    continue;
                }
                Wall(mesh, facade, a, b, ground, top, storeys, 3, shift);
                if (shops && side < lot.StreetSides)
                    ShopFront.Glaze(mesh, f.Turned(side), ground, lot.Seed + side);
                else
                    Wall(mesh, facade, a, b, StreetSurface.KerbHeight - .1f, ground, 1, 3, shift + 7);
            }
            if (lot.IsCorner)
                HipRoof(mesh, f, top, pitch, .45f, roof);
            else
                GableRoof(mesh, f, top, pitch, .45f, roof, "Plaster", tint);
        }
        for (var side = 0; side < lot.StreetSides; side++)
        {
            var front = f.Turned(side);
            Trim(fine, front, ground, top, tint);
            HouseFront.Pipe(fine, front, top);
            if (shops)
                ShopFront.Dress(chunk, front, ground, signs, lot.Seed + side);
            else
                HouseFront.Door(fine, front, MathF.Max(1.1f, front.Width * dice.Between(.2f, .8f)), StreetSurface.KerbHeight, ref dice);
            if (chunk.Style.Houses == HouseStyle.Wooden && dice.Chance(.6f))
            {
                Porch.Gallery(fine, front, ground + .12f);
                continue;
            }
            FlowerBoxes(fine, front, ground, storeys, ref dice);
            if (chunk.Style.Houses != HouseStyle.HalfTimbered && dice.Chance(.25f))
                HouseFront.Balconies(fine, front, ground, Storey, storeys, .25f, ref dice);
        }
        if (!lot.IsCorner)
            OnTheRoof(fine, f, top, pitch, tint, roof, ref dice);
        fine.Tint = Vector3.One;
        chunk.Occlude(f, top);
        return top;
    }

    private static void Trim(MeshBuilder mesh, Footprint f, float ground, float top, Vector3 tint)
    {
        mesh.Tint = Vector3.Lerp(tint, Vector3.One, .55f);
        Ledge(mesh, "Plaster", f.A, f.B, top - .38f, top + .02f, .38f);
        Ledge(mesh, "Plaster", f.A, f.B, top - .62f, top - .38f, .16f);
        Ledge(mesh, "Plaster", f.A, f.B, ground - .1f, ground + .16f, .20f);
        mesh.Tint = new Vector3(.62f, .58f, .54f);
        Ledge(mesh, "Plaster", f.A, f.B, 0, .55f, .05f);
        mesh.Tint = new Vector3(.30f, .31f, .32f);
        var corner = f.OnFront(f.Width - .18f, 0);
        mesh.Tube("PaintedMetal", corner.At(0, .1f, -.1f), corner.At(0, top - .3f, -.1f), .055f, .055f, 6, cap: false);
        mesh.Tint = Vector3.One;
    }

    private static void FlowerBoxes(MeshBuilder mesh, Footprint f, float ground, int storeys, ref Dice dice)
    {
        if (!dice.Chance(.35f))
            return;
        var colour = dice.Pick(new[] { new Vector3(.85f, .12f, .10f), new Vector3(.90f, .30f, .48f), new Vector3(.95f, .75f, .25f) });
        var bays = (int)MathF.Max(1, MathF.Round(f.Width / 3));
        for (var i = 0; i < bays; i++)
        for (var level = 0; level < Math.Min(storeys, 2); level++)
        {
            var frame = f.OnFront((i + .5f) * f.Width / bays, ground + level * Storey + .5f);
            mesh.Tint = new Vector3(.9f, .88f, .82f);
            mesh.Box("Plaster", frame, new Vector3(-.6f, 0, -.30f), new Vector3(.6f, .2f, -.05f), bottom: true);
            mesh.Tint = Vector3.One;
            mesh.Box("Flowers", frame, new Vector3(-.6f, .16f, -.32f), new Vector3(.6f, .34f, -.04f));
            mesh.Tint = colour;
            for (var k = 0; k < 6; k++)
                mesh.Dome("Fabric", frame.At(-.5f + k * .2f, .30f - k % 2 * .07f, -.20f - k % 2 * .12f), .085f, .10f, 5, 2);
        }
        mesh.Tint = Vector3.One;
    }

    private static void OnTheRoof(MeshBuilder mesh, Footprint f, float eaves, float pitch, Vector3 wall, Vector3 roof, ref Dice dice)
    {
        var frame = f.InMiddle(eaves);
        float half = f.Depth / 2,
            ridge = half * pitch;
        for (var i = dice.Whole(1, 2); i > 0; i--)
        {
            float x = dice.Between(-.35f, .35f) * f.Width,
                z = dice.Between(.1f, .5f) * half;
            mesh.Tint = new Vector3(.9f, .8f, .75f);
            mesh.Box("Brick", frame, new Vector3(x - .45f, ridge * .3f, z - .3f), new Vector3(x + .45f, ridge + 1, z + .3f));
            mesh.Tint = Vector3.One;
            mesh.Box("Kerb", frame, new Vector3(x - .52f, ridge + 1, z - .37f), new Vector3(x + .52f, ridge + 1.1f, z + .37f), bottom: true);
        }
        var dormers = dice.Chance(.6f) ? (int)(f.Width / 4) : 0;
        for (var i = 0; i < dormers; i++)
        {
            float x = (i + .5f) / dormers * f.Width * .8f - f.Width * .4f,
                front = -half * .72f,
                foot = (half + front) * pitch,
                head = foot + 1.6f,
                back = head / pitch - half;
            mesh.Tint = wall;
            mesh.Box("Plaster", frame, new Vector3(x - .75f, foot - .2f, front), new Vector3(x + .75f, head, back));
            mesh.Tint = Vector3.One;
            mesh.Box("PaintedMetal", frame, new Vector3(x - .52f, foot + .25f, front - .04f), new Vector3(x + .52f, head - .15f, front));
            mesh.Box("WindowGlass", frame, new Vector3(x - .44f, foot + .33f, front - .05f), new Vector3(x + .44f, head - .23f, front));
            mesh.Tint = roof;
            Vector3 a = frame.At(x - .95f, head - .05f, front - .25f),
                b = frame.At(x, head + .65f, front - .25f),
                c = frame.At(x + .95f, head - .05f, front - .25f),
                deep = frame.Ahead * (back + .8f - front);
            mesh.Quad("RoofTiles", a + deep, b + deep, b, a);
            mesh.Quad("RoofTiles", c, b, b + deep, c + deep);
            mesh.Tint = wall;
            mesh.Triangle("Plaster", a + frame.Ahead * .26f, b + frame.Ahead * .26f, c + frame.Ahead * .26f);
        }
        mesh.Tint = Vector3.One;
    }
}
