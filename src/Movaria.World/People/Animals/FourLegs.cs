using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Limbs;
using Movaria.People.Animation.Rig;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Animals;

/// <summary>Standing, walking and running on four legs, for animals of any size.</summary>
internal static class FourLegs
{
    private const float WalkStride = .74f,
        WalkContact = .64f,
        RunStride = .62f,
        RunContact = .4f;

    public static Clip Walk(Skeleton skeleton) => Gait(skeleton, Cycle(skeleton, 1), WalkStride, WalkContact, .10f);

    public static Clip Run(Skeleton skeleton) => Gait(skeleton, Cycle(skeleton, .5f), RunStride, RunContact, .20f);

    /// <summary>Looks about, grazes, chews with its head half down, and turns to look behind.</summary>
    public static Clip[] Idles(Skeleton skeleton) =>
        [
            Stand(skeleton, t => (MathF.Sin(t * MathF.Tau) * 5, MathF.Sin(t * MathF.Tau + 1) * 16)),
            Stand(skeleton, t => (86 + MathF.Sin(t * MathF.Tau * 4) * 3, MathF.Sin(t * MathF.Tau) * 14)),
            Stand(skeleton, t => (26 + MathF.Sin(t * MathF.Tau * 6) * 2, 6)),
            Stand(skeleton, t => (2, -34 + MathF.Sin(t * MathF.Tau) * 8)),
        ];

    private static Clip Gait(Skeleton skeleton, float cycle, float stride, float contact, float lift) =>
        new(cycle, true, t => Draw(skeleton, t / cycle, stride, contact, lift, t, default))
        {
            // A foot on the ground goes back as fast as the body goes on.
            Speed = stride * skeleton.HipHeight / .84f / (contact * cycle),
        };

    private static Clip Stand(Skeleton skeleton, Func<float, (float Down, float Aside)> head) =>
        new(6, true, t => Draw(skeleton, t / 6, 0, 1, 0, t, head(t / 6)));

    /// <summary>Bigger animals step slower, as pendulums do.</summary>
    private static float Cycle(Skeleton skeleton, float pace) => 1.15f * pace * MathF.Sqrt(skeleton.HipHeight / .84f);

    /// <param name="stride">How far a foot travels on the ground, in shares of the height.</param>
    private static RigPose Draw(Skeleton skeleton, float phase, float stride, float contact, float lift, float time, (float Down, float Aside) neck)
    {
        var pose = new RigPose();
        var h = skeleton.HipHeight / .84f;
        float angle = phase * MathF.Tau,
            run = lift > .15f ? 1 : 0,
            move = stride > 0 ? 1 : 0;
        pose.Hips = new Vector3(0, (MathF.Cos(angle * 2) * (.008f + run * .022f) * move - run * .02f) * .96f / .84f, 0); // the skeleton scales it back
        pose[Bone.Hips] = Turn(MathF.Sin(angle * 2 + 1) * run * 4, MathF.Sin(angle) * 3 * move, MathF.Cos(angle) * 2 * move);
        pose[Bone.Chest] = Turn(-MathF.Sin(angle * 2 + 1) * run * 4, -MathF.Sin(angle) * 3 * move, -MathF.Cos(angle) * 2 * move);
        pose[Bone.Neck] = Turn(MathF.Sin(angle * 2 + .5f) * 3.5f * move + neck.Down + run * 12, neck.Aside, 0);
        pose[Bone.Head] = Turn(-MathF.Sin(angle * 2 + .2f) * 3 * move - neck.Down * .25f - run * 10, neck.Aside * .7f, 0);
        for (var i = 0; i < 3; i++)
            pose[Bone.LeftThumb1 + i] = Turn(-run * 14, MathF.Sin(time * MathF.Tau * (move == 0 ? 1 : 2 / 1.15f) / 1 - i * .7f) * 9, 0);
        var posture = new Posture();
        posture.Solve(skeleton, pose);
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            // Walking, the feet follow each other; trotting, opposite corners move together.
            float right = side == Side.Right ? .5f : 0,
                hind = phase + right,
                front = phase + right + (run > 0 ? .5f : .25f);
            var (place, pitch) = Step(hind, stride * h, contact, lift * h);
            Bone toes = Bone.LeftToes.On(side),
                foot = Bone.LeftFoot.On(side),
                hand = Bone.LeftHand.On(side);
            var sole = Turn(pitch, 0, 0);
            Vector3 ground = skeleton.Modelling[(int)toes],
                hock = skeleton.Modelling[(int)foot] - ground;
            Reach.Foot(skeleton, pose, posture, side, ground + place + Vector3.Transform(hock, sole), Vector3.UnitZ, sole);
            (place, pitch) = Step(front, stride * h, contact, lift * h);
            // The front foot folds back when it lifts.
            var fold = Turn(pitch * 1.5f, 0, 0);
            ground = skeleton.Modelling[(int)hand] with { Y = 0 };
            Reach.Hand(
                skeleton,
                pose,
                posture,
                side,
                ground + place + Vector3.Transform(skeleton.Modelling[(int)hand] - ground, fold),
                -Vector3.UnitZ,
                fold
            );
        }
        return pose;
    }

    private static (Vector3 Place, float Pitch) Step(float phase, float stride, float contact, float lift)
    {
        phase -= MathF.Floor(phase);
        if (stride <= 0)
            return (Vector3.Zero, 0);
        if (phase < contact)
            return (new(0, 0, stride * (.5f - phase / contact)), MathF.Max(phase / contact - .7f, 0) * 60);
        var t = (phase - contact) / (1 - contact);
        var ease = Smooth(t);
        return (new(0, lift * MathF.Sin(t * MathF.PI), stride * (ease - .5f)), 18 * (1 - ease) + MathF.Sin(t * MathF.PI) * 34 * (1 - t * .6f));
    }

    private static Quaternion Turn(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * MathF.PI / 180, x * MathF.PI / 180, z * MathF.PI / 180);
}
