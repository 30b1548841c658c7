/*
 * Builds the flesh of a body from simple solids laid around the joints of a BodyPlan and adds them
 * to the caller's Sculpture. Torso works up the spine, while limbs, hands and feet go through
 * Both, which runs one routine per side. Joint positions come from the plan and thicknesses from
 * its BodyShape, so a shape must be sized to match the joints it spans. The number passed beside
 * each shape sets how widely it blends with the clay. Nothing is kept between calls: the plan is
 * only read, and the result lies in the Sculpture.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Clay;

namespace Movaria.People.Figure;

/// <summary>Models torso, limbs, hands and feet.</summary>
internal static class BodyClay
{
    public static void Arms(Sculpture clay, BodyPlan plan) => Both(side => Arm(clay, plan, side));

    public static void Legs(Sculpture clay, BodyPlan plan) => Both(side => Leg(clay, plan, side));

    public static void Limbs(Sculpture clay, BodyPlan plan)
    {
        Legs(clay, plan);
        Arms(clay, plan);
    }

    /// <summary>
    /// Kept apart from Limbs, so a caller can model arms and legs without hands and feet.
    /// </summary>
    public static void Extremities(Sculpture clay, BodyPlan plan) =>
        Both(side =>
        {
            Hand(clay, plan, side);
            Foot(clay, plan, side);
        });

    /// <summary>
    /// Runs at once, left before right. The routines name left bones and turn them into the wanted
    /// side with On(side), so most offsets need no sign of their own.
    /// </summary>
    private static void Both(Action<Side> make)
    {
        make(Side.Left);
        make(Side.Right);
    }

    /// <param name="soft">Above 1: transitions as cloth bridges them.</param>
    public static void Torso(Sculpture clay, BodyPlan plan, float soft = 1)
    {
        var shape = plan.Shape;
        // Weight acts on two factors. At 1, w is 1.10 and belly 1.42; at -1 they are .90 and .92,
        // so a stout belly grows far more than a slender one shrinks.
        float w = 1 + shape.Weight * .10f,
            belly = 1 + MathF.Max(shape.Weight, 0) * .42f + MathF.Min(shape.Weight, 0) * .08f;
        // Section heights hang on these three joints and rise from row to row for both body types.
        // The gaps are small: for a female the last chest row lies at 1.359 and the first neck row
        // at 1.383.
        float hips = plan[Bone.Hips].Y,
            chest = plan[Bone.Chest].Y,
            neck = plan[Bone.Neck].Y;
        // Picks one cross-section by body type. Width and back grow with w, the front only with
        // round: a male of weight 1 gets, at hips + .035, a half width of .162 * 1.10 = .178 and a
        // front of .098 * 1.42 = .139. The row at chest - .030 takes half the belly's effect
        // (1.21), and the rows above it none, so the bulge fades out below the ribs.
        Section S(float y, float mw, float mf, float mb, float fw, float ff, float fb, float round = 1) =>
            new(y, shape.Pick(mw, fw) * w, shape.Pick(mf, ff) * round, shape.Pick(mb, fb) * w);
        clay.Add(
            new Loft(
                Vector3.Zero,
                Vector3.UnitY,
                Vector3.UnitZ,
                .05f,
                .05f,
                S(hips - .085f, .152f, .084f, .104f, .158f, .080f, .108f),
                S(hips - .030f, .166f, .094f, .112f, .170f, .088f, .115f, belly),
                S(hips + .035f, .162f, .098f, .107f, .160f, .090f, .106f, belly),
                S(hips + .095f, .150f, .097f, .096f, .134f, .084f, .084f, belly),
                S(chest - .110f, .145f, .096f, .092f, .121f, .080f, .076f, belly),
                S(chest - .030f, .152f, .103f, .092f, .127f, .086f, .082f, belly * .5f + .5f),
                S(chest + .050f, .166f, .112f, .106f, .137f, .092f, .094f),
                S(chest + .120f, .176f, .114f, .116f, .142f, .090f, .101f),
                S(chest + .180f, .168f, .098f, .115f, .136f, .076f, .098f),
                S(neck - .034f, .112f, .062f, .092f, .088f, .050f, .078f),
                S(neck + .006f, .060f, .040f, .068f, .049f, .034f, .058f)
            ),
            0
        );
        // The neck starts below its joint and ends above the head joint, so both ends are buried
        // in the neighbouring masses.
        clay.Add(
            new Stick(
                plan[Bone.Neck] + new Vector3(0, -.03f, .004f),
                plan[Bone.Head] + new Vector3(0, .03f, -.006f),
                shape.Pick(.0575f, .0475f),
                shape.Pick(.0545f, .0445f)
            ),
            .035f
        );
        // Muscle 0 to 1 gives .5 to 1. With the .006 added below, the male slope from neck to
        // shoulder starts .021 thick when soft and .036 when athletic.
        float back = .5f + shape.Muscle * .5f;
        // The sign s chooses the shoulder as well as the offset: positive x is the right side, as
        // in BodyPlan. The outer end is drawn .02 back towards the middle, short of the joint.
        clay.AddPair(
            s => new Stick(
                plan[Bone.Neck] + new Vector3(s * .03f, .028f, -.012f),
                plan[Bone.LeftUpperArm.On(s > 0 ? Side.Right : Side.Left)] + new Vector3(-s * .02f, .012f, -.004f),
                shape.Pick(.030f, .020f) * back + .006f,
                shape.Pick(.036f, .027f)
            ),
            .05f
        );
        // The seat, behind the hips at negative z. All three radii grow with w, and soft widens
        // the blend.
        clay.AddPair(s => new Ellipsoid(new(s * .074f, hips - .045f, -.068f), new Vector3(.080f, .086f, shape.Pick(.050f, .056f)) * w), .05f * soft);
        // Here soft is only a switch: above 1 a single wide form replaces the pair, with a fixed
        // blend of .06. In the other branches it scales the blend.
        if (shape.Type == BodyType.Male && soft > 1) // cloth spans the chest and does not show every muscle
            clay.Add(new Ellipsoid(new(0, chest + .108f, .070f), new(.165f, .085f, .036f + .014f * shape.Muscle)), .06f);
        else if (shape.Type == BodyType.Male)
            clay.AddPair(s => new Ellipsoid(new(s * .082f, chest + .108f, .078f), new(.082f, .058f, .022f + .014f * shape.Muscle)), .05f * soft);
        else
            clay.AddPair(
                s => new Ellipsoid(new(s * .070f, chest + .072f, .078f), new Vector3(.058f, .058f, .052f) * (1 + shape.Weight * .1f)),
                .035f * soft
            );
    }

    private static void Arm(Sculpture clay, BodyPlan plan, Side side)
    {
        var shape = plan.Shape;
        Vector3 shoulder = plan[Bone.LeftUpperArm.On(side)],
            elbow = plan[Bone.LeftForeArm.On(side)],
            wrist = plan[Bone.LeftHand.On(side)];
        // Weight thickens the whole arm through t; m adds muscle, from .88 to 1.08 times t.
        // Sections near the elbow and wrist use t alone, so muscle swells the middle but leaves
        // the joints as they are.
        float t = shape.Pick(.94f, .78f) * (1 + shape.Weight * .12f),
            m = t * (.88f + .2f * shape.Muscle);
        float upper = Vector3.Distance(shoulder, elbow),
            lower = Vector3.Distance(elbow, wrist);
        // The first section lies .012 before the shoulder joint, to root the arm in the torso.
        // Further down, positions are fractions of the measured bone length, so the form follows a
        // longer or shorter arm.
        clay.Add(
            new Loft(
                shoulder,
                elbow - shoulder,
                Vector3.UnitZ,
                .05f * t,
                .034f * t,
                new(-.012f, .050f * m, .054f * m, .056f * m),
                new(.055f, .0535f * m, .054f * m, .057f * m),
                new(upper * .48f, .0455f * m, .0505f * m, .0495f * m),
                new(upper * .78f, .0405f * t, .0435f * t, .0420f * t),
                new(upper, .0375f * t, .0395f * t, .0400f * t)
            ),
            .045f
        );
        // Starts at the elbow with the same half width, .0375 * t, with which the upper arm ends.
        // Change both together, or a step appears at the joint.
        clay.Add(
            new Loft(
                elbow,
                wrist - elbow,
                Vector3.UnitZ,
                .034f * t,
                .024f * t,
                new(0, .0375f * t, .0400f * t, .0395f * t),
                new(lower * .24f, .0415f * m, .0455f * m, .0425f * m),
                new(lower * .48f, .0375f * t, .0415f * t, .0380f * t),
                new(lower * .76f, .0275f * t, .0340f * t, .0315f * t),
                new(lower, .0220f * t, .0290f * t, .0270f * t)
            ),
            .018f
        );
    }

    private static void Leg(Sculpture clay, BodyPlan plan, Side side)
    {
        var shape = plan.Shape;
        Vector3 hip = plan[Bone.LeftThigh.On(side)],
            knee = plan[Bone.LeftShin.On(side)],
            ankle = plan[Bone.LeftFoot.On(side)];
        // Thigh and lower leg scale apart: at weight 1 a male has t = 1.12 but c = 1.08. The thigh
        // changes over to c from .88 of its length, so that it meets the shin at nearly the same
        // size.
        float w = 1 + shape.Weight * .12f,
            t = shape.Pick(1, .99f) * w,
            c = shape.Pick(1, .90f) * (1 + shape.Weight * .08f);
        float thigh = Vector3.Distance(hip, knee),
            shin = Vector3.Distance(knee, ankle);
        clay.Add(
            new Loft(
                hip,
                knee - hip,
                Vector3.UnitZ,
                .06f,
                .05f,
                new(0, .085f * t, .084f * t, .092f * t),
                new(thigh * .2f, .0835f * t, .086f * t, .088f * t),
                new(thigh * .45f, .0745f * t, .080f * t, .073f * t),
                new(thigh * .7f, .0635f * t, .0685f * t, .060f * t),
                new(thigh * .88f, .0555f * c, .0600f * c, .0545f * c),
                new(thigh, .0530f * c, .0585f * c, .0515f * c)
            ),
            .03f
        );
        // The back radius peaks at .30 of the length, .0660 against .0460 in front, which makes
        // the calf.
        clay.Add(
            new Loft(
                knee,
                ankle - knee,
                Vector3.UnitZ,
                .05f,
                .034f,
                new(0, .0525f * c, .0570f * c, .0510f * c),
                new(shin * .12f, .0500f * c, .0490f * c, .0560f * c),
                new(shin * .30f, .0535f * c, .0460f * c, .0660f * c),
                new(shin * .50f, .0460f * c, .0420f * c, .0550f * c),
                new(shin * .74f, .0345f * c, .0360f * c, .0370f * c),
                new(shin * .92f, .0310f * c, .0345f * c, .0345f * c),
                new(shin, .0320f * c, .0350f * c, .0370f * c)
            ),
            .018f
        );
    }

    private static void Hand(Sculpture clay, BodyPlan plan, Side side)
    {
        // HandPoint already scales positions by HandSize, but radii are not touched by it and need
        // z here. Fingers use fine, which makes female ones a further 7% thinner.
        float z = plan.HandSize,
            fine = plan.Shape.Pick(1, .93f) * z;
        // Solids with axes of their own must be given the hand's 45 degree turn; P turns only
        // their centres.
        var turn = BodyPlan.HandTurn(side);
        Vector3 P(float back, float up, float thumb) => plan.HandPoint(side, back, up, thumb);
        clay.Add(new RoundBox(P(-.001f, -.052f, 0), new Vector3(.0130f, .044f, .0375f) * z, .0125f * z, turn), .018f);
        // The pad below the thumb, set towards the palm by its negative first offset; the next one
        // is its counterpart on the little finger's side.
        clay.Add(new Ellipsoid(P(-.007f, -.036f, .022f), new Vector3(.014f, .032f, .017f) * z, turn), .012f);
        clay.Add(new Ellipsoid(P(-.006f, -.044f, -.024f), new Vector3(.012f, .032f, .013f) * z, turn), .012f);
        // Relies on the order of Bone: three consecutive joints per finger, from thumb to little
        // finger.
        for (var first = Bone.LeftThumb1; first <= Bone.LeftLittle1; first += 3)
        {
            var thumb = first == Bone.LeftThumb1;
            var r =
                (
                    thumb ? .0122f
                    : first == Bone.LeftLittle1 ? .0078f
                    : .0090f
                ) * fine;
            // Each finger is built by itself, its segments joined with .003, and only then blended
            // into the hand with its own, wider radius.
            var finger = new Sculpture();
            for (var i = 0; i < 3; i++)
            {
                Vector3 a = plan[(first + i).On(side)],
                    b = i < 2 ? plan[(first + i + 1).On(side)] : plan.FingerTip((first + i).On(side));
                // Moves the root back by half a segment: for a male index finger .0395 / 2, about
                // .020. The thumb keeps its joint.
                if (i == 0 && !thumb)
                    a += (a - b) * .5f; // the root lies inside the palm
                // Radii taper without widening at a joint: 1.04 to .98, .96 to .89, then .88 to
                // .80 of r. The last segment stops at .72 of the way to the tip.
                finger.Add(new Stick(a, i < 2 ? b : Vector3.Lerp(a, b, .72f), r * (1.04f - i * .08f), r * (.98f - i * .09f)), .003f);
            }
            clay.Add(finger, thumb ? .012f : .0045f);
        }
    }

    private static void Foot(Sculpture clay, BodyPlan plan, Side side)
    {
        // Feet need the sign, since ball and toes are shifted sideways in opposite directions: the
        // ball .002 outwards, the toes .002 inwards.
        float s = side == Side.Right ? 1 : -1,
            z = plan.Shape.Pick(1, .90f);
        Vector3 ankle = plan[Bone.LeftFoot.On(side)],
            ball = plan[Bone.LeftToes.On(side)];
        // The heel's height is absolute, not relative to the ankle: centre .036 less a male radius
        // of .036 puts its underside at y = 0.
        clay.Add(new Ellipsoid(ankle with { Y = .036f, Z = ankle.Z - .022f }, new Vector3(.032f, .036f, .036f) * z), .03f);
        clay.Add(new Stick(ankle + new Vector3(0, -.022f, .01f), ball + new Vector3(0, .012f, -.01f), .036f * z, .026f * z), .03f);
        clay.Add(new Ellipsoid(ball + new Vector3(s * .002f, .002f, -.004f), new Vector3(.045f, .024f, .05f) * z), .025f);
        clay.Add(new Ellipsoid(ball + new Vector3(-s * .002f, -.004f, .045f), new Vector3(.038f, .017f, .034f) * z), .02f);
    }
}
