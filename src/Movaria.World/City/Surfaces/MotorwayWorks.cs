/*
 * Builds two kinds of large motorway structure into the mesh builders it is given: tunnels with a
 * grass bank over them, and pairs of cable pylons. Tunnel works on a range of stations, so a long
 * road can be built in pieces, and calls Portal where the covered stretch begins and ends. Pylons
 * takes no range and builds both pylons of a span in one go, so a second call for the same road
 * would double them. Points are given as distance along the road, offset across it and height.
 */
using Movaria.City.Plan;

namespace Movaria.City.Surfaces;

/// <summary>Tunnels under a garden, and decks that hang from pylons.</summary>
internal static class MotorwayWorks
{
    private const float Clear = 5.6f,
        Roof = 7.4f,
        Berm = 30;

    /// <summary>Each carriageway builds its own half, up to the wall between the two.</summary>
    public static void Tunnel(MeshBuilder ground, MeshBuilder solid, RoadShape road, int first, int last)
    {
        if (road.Road.Tunnel is not { } tunnel)
            return;
        // The tunnel is stored as two shares of the road's length: .25 and .5 on a road of 800 m
        // cover 200 to 400 m.
        float from = tunnel[0] * road.Length,
            to = tunnel[1] * road.Length;
        float left = road.Kerb(-1) - .45f,
            right = road.Kerb(1) + .7f;
        for (var i = first; i < last; i++)
        {
            float a = road.Stations[i],
                b = road.Stations[i + 1];
            // A segment is built when it lies wholly inside, so the tunnel really begins at the
            // first station at or after from and ends at the last one at or before to.
            if (a < from || b > to)
                continue;
            Vector3 P(float s, float x, float y) => road.Place(s, x) + new Vector3(0, y, 0);
            solid.Quad("Tiles", P(b, right, 0), P(b, right, Clear), P(a, right, Clear), P(a, right, 0));
            solid.Quad("Tiles", P(a, left, 0), P(a, left, Clear), P(b, left, Clear), P(b, left, 0));
            solid.Quad("Concrete", P(a, left, Clear), P(a, right, Clear), P(b, right, Clear), P(b, left, Clear));
            // Two rows of lamps, and the garden on top.
            foreach (var x in new[] { left + 2.2f, right - 2.6f })
                solid.Quad(
                    "TunnelLamp",
                    P(a + 1, x - .22f, Clear - .06f),
                    P(a + 1, x + .22f, Clear - .06f),
                    P(b - 1, x + .22f, Clear - .06f),
                    P(b - 1, x - .22f, Clear - .06f)
                );
            ground.Quad("Grass", P(a, left - .9f, Roof + .6f), P(b, left - .9f, Roof + .6f), P(b, right, Roof), P(a, right, Roof));
            // The bank falls in three strips: 7.4 m high at the wall, 6.2 m after 7 m, 3 m after
            // 17 m, and .7 m below the road after 30 m. Portal gets the same arrays, so its front
            // meets this bank.
            float[] profile = [right, right + 7, right + 17, right + Berm];
            float[] height = [Roof, Roof - 1.2f, 3, -.7f];
            for (var k = 0; k < 3; k++)
                ground.Quad(
                    "Grass",
                    P(a, profile[k], height[k]),
                    P(b, profile[k], height[k]),
                    P(b, profile[k + 1], height[k + 1]),
                    P(a, profile[k + 1], height[k + 1])
                );
            // The first segment inside starts less than its own length after from. With stations
            // 10 m apart and from at 23, the one at 30 gets the portal (7 < 10) and the one at 40
            // doesn't (17). This counts on stations that are spaced about evenly.
            if (a - from < b - a)
                Portal(solid, road, a, 1, left, right, profile, height);
            if (to - b < b - a)
                Portal(solid, road, b, -1, left, right, profile, height);
        }
    }

    private static void Portal(MeshBuilder solid, RoadShape road, float s, int way, float left, float right, float[] profile, float[] height)
    {
        // At the far end way is -1, so the frame looks into the tunnel at both ends. That turn
        // also swaps left and right, which Side undoes by changing the sign of x.
        var frame = new Frame(road.Place(s, 0), road.Direction(s) * way);
        float Side(float x) => x * way;
        // A changed sign reverses the order as well: -7 and 8 become 7 and -8, so the lower one
        // has to be picked anew.
        float low = MathF.Min(Side(left - .9f), Side(right)),
            high = MathF.Max(Side(left - .9f), Side(right));
        solid.Box("Stone", frame, new Vector3(low, Clear, -.6f), new Vector3(high, Roof + 1.2f, .6f), bottom: true);
        solid.Box("Kerb", frame, new Vector3(low - .2f, Roof + 1.2f, -.9f), new Vector3(high + .2f, Roof + 1.6f, .7f), bottom: true);
        foreach (var x in new[] { left - .9f, right })
            solid.Box(
                "Stone",
                frame,
                new Vector3(MathF.Min(Side(x), Side(x + .9f)), -.5f, -.6f),
                new Vector3(MathF.Max(Side(x), Side(x + .9f)), Roof + 1.2f, .6f)
            );
        // The bank comes round to the front, and a wing wall that falls with it holds it off the road.
        const float reach = 15,
            splay = 4.5f;
        Vector3 At(float x, float y, float ahead) => frame.At(Side(x), y, -ahead);
        // The wing wall falls from 8.3 m at the portal to .35 m at 15 m out, and moves 4.5 m away
        // from the road on the way.
        Vector3 top = At(right + .9f, height[0] + .9f, .3f),
            tip = At(right + .9f + splay, .35f, reach),
            down = new(0, -9, 0),
            thick = At(right + 1.35f, 0, 0) - At(right + .9f, 0, 0);
        // Drawn in both windings, so that the wall shows from the road and from behind at either
        // end.
        solid.Quad("Stone", top + down, top, tip, tip + down);
        solid.Quad("Stone", tip + down, tip, top, top + down);
        FaceUp("Kerb", top, tip, tip + thick, top + thick);
        // Strip k ends on the points where strip k + 1 begins, so no gap opens between them. The
        // first starts at the back of the wing wall, .2 m below its top.
        for (var k = 0; k < 3; k++)
            FaceUp(
                "Grass",
                k == 0 ? top + thick - new Vector3(0, .2f, 0) : At(profile[k], height[k], .3f),
                k == 0 ? tip + thick - new Vector3(0, .2f, 0) : At(profile[k] + splay, -.3f * k, reach - 2 * k),
                At(profile[k + 1] + splay, -.3f * (k + 1), reach - 2 * (k + 1)),
                At(profile[k + 1], height[k + 1], .3f)
            );

        // Which way round depends on the end of the tunnel.
        void FaceUp(string material, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            // Side mirrors the points at one end, which reverses their winding. The normal's
            // height tells which order faces the sky.
            if (Vector3.Cross(b - a, c - a).Y > 0)
                solid.Quad(material, a, b, c, d);
            else
                solid.Quad(material, d, c, b, a);
        }
    }

    /// <summary>White pylons between the carriageways with fans of cables; the right-hand one of each pair carries them.</summary>
    public static void Pylons(MeshBuilder solid, RoadShape road)
    {
        if (road.Road.Span is not { } span || span[0] > .5f)
            return;
        // The pylons stand at the quarter points: a span from 100 to 500 m has them at 200 and
        // 400.
        float from = span[0] * road.Length,
            to = span[1] * road.Length,
            middle = (from + to) / 2,
            reach = (to - from) / 4;
        const float tall = 52;
        foreach (var at in new[] { middle - reach, middle + reach })
        {
            // With Y at 0, heights in this frame are absolute, which is why deck is added to them.
            // Its middle lies 1.5 m left of the road's line.
            var frame = new Frame(road.Place(at, -1.5f) with { Y = 0 }, road.Direction(at));
            var deck = road.Place(at, 0).Y;
            var width = road.Kerb(1) + 3;
            solid.Tint = new Vector3(.93f, .93f, .90f);
            foreach (var side in new[] { -1, 1 })
            {
                // Two legs that lean together above the road.
                solid.Tube("Plaster", frame.At(side * (width + 1), -8, 0), frame.At(side * width, deck, 0), 1.7f, 1.5f, 10, cap: false);
                solid.Tube("Plaster", frame.At(side * width, deck, 0), frame.At(side * 1.2f, deck + tall * .72f, 0), 1.5f, 1f, 10, cap: false);
            }
            solid.Tube("Plaster", frame.At(0, deck + tall * .70f, 0), frame.At(0, deck + tall, 0), 1.7f, .8f, 10);
            solid.Box("Plaster", frame, new Vector3(-width, deck - 2.6f, -1.3f), new Vector3(width, deck - 1.1f, 1.3f), bottom: true);
            solid.Tint = new Vector3(.9f, .9f, .9f);
            for (var i = 1; i <= 8; i++)
                foreach (var way in new[] { -1, 1 })
                foreach (var side in new[] { -1, 1 })
                {
                    // The last cable ends at 8 / 8.2 of the reach, so the fans of the two pylons
                    // stop just short of each other in mid-span.
                    var s = at + way * reach * i / 8.2f;
                    // The left feet mirror the right ones about -1.5: a kerb at 10 gives 10.6 and
                    // -13.6, both 12.1 m from the middle.
                    var foot = side > 0 ? road.Place(s, road.Kerb(1) + .6f) : road.Place(s, -3 - road.Kerb(1) - .6f);
                    solid.Tube(
                        "Plaster",
                        foot + new Vector3(0, .2f, 0),
                        frame.At(side * .5f, deck + tall * (.74f + .028f * i), 0),
                        .09f,
                        .09f,
                        4,
                        cap: false
                    );
                }
            solid.Tint = new Vector3(1, .25f, .15f);
            solid.Tube("Neon", frame.At(0, deck + tall, 0), frame.At(0, deck + tall + .6f, 0), .3f, .2f, 6);
            solid.Tint = Vector3.One;
        }
    }
}
