/*
 * Shapes trousers, skirts and shoes as distance fields in metres, negative inside the material,
 * with Y as height and +X as the wearer's right. The garment methods share one path: take joint
 * heights from the plan, build a solid from the body and simple forms, cut it at its edges, then
 * append panels to the caller's list. A panel pairs a field with a material slot, a bounding box,
 * a cell size and a triangle budget. Bands and pockets are derived from the finished cloth, so it
 * has to exist first and they move with it. The field returned is the garment without its trim.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Outfit;

public sealed partial class Tailor
{
    private Field Trousers(GarmentDesign d, List<Panel> panels)
    {
        var shape = _plan.Shape;
        float hips = _plan[Bone.Hips].Y,
            waist = hips + .055f,
            knee = _plan[Bone.LeftShin].Y,
            gap = d.Thick * .75f,
            loose = d.Loose;
        // Length blends from 10 cm below the hip joint to 6.2 cm above the ground. With hips at
        // .95, a Length of .5 puts the hem at .456, halfway between .85 and .062.
        var hem = float.Lerp(hips - .10f, .062f, d.Length);
        var legs = new Derived(body.Legs, (l, p) =>
        {
            // A bell curve that peaks 5 cm above the hem; multiplying by Length gives shorts
            // weaker folds there than full-length trousers.
            var nearHem = MathF.Exp(-Square((p.Y - hem - .05f) / .06f)) * d.Length;
            // Fold depth grows with Loose but is capped at a fifth of the gap. With the default
            // Thick of .008 the gap is .006 and the cap .0012, so a Loose of .4, which asks for
            // .0028, is held to the cap. The last factor deepens folds at the knee, hem and hip.
            var folds =
                Crease(p, 40)
                * MathF.Min(MathF.Max(.0018f + loose * .0026f, 0), gap * .2f)
                * (.5f + MathF.Exp(-Square((p.Y - knee) / .09f)) * 1.2f + nearHem * 1.5f + Smooth(hips - .16f, hips - .05f, p.Y) * .8f);
            return l.At(p) - gap - MathF.Max(loose, 0) * .004f + folds;
        });
        // The straight leg that cloth makes where the calf and ankle curve in.
        var tubes = new Sculpture();
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            Vector3 hip = _plan[Bone.LeftThigh.On(side)],
                shin = _plan[Bone.LeftShin.On(side)],
                foot = _plan[Bone.LeftFoot.On(side)];
            float s = side == Side.Right ? 1 : -1,
                t = shape.Pick(1, .93f) * (1 + shape.Weight * .1f),
                wide = (.050f + loose * .024f) * t;
            // The axis runs from hip to foot and is usually not vertical, so a height can't serve
            // directly as a position along it.
            var way = foot - hip;
            var length = way.Length();
            // Turns a height into a distance along that axis: 0 at the hip joint, the full leg
            // length at the foot joint, and more than that below it. The loft's sections can then
            // be given by knee and hem heights.
            float K(float y) => (hip.Y - y) / (hip.Y - foot.Y) * length;
            tubes.Add(
                new Loft(
                    hip,
                    way,
                    Vector3.UnitZ,
                    .03f,
                    .03f,
                    new(.10f, .070f * t, .074f * t, .072f * t),
                    new(K(knee + .06f), (.055f + loose * .012f) * t, (.060f + loose * .010f) * t, (.054f + loose * .016f) * t),
                    new(K(knee - .12f), (.050f + loose * .020f) * t, (.048f + loose * .020f) * t, (.060f + loose * .012f) * t),
                    new(K(.03f), wide, wide * 1.08f, wide * 1.12f)
                ),
                .02f
            );
        }
        // Legs, tubes and seat are blended first and cut afterwards, so one pair of planes ends
        // them all at the same hem and waist. Cutting the parts separately would let the blends
        // bulge past those edges.
        var cloth = new Derived(legs, (l, p) =>
        {
            var seat = body.Torso.At(p) - gap;
            var d0 = Fillet.Join(Fillet.Join(l.At(p), tubes.At(p) + Crease(p, 34) * (.0015f + MathF.Max(loose, 0) * .003f), .02f), seat, .035f);
            return Fillet.Common(d0, MathF.Max(hem - p.Y, p.Y - waist), .005f);
        });
        var tint = Inside(body.Flesh, gap);
        Vector3 low = new(-.32f, hem - .04f, -.24f),
            high = new(.32f, waist + .03f, .24f);
        panels.Add(new Panel("Bottom", cloth, low, high, .0092f, d.Length > .6f ? 3600 : 2600) { Tint = tint });
        // The line given to Band is zero 1.7 cm below the waist. The box starts 6 cm below it, so
        // that the grid covers the waistband alone and not the legs.
        panels.Add(
            new Panel("BottomTrim", Band(cloth, p => p.Y - waist + .017f, .018f, .0042f), low with { Y = waist - .06f }, high, .0072f, 500)
            {
                Tint = tint,
            }
        );
        if (d.Cuffs)
            panels.Add(
                new Panel("Bottom", Band(cloth, p => p.Y - hem - .016f, .020f, .0060f), low, high with { Y = hem + .06f }, .0065f, 700)
                {
                    Tint = tint,
                }
            );
        // The band follows the plane Z = -.004, which would run down both the inner and outer side
        // of a leg; the maximum with .07 - |X| drops whatever lies within 7 cm of the middle.
        if (d.Stripe)
            panels.Add(
                new Panel(
                    "BottomTrim",
                    new Derived(Band(cloth, p => p.Z + .004f, .014f, .0042f), (c, p) => MathF.Max(c.At(p), .07f - MathF.Abs(p.X))),
                    low,
                    high,
                    .0066f,
                    1100
                )
            );
        if (d.Pockets)
            foreach (var s in new[] { -1, 1 })
            {
                // The centre sits 62 % of the way from hip joint to knee, on the outside of the
                // thigh.
                var at = new Vector3(s * .155f, float.Lerp(hips, knee, .62f), 0);
                // The cloth is grown by 1 cm and kept only inside a rounded box, so the pocket
                // follows the leg's curve. The box's half sizes stay below the 10 cm margin of the
                // panel, otherwise the mesh would be clipped.
                panels.Add(
                    new Panel(
                        "Bottom",
                        new Derived(cloth, (c, p) => Fillet.Common(c.At(p) - .010f, new RoundBox(at, new(.06f, .075f, .058f), .012f).At(p), .005f)),
                        at - new Vector3(.1f),
                        at + new Vector3(.1f),
                        .0065f,
                        420
                    )
                );
            }
        return cloth;
    }

    private Field Skirt(GarmentDesign d, List<Panel> panels)
    {
        var shape = _plan.Shape;
        float hips = _plan[Bone.Hips].Y,
            waist = hips + .075f,
            gap = d.Thick * .75f,
            flare = d.Skirt;
        // The same blend as for trousers, but the longest skirt ends at 10 cm above the ground
        // instead of 6.2.
        var hem = float.Lerp(hips - .10f, .10f, d.Length);
        float w = shape.Pick(.176f, .178f),
            f = shape.Pick(.108f, .100f),
            b = shape.Pick(.128f, .136f);
        // With the axis pointing up from the origin, the first number of a section is simply its
        // height. The end sections lie 2 cm beyond hem and waist, so the edges come from the cut
        // and not from the ends of the loft. A Skirt of 1.5 makes the hem half as wide again as
        // the hips.
        var fall = new Loft(
            Vector3.Zero,
            Vector3.UnitY,
            Vector3.UnitZ,
            .02f,
            .02f,
            new(hem - .02f, w * flare, f * flare * 1.12f, b * flare),
            new(float.Lerp(hem, hips, .6f), w * float.Lerp(1.02f, flare, .42f), f * float.Lerp(1.05f, flare, .5f), b * float.Lerp(1.02f, flare, .4f)),
            new(hips - .04f, w, f, b),
            new(waist + .02f, w * .80f, f * .92f, b * .76f)
        );
        // This has to be a whole number: the angle jumps by a full turn behind the wearer, and
        // only whole waves meet there without a step.
        var pleats = d.Pockets ? 15 : 7;
        var cloth = new Derived(body.Torso, (t, p) =>
        {
            // The waves deepen from hips to hem and with the flare. At a Skirt of 1.5 they reach
            // .002 + .0055 = .0075 at the hem; at 1 they stay at .002 all the way down.
            var wave = MathF.Sin(MathF.Atan2(p.X, p.Z) * pleats + MathF.Sin(p.Y * 9) * .5f) * (.002f + .011f * (flare - 1) * Smooth(hips, hem, p.Y));
            return Fillet.Common(Fillet.Join(t.At(p) - gap, fall.At(p) + wave, .02f), MathF.Max(hem - p.Y, p.Y - waist), .005f);
        });
        // Faces that look almost straight down are darkened to a quarter, which shades the
        // underside of the skirt.
        var tint = new Func<Vector3, Vector3, Vector3>((p, n) => Vector3.One * (n.Y < -.8f ? .25f : 1));
        Vector3 low = new(-.45f, hem - .04f, -.42f),
            high = new(.45f, waist + .03f, .42f);
        panels.Add(new Panel("Bottom", cloth, low, high, .0100f, 2600) { Tint = tint, Grip = p => SkirtGrip(p, hips) });
        panels.Add(new Panel("BottomTrim", Band(cloth, p => p.Y - waist + .015f, .016f, .0042f), low with { Y = waist - .06f }, high, .0072f, 460));
        return cloth;
    }

    /// <summary>A skirt follows both thighs, more of the nearer one, and never wraps around a single leg.</summary>
    private static Grip SkirtGrip(Vector3 p, float hips)
    {
        // The hips keep at least 18 % of the weight even at the hem, and the change from left to
        // right thigh is spread over 26 cm across the middle.
        float down = Smooth(hips + .02f, hips - .24f, p.Y) * .82f,
            right = Smooth(-.13f, .13f, p.X);
        // The weights add up to 1 for whatever down and right are. Low on the skirt and exactly in
        // the middle they are .18, .41 and .41.
        return new Grip((byte)Bone.Hips, (byte)Bone.LeftThigh, (byte)Bone.RightThigh, 0, new Vector4(1 - down, down * (1 - right), down * right, 0));
    }

    private Field Shoes(GarmentDesign d, List<Panel> panels)
    {
        var z = _plan.Shape.Pick(1, .90f);
        var all = new Sculpture();
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            float s = side == Side.Right ? 1 : -1,
                top = .062f + d.Length;
            Vector3 ankle = _plan[Bone.LeftFoot.On(side)],
                ball = _plan[Bone.LeftToes.On(side)],
                shin = _plan[Bone.LeftShin.On(side)];
            // Height is set to zero, so the offsets added to the heel below are heights above the
            // ground.
            var heel = new Vector3(ankle.X, 0, ankle.Z - .022f);
            // Heel, instep, ball, toes and shaft are blended into one uncut form. The shaft goes
            // up 55 % of the way to the shin joint, which bounds how tall a boot can get, whatever
            // Length asks for.
            var upper = new Sculpture()
                .Add(new Ellipsoid(heel with { Y = .036f }, new Vector3(.041f, .046f, .046f) * z), 0)
                .Add(new Stick(heel + new Vector3(0, .068f, .026f), ball + new Vector3(0, .020f, -.012f), .0400f * z, .0330f * z), .03f)
                .Add(new Ellipsoid(ball + new Vector3(s * .001f, .006f, 0), new Vector3(.0520f, .034f, .062f) * z), .025f)
                .Add(new Ellipsoid(ball + new Vector3(-s * .004f, .002f, .052f), new Vector3(.0440f, .0275f, .038f) * z), .022f)
                .Add(new Stick(ankle + new Vector3(0, -.02f, -.002f), Vector3.Lerp(ankle, shin, .55f), .0445f * z, .060f * z), .020f);
            // Cuts the form 4 mm above the ground and along a top line that climbs 14 % towards
            // the toes: 10 cm in front of the ankle it is 1.4 cm higher. Creases appear only when
            // the shaft is longer than 9 cm.
            var floor = new Derived(upper, (u, p) =>
                Fillet.Common(
                    u.At(p) + (d.Length > .09f ? Crease(p, 70) * .0016f : 0),
                    MathF.Max(.004f - p.Y, p.Y - top - (p.Z - ankle.Z) * .14f),
                    .006f
                )
            );
            // The sole follows the shoe's outline, a little wider, and lifts at the toes.
            var outline = new Derived(upper, (u, p) =>
            {
                // Zero until 2 cm past the ball, then 14 % of the distance beyond; 7 cm past the
                // ball the sole is lifted by 7 mm.
                var lift = MathF.Max(p.Z - ball.Z - .02f, 0) * .14f;
                // Sampling no lower than 2 cm carries the outline straight down instead of
                // following the form as it rounds in. The slab's top stays at .013 plus the lift,
                // so a thicker sole grows downwards: with .022 it reaches from -.009 to .013.
                return Fillet.Common(
                    u.At(p with { Y = MathF.Max(.020f, p.Y) }) - .0042f,
                    MathF.Abs(p.Y - .010f + d.Sole * .5f - .003f - lift) - d.Sole * .5f,
                    .005f
                );
            });
            Vector3 low = new(ankle.X - .10f, -.04f, ankle.Z - .11f),
                high = new(ankle.X + .10f, top + .06f, ball.Z + .14f);
            // Points under 1.4 cm borrow the bone weights found at that height, so the sole bends
            // together with the foot above it.
            Grip Sole(Vector3 p) => body.Grips.At(p with { Y = MathF.Max(p.Y, .014f) });
            panels.Add(
                new Panel("Shoe", floor, low, high, .0056f, 1150)
                {
                    Tint = (p, n) => Vector3.One * (p.Y > top - .02f && n.Y > .75f ? .25f : 1),
                    Shade = .45f,
                }
            );
            panels.Add(new Panel("ShoeSole", outline, low, high with { Y = .05f }, .0050f, 620) { Grip = Sole, Shade = .3f });
            // Closed is the enum's default, so a shoe whose design names no front gets laces.
            if (d.Front == Front.Closed)
                for (var i = 0; i < 4; i++)
                {
                    // Dividing by 3.2 instead of 3 stops the last lace at 94 % of the way to the
                    // ankle. X is replaced afterwards, which keeps the laces in one row although
                    // ball and ankle may differ sideways.
                    var at = Vector3.Lerp(ball + new Vector3(0, .05f, -.004f), ankle + new Vector3(0, .012f, .050f), i / 3.2f) with
                    {
                        X = ankle.X + s * .002f,
                    };
                    // Ends and middle are settled on the uncut form one by one, so the lace bends
                    // over the instep instead of passing through it.
                    Vector3 a = upper.Settle(at + new Vector3(-.019f, .02f, 0), 5),
                        b = upper.Settle(at + new Vector3(.019f, .02f, 0), 5),
                        m = upper.Settle(at + new Vector3(0, .02f, 0), 5);
                    // A low shoe ends before its upper laces, which would hang in the air over it.
                    if (m.Y > top + (m.Z - ankle.Z) * .14f)
                        break;
                    panels.Add(
                        new Panel(
                            "ShoeTrim",
                            new Sculpture().Add(new Stick(a, m, .0026f, .0034f), 0).Add(new Stick(m, b, .0034f, .0026f), .003f),
                            m - new Vector3(.04f),
                            m + new Vector3(.04f),
                            .0032f,
                            90
                        )
                    );
                }
            if (d.Stripe)
                panels.Add(new Panel("ShoeTrim", Band(floor, p => p.Z - ankle.Z - .040f + p.Y * .5f, .009f, .0035f), low, high, .0050f, 300));
            all.Add(floor, 0);
        }
        return all;
    }
}
