/*
 * Builds a tapering tower in six stacked parts, each with a crossed brace on all four sides, and
 * adds its collider and forecourt. At gives the outline for a share of the way up, from 0 at the
 * foot to 1 at the roof, and Shaft joins these outlines to walls, tubes, roof and masts. Build
 * runs Shaft once for the fine and once for the coarse mesh, then adds the shop windows to the
 * fine one only.
 */
using Movaria.City.Blocks;
using Movaria.City.Buildings;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

/// <summary>A black tower of a hundred storeys that grows narrower, braced by crosses on all sides, with two white masts.</summary>
internal sealed class BracedTower : Landmark
{
    private const float Tall = 318,
        Foot = 25,
        Top = 15.5f;
    private const int Crosses = 6;

    private static readonly Vector3 Black = new(.022f);

    public override float Room => 36;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        foreach (var mesh in new[] { chunk.FineBuilder, chunk.CoarseBuilder })
            Shaft(mesh, site);
        // The glass of the shaft starts at height 5, so each side gets its shop front separately.
        for (var side = 0; side < 4; side++)
        {
            var front = At(site, 0).Turned(side);
            chunk.FineBuilder.Tint = new Vector3(.3f);
            ShopFront.Windows(chunk.FineBuilder, front.A, front.B, 5, Signs.Trade.Lobby, side);
        }
        chunk.FineBuilder.Tint = Vector3.One;
        chunk.GroundBuilder.Patch("Forecourt", site, -34, 34, -34, 34, .02f);
        // The collider keeps the foot's outline up to the roof, though the drawn walls lean
        // inwards.
        chunk.Colliders.Add(new BuildingCollider(At(site, 0), Tall));
    }

    /// <summary>
    /// Share 0 gives 50 by 40, share 1 gives 31 by 24.8. The pattern only names the value and
    /// always matches, so default is never taken.
    /// </summary>
    private static Footprint At(Frame site, float share) =>
        float.Lerp(Foot, Top, share) is var half ? Footprint.Box(site, -half, half, -half * .8f, half * .8f) : default;

    private static void Shaft(MeshBuilder mesh, Frame site)
    {
        for (var part = 0; part < Crosses; part++)
        {
            var (low, high) = (At(site, part / (float)Crosses), At(site, (part + 1f) / Crosses));
            // Each part is 313 / 6, about 52.2, high, and its top is worked out like the next
            // one's foot, so the parts meet.
            float foot = 5 + (Tall - 5) * part / Crosses,
                top = 5 + (Tall - 5) * (part + 1) / Crosses;
            for (var side = 0; side < 4; side++)
            {
                mesh.Tint = new Vector3(.34f, .31f, .28f);
                // On side 3 the next corner is index 4, which the outline's indexer has to take as
                // the first corner for the ring to close.
                Vector3 a = Up(low[side], foot),
                    b = Up(high[side], top),
                    c = Up(high[side + 1], top),
                    d = Up(low[side + 1], foot);
                const int bays = 14,
                    storeys = 14;
                // Texture coordinates run on from part to part, 0 to 14, then 14 to 28, up to 84.
                float shift = part * storeys;
                mesh.Quad("FacadeGlass", a, b, c, d, new(0, shift), new(0, shift + storeys), new(bays, shift + storeys), new(bays, shift));
                mesh.Tint = Black;
                // Two diagonals, one upright and the upper edge. The other upright is drawn by the
                // next side.
                foreach (var (from, to) in new[] { (a, c), (d, b), (a, b), (b, c) })
                    mesh.Tube("PaintedMetal", from, to, .95f, .95f, 4, cap: false);
            }
        }
        var roof = At(site, 1);
        mesh.Tint = Black;
        mesh.Quad("PaintedMetal", Up(roof.A, Tall), Up(roof.D, Tall), Up(roof.C, Tall), Up(roof.B, Tall));
        mesh.Tint = new Vector3(.9f, .95f, 1);
        for (var side = 0; side < 4; side++)
            Ledge(mesh, "Neon", roof[side], roof[side + 1], Tall - 5, Tall - 2, .2f);
        foreach (var x in new[] { -8f, 8f })
        {
            mesh.Tint = new Vector3(.85f);
            mesh.Tube("PaintedMetal", site.At(x, Tall, 0), site.At(x, Tall + 34, 0), 1.1f, .8f, 8);
            mesh.Tube("PaintedMetal", site.At(x, Tall + 34, 0), site.At(x, Tall + 84, 0), .55f, .2f, 6);
            mesh.Tint = new Vector3(1, .1f, .05f);
            mesh.Tube("Neon", site.At(x, Tall + 84, 0), site.At(x, Tall + 86, 0), .7f, .4f, 6);
        }
        // The builder is used further after this, and would otherwise go on in the red of the mast
        // tips.
        mesh.Tint = Vector3.One;
    }
}
