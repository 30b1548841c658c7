/*
 * Binds points of a person's surface to joints, giving each a Grip made from at most four weighted
 * bones. The constructor fills a FleshMap with one tapered segment per bone, placed from the
 * joints of a BodyPlan. At then asks that map for the strongest bones at a point and, around the
 * head, lets Face pass part of the head's weight to jaw, smile and brow before packing. Points
 * must be in the plan's modelling posture, since the segments are laid out there.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Figure;

/// <summary>Decides which joints move a point of a person, down to the expression of the face.</summary>
internal sealed class Grips
{
    private readonly FleshMap _flesh = new();
    private readonly BodyPlan _plan;

    public Grips(BodyPlan plan)
    {
        _plan = plan;
        // Narrows torso and arms for a female. Neck, head, legs and feet keep fixed radii, and
        // fingers follow HandSize.
        var t = plan.Shape.Pick(1, .85f);
        Add(Bone.Hips, plan[Bone.Hips] + new Vector3(0, -.06f, 0), plan[Bone.Spine] + new Vector3(0, -.01f, 0), .13f * t, .125f * t, .03f);
        Add(Bone.Spine, plan[Bone.Spine], plan[Bone.Chest], .12f * t, .12f * t, .032f);
        Add(Bone.Chest, plan[Bone.Chest] + new Vector3(0, .03f, 0), plan[Bone.Neck] + new Vector3(0, -.06f, 0), .13f * t, .10f * t, .025f);
        Add(Bone.Neck, plan[Bone.Neck] + new Vector3(0, .015f, 0), plan[Bone.Head] + new Vector3(0, -.01f, 0), .055f, .052f, .014f);
        // Laid around HeadCentre, since the head joint itself lies well below the middle of the
        // skull.
        Add(Bone.Head, plan.HeadCentre + new Vector3(0, -.045f, 0), plan.HeadCentre + new Vector3(0, .05f, -.01f), .07f, .09f, .012f);
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            Vector3 At(Bone left) => plan[left.On(side)];
            Vector3 shoulder = At(Bone.LeftUpperArm),
                elbow = At(Bone.LeftForeArm),
                wrist = At(Bone.LeftHand),
                arm = Vector3.Normalize(elbow - shoulder);
            // Ends .035 before the shoulder while the upper arm starts .03 beyond it, leaving .065
            // in which the two hand over.
            Add(Bone.LeftClavicle.On(side), Vector3.Lerp(At(Bone.LeftClavicle), shoulder, .45f), shoulder - arm * .035f, .05f * t, .055f * t, .024f);
            Add(Bone.LeftUpperArm.On(side), shoulder + arm * .03f, elbow, .052f * t, .040f * t, .016f);
            // The Wrist joint sits .55 of the way from elbow to hand, so these two segments share
            // the forearm; the variable wrist is the Hand joint.
            Add(Bone.LeftForeArm.On(side), elbow, At(Bone.LeftWrist), .040f * t, .037f * t, .012f);
            Add(Bone.LeftWrist.On(side), At(Bone.LeftWrist), wrist, .035f * t, .028f * t, .012f);
            Add(Bone.LeftHand.On(side), wrist - arm * .006f, plan.HandPoint(side, 0, -.075f, 0), .026f * t, .036f * t, .007f);
            Add(Bone.LeftThigh.On(side), At(Bone.LeftThigh) + new Vector3(0, -.03f, 0), At(Bone.LeftShin), .085f, .055f, .022f);
            Add(Bone.LeftShin.On(side), At(Bone.LeftShin), At(Bone.LeftFoot), .055f, .034f, .014f);
            Add(
                Bone.LeftFoot.On(side),
                At(Bone.LeftFoot) + new Vector3(0, -.03f, -.01f),
                At(Bone.LeftToes) + new Vector3(0, .01f, -.015f),
                .040f,
                .030f,
                .010f
            );
            Add(
                Bone.LeftToes.On(side),
                At(Bone.LeftToes) + new Vector3(0, 0, .012f),
                At(Bone.LeftToes) + new Vector3(0, 0, .06f),
                .030f,
                .024f,
                .008f
            );
            for (var first = Bone.LeftThumb1; first <= Bone.LeftLittle1; first += 3)
            for (var i = 0; i < 3; i++)
            {
                var bone = (first + i).On(side);
                // Adding 1 after On(side) needs the finger joints to be consecutive on the right
                // side too. The third joint has no successor and ends at the stored tip.
                Add(bone, plan[bone], i < 2 ? plan[bone + 1] : plan.FingerTip(bone), .0095f * plan.HandSize, .0085f * plan.HandSize, .0028f);
            }
        }
    }

    private void Add(Bone bone, Vector3 from, Vector3 to, float fromRadius, float toRadius, float soft) =>
        _flesh.Add(bone, from, to, fromRadius, toRadius, soft);

    public Grip At(Vector3 p)
    {
        Span<(float Weight, int Bone)> best = stackalloc (float, int)[4];
        _flesh.Find(p, best);
        // A cheap height test before the face is considered; for a male it begins at about -.105
        // in head space, well below the mouth.
        if (p.Y > _plan[Bone.Head].Y - .03f)
            Face(best, _plan.ToHead(p));
        return FleshMap.Pack(best);
    }

    /// <summary>A point that belongs to the head but follows the face's expression.</summary>
    private static void Face(Span<(float Weight, int Bone)> best, Vector3 q)
    {
        // Only the front half of the head, and only where the head leads the list, takes part in
        // expressions.
        if (best[0].Bone != (int)Bone.Head || q.Z < 0)
            return;
        var head = best[0].Weight;
        // The jaw takes over within just .0025 of height, so skin above the line stays with the
        // head when the mouth opens. It fades towards the sides and the back.
        var lower = Smooth(-.0645f, -.0670f, q.Y) * Smooth(.0f, .045f, q.Z) * Smooth(.062f, .035f, MathF.Abs(q.X));
        // A round falloff about each corner of the mouth, at most .85.
        var corner = MathF.Exp(-(Square(MathF.Abs(q.X) - .023f) + Square(q.Y + .062f) * .8f) / Square(.0155f)) * .85f;
        var brow = Smooth(.006f, .020f, q.Y) * Smooth(.062f, .034f, q.Y) * Smooth(.004f, .018f, MathF.Abs(q.X)) * Smooth(.02f, .05f, q.Z);
        lower *= 1 - corner * .5f;
        var right = q.X > 0;
        // Shares are taken from the head's old weight. With lower at .7 and corner at .6 the rest
        // would be -.3, so Max holds it at 0.
        best[0] = (head * MathF.Max(1 - lower - corner - brow, 0), (int)Bone.Head);
        FleshMap.Insert(best, head * lower, (int)Bone.Jaw);
        FleshMap.Insert(best, head * corner, (int)(right ? Bone.RightSmile : Bone.LeftSmile));
        FleshMap.Insert(best, head * brow, (int)(right ? Bone.RightBrow : Bone.LeftBrow));
    }
}
