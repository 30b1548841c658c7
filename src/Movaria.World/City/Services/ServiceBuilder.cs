/*
 * Equips a service point for its trade. Build lays the forecourt, runs the one method that fits
 * the kind, and ends with the pylon at the road. All measures are in the lot's frame: x along the
 * street with 0 in the middle, y up, z from the street to the back. Tint is a state of the mesh
 * builder and colours whatever is added after it, so the order of the lines matters throughout.
 */
using Movaria.City.Buildings;
using Movaria.City.Plan;
using Movaria.City.Signs;
using Movaria.City.Surfaces;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Services;

/// <summary>Fuel stations, charging places, repair shops and car washes: open to drive in from the street and out again.</summary>
internal static class ServiceBuilder
{
    /// <summary>
    /// Strength and colour in one, a little more red than blue for a warm light.
    /// </summary>
    private static readonly Vector3 Light = new(80, 76, 66);

    public static void Build(CityChunk chunk, ServiceLot lot, SignAtlas signs)
    {
        var f = lot.Frame;
        Forecourt.Build(chunk, lot);
        // There is no default: a kind without a case still gets its ground and pylon, but nothing
        // in between.
        switch (lot.Place.Kind)
        {
            case ServiceKind.Fuel:
                Fuel(chunk, f);
                break;
            case ServiceKind.Charging:
                Charging(chunk, f);
                break;
            case ServiceKind.Repair:
                Repair(chunk, f);
                break;
            case ServiceKind.Wash:
                Wash(chunk, f);
                break;
            case ServiceKind.Sale:
                Sale(chunk, lot);
                break;
        }
        ServicePylon.Build(chunk.SolidBuilder, f, signs.Find(lot.Place.Name), lot.Place.Kind, ColourOf(lot.Place.Kind));
    }

    /// <summary>
    /// Used for the building and for the pylon, so that both match. Wash and Sale share the last
    /// colour.
    /// </summary>
    private static Vector3 ColourOf(ServiceKind kind) =>
        kind switch
        {
            ServiceKind.Fuel => Colour.Hex(0xC0392B),
            ServiceKind.Charging => Colour.Hex(0x1F9E8A),
            ServiceKind.Repair => Colour.Hex(0x2B5C8A),
            _ => Colour.Hex(0x2AA3D8),
        };

    /// <summary>
    /// Two islands with two pumps each, at x = -8.3, -5.7, 5.7 and 8.3. The islands end at 9.6 from
    /// the middle, just short of the canopy's legs at 9.8; move one and the other has to follow.
    /// </summary>
    private static void Fuel(CityChunk chunk, Frame f)
    {
        var mesh = chunk.SolidBuilder;
        Canopy(mesh, f, -12, 12, 6.5f, 15.5f, 5.2f, ColourOf(ServiceKind.Fuel));
        foreach (var x in new[] { -7f, 7f })
        {
            mesh.Tint = new Vector3(.75f);
            mesh.Box("Kerb", f, new Vector3(x - 2.6f, .1f, 10.4f), new Vector3(x + 2.6f, .3f, 11.6f));
            foreach (var pump in new[] { x - 1.3f, x + 1.3f })
            {
                mesh.Tint = new Vector3(.86f);
                mesh.Box("PaintedMetal", f, new Vector3(pump - .42f, .3f, 10.72f), new Vector3(pump + .42f, 1.9f, 11.28f));
                mesh.Tint = ColourOf(ServiceKind.Fuel);
                mesh.Box("PaintedMetal", f, new Vector3(pump - .44f, 1.9f, 10.7f), new Vector3(pump + .44f, 2.2f, 11.3f), bottom: true);
                mesh.Tint = new Vector3(.55f, .8f, 1);
                // One screen on the front and one on the back. The front one grows towards the
                // street, with a negative d, so Min and Max put the lower corner first again.
                foreach (var (z, d) in new[] { (10.70f, -.01f), (11.29f, .01f) })
                    mesh.Box("Neon", f, new Vector3(pump - .26f, 1.3f, MathF.Min(z, z + d)), new Vector3(pump + .26f, 1.65f, MathF.Max(z, z + d)));
                mesh.Tint = new Vector3(.02f);
                foreach (var side in new[] { -.47f, .47f })
                    mesh.Tube("PaintedMetal", f.At(pump + side, .55f, 11), f.At(pump + side, 1.5f, 11), .03f, .03f, 5);
            }
        }
        // The shop is laid out from flat points, which carry no height; Raise supplies that of the
        // plot.
        chunk.Raise(f.Origin.Y, () => Shop(chunk, f, -11, 11, 20.5f, 28.5f, ColourOf(ServiceKind.Fuel)));
        Lamps(chunk, f, 5, 11);
    }

    private static void Charging(CityChunk chunk, Frame f)
    {
        var mesh = chunk.SolidBuilder;
        Canopy(mesh, f, -15, 15, 14, 20.5f, 4, ColourOf(ServiceKind.Charging));
        // Solar cells on the roof, six bays below.
        mesh.Tint = new Vector3(.05f, .08f, .17f);
        // The canopy's top is at 4 + .8 = 4.8, so the cells float just above it. Steps of 2.4 with
        // cells 2.2 wide leave a narrow joint.
        for (var x = -14.4f; x < 14; x += 2.4f)
        for (var z = 14.5f; z < 20; z += 1.8f)
            mesh.Box("PlasticGloss", f, new Vector3(x, 4.85f, z), new Vector3(x + 2.2f, 4.93f, z + 1.6f));
        // Six bays need seven lines, so the last round paints its line and stops. Bay 0 lies
        // between -12 and -8 with its charger in the middle, at -10.
        for (var i = 0; i <= 6; i++)
        {
            var x = -12 + i * 4f;
            chunk.MarksBuilder.Patch("Marking", f, x - .06f, x + .06f, 13, 18.6f, .145f + RoadMarkings.Lift);
            if (i == 6)
                break;
            mesh.Tint = new Vector3(.92f);
            mesh.Box("PaintedMetal", f, new Vector3(x + 1.65f, .14f, 19), new Vector3(x + 2.35f, 2, 19.35f));
            mesh.Tint = new Vector3(.2f, 1, .75f);
            mesh.Box("Neon", f, new Vector3(x + 1.72f, 1.35f, 18.98f), new Vector3(x + 2.28f, 1.8f, 19));
            mesh.Tint = new Vector3(.02f);
            mesh.Tube("PaintedMetal", f.At(x + 1.62f, .5f, 19.1f), f.At(x + 1.62f, 1.3f, 19.1f), .04f, .04f, 5);
        }
        chunk.Raise(f.Origin.Y, () => Shop(chunk, f, -7, 7, 23.5f, 29, ColourOf(ServiceKind.Charging)));
        Lamps(chunk, f, 4, 17);
    }

    private static void Repair(CityChunk chunk, Frame f)
    {
        var mesh = chunk.SolidBuilder;
        var colour = ColourOf(ServiceKind.Repair);
        // Three open bays between thick walls; the cars drive right in.
        const float front = 13,
            back = 28,
            top = 5;
        mesh.Tint = new Vector3(.9f, .88f, .84f);
        mesh.Box("Brick", f, new Vector3(-15, 0, back), new Vector3(15, top, back + .4f));
        // The first four walls are 5.8 apart and form the bays; the wide space from 2.4 to 15 is
        // the closed workshop office behind the windows.
        foreach (var x in new[] { -15f, -9.2f, -3.4f, 2.4f, 14.6f })
            mesh.Box("Brick", f, new Vector3(x, 0, front), new Vector3(x + .4f, top, back));
        mesh.Tint = colour;
        mesh.Box("PaintedMetal", f, new Vector3(-15.3f, 3.9f, front - .4f), new Vector3(15.3f, top + .5f, front), bottom: true);
        mesh.Tint = new Vector3(.55f);
        mesh.Box("Corrugated", f, new Vector3(-15.3f, top, front), new Vector3(15.3f, top + .35f, back + .6f), bottom: true);
        mesh.Tint = Vector3.One;
        for (var bay = 0; bay < 3; bay++)
        {
            var x = -12 + bay * 5.8f;
            mesh.Box("LampGlow", f, new Vector3(x - .1f, 4.8f, front + 3), new Vector3(x + .1f, 4.9f, front + 10), bottom: true);
            mesh.Tint = new Vector3(.85f, .62f, .08f);
            // The first bay stays free of lifting posts.
            if (bay > 0)
                foreach (var side in new[] { -1.7f, 1.7f })
                    mesh.Box("PaintedMetal", f, new Vector3(x + side - .15f, .14f, 20), new Vector3(x + side + .15f, 3.4f, 20.4f));
            mesh.Tint = new Vector3(.62f, .10f, .08f);
            mesh.Box("PaintedMetal", f, new Vector3(x - 1.2f, .14f, back - .9f), new Vector3(x + 1.2f, 1.15f, back - .1f));
            mesh.Tint = Vector3.One;
        }
        chunk.Raise(f.Origin.Y, () =>
        {
            ShopFront.Windows(mesh, Flat(f.At(2.6f, 0, front + .2f)), Flat(f.At(14.6f, 0, front + .2f)), 3.9f, Trade.Groceries, seed: 2);
            // Covers only the closed part, from x = 2.4 to 15, so that cars can enter the bays.
            chunk.Colliders.Add(new BuildingCollider(Footprint.Box(f, 2.4f, 15, front, back + .4f), top));
        });
        mesh.Tint = new Vector3(.02f);
        for (var stack = 0; stack < 3; stack++)
        for (var i = 0; i < 4 - stack % 2; i++)
            mesh.Tube("Tyre", f.At(16.4f, .14f + i * .24f, 15 + stack * 1.1f), f.At(16.4f, .36f + i * .24f, 15 + stack * 1.1f), .34f, .34f, 12);
        mesh.Tint = Vector3.One;
        Lamps(chunk, f, 4.4f, 18);
    }

    /// <summary>Eight places for cars under strings of pennants; the rest is left to those who sell.</summary>
    private static void Sale(CityChunk chunk, ServiceLot lot)
    {
        const float paint = StreetSurface.KerbHeight + .015f + RoadMarkings.Lift;
        var (f, mesh) = (lot.Frame, chunk.SolidBuilder);
        // Outside the town it needs a bank.
        const float half = ServiceLot.Width / 2;
        // Left, back and right, walked in one direction around the plot so that the slopes all
        // face outwards. The street side stays open.
        foreach (
            var (a, b, outwards) in new[]
            {
                (new Vector2(-half, 0), new Vector2(-half, ServiceLot.Depth), -Vector2.UnitX),
                (new Vector2(-half, ServiceLot.Depth), new Vector2(half, ServiceLot.Depth), Vector2.UnitY),
                (new Vector2(half, ServiceLot.Depth), new Vector2(half, 0), Vector2.UnitX),
            }
        )
            chunk.GroundBuilder.Quad(
                "Grass",
                f.At(a.X, StreetSurface.KerbHeight, a.Y),
                f.At((a + outwards * 4).X, -1.2f, (a + outwards * 4).Y),
                f.At((b + outwards * 4).X, -1.2f, (b + outwards * 4).Y),
                f.At(b.X, StreetSurface.KerbHeight, b.Y)
            );
        for (var i = 0; i < 8; i++)
        {
            // Keeps the directions of the lot and moves only the origin, so the same numbers draw
            // the lines of each bay: 6 long, with 3.2 between them.
            var bay = lot.Frame with { Origin = lot.SaleBay(i) };
            foreach (var x in new[] { -1.7f, 1.6f })
                chunk.MarksBuilder.Patch("MarkingYellow", bay, x, x + .1f, -3, 3, paint);
        }
        foreach (var z in new[] { 4.5f, 16f, 28f })
        {
            foreach (var x in new[] { -18f, 0, 18f })
            {
                mesh.Tint = new Vector3(.85f);
                mesh.Tube("PaintedMetal", f.At(x, .1f, z), f.At(x, 5.4f, z), .06f, .05f, 6);
            }
            for (var x = -18f; x < 17.5f; x += 1)
            {
                // The sine is 0 at the poles, x = -18, 0 and 18, where the string hangs at 5.3,
                // and 1 half way between them, where it is down to 4.2.
                float Sag(float at) => 5.3f - 1.1f * MathF.Abs(MathF.Sin(MathF.PI * at / 18));
                // Adding 18 keeps the number from going negative, where the remainder would be
                // negative too and miss the first two colours.
                mesh.Tint = ((int)(x + 18) % 3) switch
                {
                    0 => new Vector3(.75f, .06f, .05f),
                    1 => new Vector3(.9f),
                    _ => new Vector3(.05f, .16f, .5f),
                };
                Vector3 a = f.At(x, Sag(x), z),
                    b = f.At(x + .8f, Sag(x + .8f), z),
                    tip = f.At(x + .4f, Sag(x + .4f) - .6f, z);
                // The same triangle in both orders, so that a pennant can be seen from either
                // side.
                mesh.Triangle("Fabric", a, b, tip);
                mesh.Triangle("Fabric", b, a, tip);
            }
        }
        mesh.Tint = Vector3.One;
        Lamps(chunk, f, 5, 16);
    }

    /// <summary>
    /// Adds no shop and no collider: the hall is there to be driven through.
    /// </summary>
    private static void Wash(CityChunk chunk, Frame f)
    {
        var mesh = chunk.SolidBuilder;
        var colour = ColourOf(ServiceKind.Wash);
        // A glass hall open at both ends, along the street.
        const float near = 12.2f,
            far = 17.8f,
            half = 9.5f,
            top = 4.2f;
        foreach (var z in new[] { near, far })
        {
            mesh.Tint = new Vector3(.86f);
            mesh.Box("PaintedMetal", f, new Vector3(-half, .14f, z - .12f), new Vector3(half, .9f, z + .12f));
            mesh.Tint = Vector3.One;
            // Each pane is laid twice, the second time with its ends swapped, to show from inside
            // and outside.
            foreach (var (a, b) in new[] { (-half, half), (half, -half) })
                mesh.Quad("Glass", f.At(a, .9f, z), f.At(a, top, z), f.At(b, top, z), f.At(b, .9f, z));
            mesh.Tint = colour;
            for (var x = -half; x <= half; x += half / 3)
                mesh.Box("PaintedMetal", f, new Vector3(x - .08f, .14f, z - .1f), new Vector3(x + .08f, top, z + .1f));
        }
        // Takes the colour still set by the posts of the last wall.
        mesh.Box("PaintedMetal", f, new Vector3(-half - .5f, top, near - .5f), new Vector3(half + .5f, top + .7f, far + .5f), bottom: true);
        foreach (var (x, tint) in new[] { (-5f, new Vector3(.1f, .35f, .85f)), (0, new Vector3(.85f, .15f, .2f)), (5, new Vector3(.1f, .35f, .85f)) })
        {
            mesh.Tint = tint;
            // The rollers stand .75 inside the walls with a radius of .62. Between them a lane of
            // 2.86 stays open, from z = 13.57 to 16.43.
            foreach (var z in new[] { near + .75f, far - .75f })
                mesh.Tube("Fabric", f.At(x, .3f, z), f.At(x, 3.4f, z), .62f, .62f, 14);
            mesh.Tint = new Vector3(.7f);
            mesh.Box("PaintedMetal", f, new Vector3(x - .12f, 3.6f, near), new Vector3(x + .12f, 3.85f, far), bottom: true);
        }
        mesh.Tint = Vector3.One;
        mesh.Box("LampGlow", f, new Vector3(-half + 1, top - .1f, 14.9f), new Vector3(half - 1, top - .03f, 15.1f), bottom: true);
        for (var x = -12f; x <= 12; x += 6) // vacuum cleaners along the back
        {
            mesh.Tint = colour;
            mesh.Box("PaintedMetal", f, new Vector3(x - .35f, .14f, 26.5f), new Vector3(x + .35f, 1.5f, 27.1f));
            mesh.Tint = new Vector3(.9f);
            mesh.Tube("PaintedMetal", f.At(x, 1.5f, 26.8f), f.At(x, 2.6f, 26.2f), .05f, .05f, 6);
        }
        mesh.Tint = Vector3.One;
        Lamps(chunk, f, 4, 15);
    }

    /// <summary>
    /// Here under is the clear height, and the roof is .8 thick above it. Needs more than 4 in x
    /// for the two legs to stand apart. Leaves Tint at white.
    /// </summary>
    private static void Canopy(MeshBuilder mesh, Frame f, float x0, float x1, float z0, float z1, float under, Vector3 colour)
    {
        mesh.Tint = new Vector3(.93f);
        mesh.Box("PaintedMetal", f, new Vector3(x0, under, z0), new Vector3(x1, under + .8f, z1), bottom: true);
        mesh.Tint = colour;
        // Stands out by .06 on all sides, so the band of colour covers the slab's edge instead of
        // lying in the same plane.
        mesh.Box("PaintedMetal", f, new Vector3(x0 - .06f, under + .12f, z0 - .06f), new Vector3(x1 + .06f, under + .62f, z1 + .06f));
        mesh.Tint = new Vector3(.8f);
        float middle = (z0 + z1) / 2;
        foreach (var x in new[] { x0 + 2, x1 - 2 })
            mesh.Box("PaintedMetal", f, new Vector3(x - .2f, .1f, middle - .2f), new Vector3(x + .2f, under, middle + .2f));
        mesh.Tint = Vector3.One;
        for (var x = x0 + 3; x < x1 - 2; x += 4.5f)
            foreach (var z in new[] { z0 + 2, z1 - 2.6f })
                mesh.Box("LampGlow", f, new Vector3(x, under - .05f, z), new Vector3(x + .9f, under, z + .6f), bottom: true);
    }

    /// <summary>
    /// Call it inside chunk.Raise, as the footprint knows no height. The walls go into both the
    /// fine and the coarse mesh, so the shop looks the same in either.
    /// </summary>
    private static void Shop(CityChunk chunk, Frame f, float x0, float x1, float z0, float z1, Vector3 colour)
    {
        var site = Footprint.Box(f, x0, x1, z0, z1);
        foreach (var mesh in new[] { chunk.FineBuilder, chunk.CoarseBuilder })
        {
            mesh.Tint = colour;
            ShopFront.Windows(mesh, site.A, site.B, 3.9f, Trade.Groceries, seed: 9);
            mesh.Tint = new Vector3(.9f);
            // Side 0, from A to B, is the shop window, so the blank walls begin at 1. The last one
            // asks for corner 4, which has to be the first corner again.
            for (var side = 1; side < 4; side++)
                Blank(mesh, "Plaster", site[side], site[side + 1], 0, 3.9f);
            mesh.Tint = Vector3.One;
            FlatRoof(mesh, site, 3.9f, .5f, "Plaster");
        }
        chunk.Colliders.Add(new BuildingCollider(site, 4));
    }

    /// <summary>
    /// Adds light but nothing to look at; the glowing boxes are built elsewhere. The height counts
    /// from the plot and should stay below a canopy: Fuel passes 5 under a roof at 5.2.
    /// </summary>
    private static void Lamps(CityChunk chunk, Frame f, float height, float z)
    {
        foreach (var x in new[] { -8f, 8f })
            chunk.Lamps.Add(new StreetLamp(f.At(x, height, z), Light, 15));
    }
}
