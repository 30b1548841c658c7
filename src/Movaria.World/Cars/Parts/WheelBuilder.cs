/*
 * Makes two separate meshes from one set of measures: Wheel, the part that turns, and Brake, the
 * disc and caliper that do not. Wheel adds the tyre and then one of three rims by detail: Rim at
 * full, StreetRim near, SimpleRim for the rest. The first two work out where the hub and the seat
 * of the spokes lie along X and hand both to Spokes, which splits the pattern into single calls of
 * Spoke. The fields are not changed after construction, so the methods can be called in either
 * order.
 */
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>A wheel around the X axis with its outer face at +X; brakes stay behind when it turns.</summary>
public sealed class WheelBuilder(float radius, float rimRadius, float width, RimStyle style, Detail detail, string tyre = "road")
{
    /// <summary>
    /// The tyre and the lip of the two finer rims share this count, so that their corners meet at
    /// the same angles.
    /// </summary>
    private readonly int _segments = detail switch
    {
        Detail.Full => 56,
        Detail.Near => 26,
        Detail.Traffic => 14,
        _ => 8,
    };

    private string Paint => style.Dark ? "RimDark" : "Rim";

    public MeshData Wheel()
    {
        var mesh = new MeshData();
        TyreBuilder.Add(mesh, radius, rimRadius, width, tyre, detail, _segments);
        if (detail == Detail.Full)
            Rim(mesh);
        else if (detail == Detail.Near)
            StreetRim(mesh);
        else
            SimpleRim(mesh);

        return mesh;
    }

    /// <param name="caliper">Its material: fast cars show coloured ones.</param>
    public MeshData Brake(string caliper)
    {
        var mesh = new MeshData();
        // The brake ignores the detail level. Its disc section ends at the rear edge, so there is
        // no face towards -X.
        float disc = rimRadius * 0.78f;
        Solids.Lathe(
            mesh,
            "BrakeDisc",
            Matrix4x4.Identity,
            [new(0.03f, 0.02f), new(0.03f, disc * 0.48f), new(0.012f, disc * 0.5f), new(0.012f, disc), new(-0.012f, disc)],
            40
        );
        var rings = new List<Vector3[]>();
        for (int i = 0; i <= 7; i++)
        {
            // Angles count from +Y towards +Z. The eight rings run from 0.875 to 1.825 radians,
            // about 50 to 105 degrees, which puts the caliper on the +Z side of the axle.
            float a = (i / 7f - 0.5f) * 0.95f + 1.35f;
            // The end rings keep 0.8 of the forward depth, 0.04 instead of 0.05 m, so the
            // caliper's ends slope.
            float grow = i is 0 or 7 ? 0.8f : 1f;
            float inner = disc * 0.66f,
                outer = disc + 0.014f;
            Vector3 At(float x, float r) => new(x, MathF.Cos(a) * r, MathF.Sin(a) * r);
            rings.Add([
                At(-0.03f, inner),
                At(-0.03f, outer),
                At(0.034f * grow, outer),
                At(0.05f * grow, outer - 0.02f),
                At(0.05f * grow, inner + 0.015f),
                At(0.034f * grow, inner),
            ]);
        }

        new Shape().Loft(rings, capStart: true, capEnd: true).AddTo(mesh, caliper, 30f);
        return mesh;
    }

    /// <summary>The true spokes, but flat, in front of a dark well with a brake disc.</summary>
    private void StreetRim(MeshData mesh)
    {
        // The hub lies at most 38 mm behind the seat and the well 85 mm, so however concave the
        // style, 47 mm or more remain between hub and well.
        float h = width / 2f,
            seat = h - 0.03f - style.Dish,
            well = seat - 0.085f,
            hubX = seat - MathF.Min(0.038f, 0.006f + style.Concave);
        float ring = rimRadius * (1f - style.Ring) - 0.02f;
        void Turn(string material, int segments, params Vector2[] profile) =>
            Solids.Lathe(mesh, material, Matrix4x4.Identity, profile, segments, 50f);

        // Its edge stays behind that of the tyre: seen from the side, a lip of a few millimetres is a ring of dots.
        Turn(Paint, _segments, new(seat + 0.004f, ring), new(h - 0.022f, rimRadius - 0.006f), new(h - 0.02f, rimRadius + 0.005f));
        Turn("PlasticBlack", _segments / 2, new(well, 0f), new(well, rimRadius * 0.93f));
        // Seen from behind the car, this lies between the spokes. If it were dark, they would look like a column of white dots.
        Turn(Paint, _segments / 2, new(well, rimRadius * 0.93f), new(seat, rimRadius));
        // Stands 4 mm before the well, since two faces in one plane would flicker.
        Turn("BrakeDisc", _segments / 2, new(well + 0.004f, 0f), new(well + 0.004f, rimRadius * 0.62f));
        // Reaches a radius of 0.075, past the 0.055 where the spokes begin, and so covers their
        // roots.
        Turn(Paint, 10, new(hubX + 0.012f, 0f), new(hubX, 0.075f));
        Spokes(mesh, hubX, seat);
    }

    private void SimpleRim(MeshData mesh)
    {
        float x = width / 2f - 0.012f;
        var shape = new Shape();
        int centre = shape.Point(new(x - 0.03f, 0f, 0f));
        // Traffic needs a multiple of four here for its pattern, which the 14 segments of the tyre
        // are not.
        int sides = detail == Detail.Traffic ? 20 : _segments;
        var dark = new Shape();
        // Point indices belong to one shape, so the dark sectors need a centre of their own.
        int darkCentre = dark.Point(new(x - 0.03f, 0f, 0f));
        for (int i = 0; i < sides; i++)
        {
            Vector3 At(int k) => new(x, MathF.Cos(k * MathF.Tau / sides) * rimRadius, MathF.Sin(k * MathF.Tau / sides) * rimRadius);
            // Two bright sides, then two dark ones: 20 sides give five bright and five dark
            // sectors of 36 degrees, whatever the number of spokes in the style. Further off, the
            // dark shape gets no triangles.
            var target = detail == Detail.Traffic && i % 4 >= 2 ? dark : shape;
            int hub = target == dark ? darkCentre : centre;
            target.Triangle(hub, target.Point(At(i)), target.Point(At(i + 1)));
        }

        shape.AddTo(mesh, "Rim", 80f);
        dark.AddTo(mesh, "PlasticGloss", 80f);
    }

    private void Rim(MeshData mesh)
    {
        float h = width / 2f,
            r = rimRadius,
            seat = h - 0.03f - style.Dish;

        // Lip and barrel: the eye reads the wheel's depth from the dark well behind the spokes.
        Solids.Lathe(
            mesh,
            "Rim",
            Matrix4x4.Identity,
            [
                new(h - 0.03f, r - 0.021f),
                new(h - 0.014f, r - 0.016f),
                new(h - 0.008f, r - 0.006f),
                new(h - 0.012f, r + 0.005f),
                new(h - 0.022f, r + 0.004f),
            ],
            _segments,
            50f
        );
        // Bridges the step from the sunken seat to the first point of the lip; without a dish the
        // two are at the same x.
        if (style.Dish > 0f)
            Solids.Lathe(mesh, "Chrome", Matrix4x4.Identity, [new(seat, r - 0.03f), new(h - 0.03f, r - 0.021f)], _segments, 60f);

        // The front end must meet what comes next: the chrome step at r - 0.03 with a dish, the
        // lip itself at r - 0.021 without. The points run from -X to +X, as this wall is seen from
        // inside.
        Solids.Lathe(
            mesh,
            "PlasticBlack",
            Matrix4x4.Identity,
            [new(-h + 0.02f, r - 0.034f), new(seat, r - (style.Dish > 0f ? 0.03f : 0.021f))],
            _segments,
            60f
        );
        Solids.Lathe(mesh, "PlasticBlack", Matrix4x4.Identity, [new(-h + 0.025f, 0f), new(-h + 0.02f, r - 0.03f)], _segments, 60f);
        if (style.Ring > 0f)
        {
            // Same formula as in StreetRim, so the ring keeps its width when the detail changes. A
            // rim radius of 0.22 with a share of 0.1 gives 0.178.
            float inner = r * (1f - style.Ring) - 0.02f;
            Solids.Lathe(
                mesh,
                Paint,
                Matrix4x4.Identity,
                [new(seat - 0.02f, inner), new(seat + 0.004f, inner + 0.002f), new(seat + 0.008f, r - 0.02f)],
                _segments,
                30f
            );
        }

        for (int i = 0; i < style.Bolts; i++)
        {
            float a = i * MathF.Tau / style.Bolts;
            Solids.Lathe(
                mesh,
                "Chrome",
                Matrix4x4.CreateTranslation(h - 0.014f, MathF.Cos(a) * (r - 0.013f), MathF.Sin(a) * (r - 0.013f)),
                [new(0.007f, 0f), new(0.006f, 0.005f), new(0f, 0.006f)],
                6,
                30f
            );
        }

        // The hub must stay in front of the brake.
        float hubX = MathF.Max(0.04f, h - 0.036f - style.Concave - style.Dish);
        Solids.Lathe(
            mesh,
            Paint,
            Matrix4x4.Identity,
            [
                new(hubX + 0.012f, 0f),
                new(hubX + 0.012f, 0.026f),
                new(hubX + 0.006f, 0.034f),
                new(hubX + 0.002f, 0.062f),
                new(hubX - 0.008f, 0.072f),
                new(hubX - 0.05f, 0.076f),
            ],
            30,
            30f
        );
        // Lies 2 mm before the hub and ends at a radius of 0.024, within the hub's flat face of
        // 0.026.
        Solids.Lathe(
            mesh,
            "PlasticGloss",
            Matrix4x4.Identity,
            [new(hubX + 0.014f, 0f), new(hubX + 0.0135f, 0.022f), new(hubX + 0.01f, 0.024f)],
            24,
            30f
        );
        for (int i = 0; i < 5; i++)
        {
            // There are five bolts whatever the spoke count, the first at 36 degrees. At their
            // radius of 0.05 the hub has sloped back to about hubX + 0.0037, so heads reaching
            // hubX + 0.006 stand out a good 2 mm.
            float a = (i + 0.5f) * MathF.Tau / 5f;
            var bolt = Matrix4x4.CreateTranslation(hubX, MathF.Cos(a) * 0.05f, MathF.Sin(a) * 0.05f);
            Solids.Lathe(mesh, "PlasticBlack", bolt, [new(0.006f, 0f), new(0.006f, 0.006f), new(0f, 0.0075f)], 6, 30f);
        }

        Spokes(mesh, hubX, seat);
    }

    private void Spokes(MeshData mesh, float hubX, float seat)
    {
        for (int i = 0; i < style.Spokes; i++)
        {
            // The share is half the angle between neighbours: 36 degrees for five spokes. Fork
            // takes precedence over Split when both are set.
            float angle = i * MathF.Tau / style.Spokes,
                share = MathF.PI / style.Spokes;
            if (style.Fork > 0f)
            {
                // The stem runs 0.02 past the fork so that it overlaps the arms, which start at
                // Fork and end 0.52 of a share to either side, 18.7 degrees for five spokes.
                Spoke(mesh, angle, 0f, 0f, style.Fork + 0.02f, hubX, seat);
                Spoke(mesh, angle, 0f, share * 0.52f, 1f, hubX, seat, style.Fork);
                Spoke(mesh, angle, 0f, -share * 0.52f, 1f, hubX, seat, style.Fork);
            }
            else if (style.Split > 0f)
            {
                Spoke(mesh, angle, -share * style.Split, -share * style.Split, 1f, hubX, seat);
                Spoke(mesh, angle, share * style.Split, share * style.Split, 1f, hubX, seat);
            }
            else
            {
                Spoke(mesh, angle, 0f, 0f, 1f, hubX, seat);
            }
        }
    }

    /// <summary>One arm between two shares of the radius; its ends may stand off the middle line.</summary>
    private void Spoke(MeshData mesh, float angle, float inner, float outer, float end, float hubX, float seat, float start = 0f)
    {
        int steps = detail == Detail.Full ? 6 : 2;
        var face = new List<Vector3[]>();
        var flanks = new List<Vector3[]>();
        float from = 0.055f,
            to = rimRadius - 0.012f - (style.Dish > 0f ? 0.012f : 0f);
        for (int i = 0; i <= steps; i++)
        {
            // Here t is the place along the whole spoke, while i / steps is the place within this
            // piece; they differ for the arms of a fork.
            float t = float.Lerp(start, end, i / (float)steps),
                r = float.Lerp(from, to, t);
            // An arm of a fork ignores "inner" and starts with no spread, on the line of its stem.
            // Otherwise the power of t brings the spread to zero at the hub, so split pairs start
            // together and part on the way out.
            float spread = start > 0f ? outer * MathF.Pow(i / (float)steps, 0.8f) : float.Lerp(inner, outer, t) * MathF.Pow(t, 0.6f);
            float a = angle + spread + style.Twist * t;
            float half = float.Lerp(style.HubWidth, style.LipWidth, t) / 2f * (style.Split > 0f ? 0.62f : 1f);
            // The curve stays near the hub's depth first and comes forward late: halfway out,
            // 0.375 of the way is done.
            float x = float.Lerp(hubX, seat + 0.008f, t * t * (2f - t));
            var outward = new Vector3(0f, MathF.Cos(a), MathF.Sin(a));
            var across = new Vector3(0f, -MathF.Sin(a), MathF.Cos(a));
            Vector3 At(float side, float depth) => outward * r + across * (half * side) + Vector3.UnitX * (x - depth);
            // Near wheels have no flanks, so their face is wider, 1.1 instead of 0.8 of the half
            // width. At full detail the middle stands 1.5 mm proud.
            face.Add(detail == Detail.Full ? [At(-0.8f, 0f), At(0f, -0.0015f), At(0.8f, 0f)] : [At(-1.1f, 0f), At(1.1f, 0f)]);
            // Starts and ends on the edges of the face and leaves the front open for it. As a
            // shape of its own it can take another material.
            flanks.Add([At(0.8f, 0f), At(1f, 0.006f), At(1.05f, 0.04f), At(-1.05f, 0.04f), At(-1f, 0.006f), At(-0.8f, 0f)]);
        }

        new Shape().Loft(face, closedRing: false).AddTo(mesh, Paint, 30f);
        if (detail == Detail.Full)
            new Shape().Loft(flanks, closedRing: false).AddTo(mesh, style.TwoTone ? "PlasticGloss" : Paint, 30f);
    }
}
