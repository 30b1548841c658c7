/*
 * Draws a square glass tower whose top is the foot moved forward by Lean, with the walls stretched
 * between the two outlines. Build puts the same shape into the fine and the coarse mesh, then lays
 * the forecourt and adds one collider. The local At makes both outlines, and On finds points along
 * the sloping corners for the braces.
 */
using Movaria.City.Blocks;
using Movaria.City.Buildings;
using static Movaria.City.Buildings.Shell;
using static Movaria.Roads.Geometry.Ground;

namespace Movaria.City.Landmarks;

/// <summary>An office tower that leans towards where its front looks. Two of them, face to face, make a gate over an avenue.</summary>
internal sealed class LeaningTower : Landmark
{
    private const float Tall = 108,
        Lean = 25,
        Half = 15;
    private const int Storeys = 27,
        Bays = 9;

    private static readonly Vector3 Frames = new(.34f, .06f, .05f),
        Steel = new(.62f, .64f, .66f);

    public override float Room => Half + 6;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice)
    {
        var (foot, top) = (At(site, 0), At(site, Lean));
        foreach (var mesh in new[] { chunk.FineBuilder, chunk.CoarseBuilder })
        {
            for (var side = 0; side < 4; side++)
            {
                // Foot, top, next top, next foot; at side 3 the index runs to 4, so this leans on
                // the footprint starting over at its first corner.
                Vector3 a = Up(foot[side], 0),
                    b = Up(top[side], Tall),
                    c = Up(top[side + 1], Tall),
                    d = Up(foot[side + 1], 0);
                mesh.Tint = new Vector3(.42f, .47f, .54f);
                mesh.Quad("FacadeGlass", a, b, c, d, new(0, 0), new(0, Storeys), new(Bays, Storeys), new(Bays, 0));
                mesh.Tint = Frames;
                mesh.Tube("PaintedMetal", a, b, .8f, .8f, 4, cap: false);
                // On two opposite walls, three braces climb a third of the height each: 0 to 36,
                // 36 to 72, 72 to 108.
                mesh.Tint = Steel;
                // Braces that cross the front, as they carry the lean.
                for (var part = 0; part < 3 && side % 2 == 1; part++)
                    mesh.Tube("PaintedMetal", On(a, b, part / 3f), On(d, c, (part + 1) / 3f), .4f, .4f, 4, cap: false);
            }
            mesh.Tint = Frames;
            mesh.Quad("PaintedMetal", Up(top.A, Tall), Up(top.D, Tall), Up(top.C, Tall), Up(top.B, Tall));
            for (var side = 0; side < 4; side++)
                Ledge(mesh, "PaintedMetal", top[side], top[side + 1], Tall - 2.4f, Tall + 1.2f, .5f);
            mesh.Tint = Steel;
            mesh.Tube("PaintedMetal", site.At(0, Tall, Lean), site.At(0, Tall + 1.4f, Lean), 9, 9, 20);
        }
        chunk.FineBuilder.Tint = chunk.CoarseBuilder.Tint = Vector3.One;
        chunk.GroundBuilder.Patch("Forecourt", site, -Half - 5, Half + 5, -Half - 5, Half + 5, .02f);
        // Stands upright over the foot, so the overhang is not part of it.
        chunk.Colliders.Add(new BuildingCollider(foot, Tall));
    }

    /// <summary>
    /// With ahead = 25 the outline runs from 10 to 40 forward, against -15 to 15 at the foot.
    /// </summary>
    private static Footprint At(Frame site, float ahead) => Footprint.Box(site, -Half, Half, ahead - Half, ahead + Half);

    private static Vector3 On(Vector3 low, Vector3 high, float share) => Vector3.Lerp(low, high, share);
}
