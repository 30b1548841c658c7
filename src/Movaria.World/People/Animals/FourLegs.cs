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

    /// <summary>Seconds of an idle clip. Its movements must fit into it a whole number of times.</summary>
    private const float IdleLength = 12;

    public static Clip Walk(Skeleton skeleton) => Gait(skeleton, Cycle(skeleton, 1), WalkStride, WalkContact, .10f);

    public static Clip Run(Skeleton skeleton) => Gait(skeleton, Cycle(skeleton, .5f), RunStride, RunContact, .20f);

    /// <summary>Looks about, grazes, chews with its head half down, and turns to look behind.</summary>
    public static Clip[] Idles(Skeleton skeleton)
    {
        float ground = GrazingAngle(skeleton);
        return
        [
            Stand(skeleton, t => new(Wave(t, 1) * 4 - 3, Glance(t) * 34) { Ears = Wave(t, 3, 1) }),
            // It tears off a few mouthfuls, moves its head on, and now and then lifts it a little to chew.
            Stand(skeleton, t =>
                new(ground - 7 * MathF.Max(0, Wave(t, 2)) + 2.5f * Wave(t, 9), Wave(t, 1) * 16 + 3 * Wave(t, 9, 1))
                {
                    Jaw = MathF.Max(0, Wave(t, 18)),
                    Ears = .5f * Wave(t, 5),
                }
            ),
            Stand(skeleton, t => new(ground * .3f + Wave(t, 2) * 3, 8 * Wave(t, 1)) { Jaw = MathF.Max(0, Wave(t, 15)), Ears = Wave(t, 4) }),
            Stand(skeleton, t => new(-4 + Wave(t, 2), -62 + Wave(t, 1) * 9) { Ears = 1 }),
        ];
    }

    /// <param name="Down">Degrees by which neck and head bow, in sum.</param>
    /// <param name="Aside">Degrees by which they turn to the right.</param>
    private readonly record struct Carriage(float Down, float Aside)
    {
        /// <summary>How far the mouth is open, 0 to 1.</summary>
        public float Jaw { get; init; }

        /// <summary>1 pricked forwards, -1 laid back.</summary>
        public float Ears { get; init; }
    }

    private static Clip Gait(Skeleton skeleton, float cycle, float stride, float contact, float lift) =>
        new(cycle, true, t => Draw(skeleton, t / cycle, stride, contact, lift, t, default))
        {
            // A foot on the ground goes back as fast as the body goes on.
            Speed = stride * skeleton.HipHeight / .84f / (contact * cycle),
        };

    private static Clip Stand(Skeleton skeleton, Func<float, Carriage> head) =>
        new(IdleLength, true, t => Draw(skeleton, t / IdleLength, 0, 1, 0, t, head(t / IdleLength)));

    /// <summary>Bigger animals step slower, as pendulums do.</summary>
    private static float Cycle(Skeleton skeleton, float pace) => 1.15f * pace * MathF.Sqrt(skeleton.HipHeight / .84f);

    /// <summary>How far this animal has to bow until its mouth is in the grass, or its face points straight down.</summary>
    private static float GrazingAngle(Skeleton skeleton)
    {
        const float FaceDown = 112;
        var posture = new Posture();
        for (float down = 40; down < FaceDown; down += 2)
        {
            posture.Solve(skeleton, Draw(skeleton, 0, 0, 1, 0, 0, new(down, 0)), AnimalModel.Joints);
            if (posture.Joints[(int)AnimalModel.Mouth].Y < .09f * skeleton.HipHeight)
                return down;
        }

        return FaceDown;
    }

    /// <param name="stride">How far a foot travels on the ground, in shares of the height.</param>
    private static RigPose Draw(Skeleton skeleton, float phase, float stride, float contact, float lift, float time, Carriage neck)
    {
        var pose = new RigPose();
        var h = skeleton.HipHeight / .84f;
        float angle = phase * MathF.Tau,
            run = lift > .15f ? 1 : 0,
            move = stride > 0 ? 1 : 0,
            // To reach the ground it lets its shoulders sink between the front legs.
            bow = 5 * Smooth(55, 105, neck.Down),
            breath = (1 - move) * MathF.Sin(time * MathF.Tau / 3) * .4f;
        pose.Hips = new Vector3(0, (MathF.Cos(angle * 2) * (.008f + run * .022f) * move - run * .02f) * .96f / .84f, 0); // the skeleton scales it back
        pose[Bone.Hips] = Turn(MathF.Sin(angle * 2 + 1) * run * 4 + bow, MathF.Sin(angle) * 3 * move, MathF.Cos(angle) * 2 * move);
        pose[Bone.Spine] = Turn(-MathF.Sin(angle * 2 + 1) * run * 4 + bow * .6f, -MathF.Sin(angle) * 3 * move, -MathF.Cos(angle) * 2 * move);
        // The neck bends along its whole length, and the head keeps the face from pointing at the chest.
        float nod = MathF.Sin(angle * 2 + .5f) * 3.5f * move + run * 12 + breath;
        pose[AnimalModel.NeckRoot] = Turn(neck.Down * .5f + nod * .5f, neck.Aside * .3f, 0);
        pose[Bone.Neck] = Turn(neck.Down * .5f + nod * .5f, neck.Aside * .35f, 0);
        pose[Bone.Head] = Turn(-MathF.Sin(angle * 2 + .2f) * 3 * move - neck.Down * .42f - run * 10, neck.Aside * .35f, neck.Aside * -.1f);
        pose[Bone.Jaw] = Turn(neck.Jaw * 9, neck.Jaw * 4, 0);
        foreach (var (ear, side) in ((Bone, float)[])[(AnimalModel.LeftEar, -1), (AnimalModel.LeftEar.On(Side.Right), 1)])
            pose[ear] = Turn(neck.Ears * 14 - run * 30, side * (neck.Ears * -22 + run * 20), 0);
        for (var i = 0; i < 3; i++)
            pose[Bone.LeftThumb1 + i] = Turn(-run * 14, MathF.Sin((move == 0 ? time * MathF.Tau : angle) - i * .7f) * 9, 0);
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

    /// <summary>So many waves in a clip.</summary>
    private static float Wave(float share, int count, float shift = 0) => MathF.Sin(share * count * MathF.Tau + shift);

    /// <summary>Looks to one side, rests there, and turns to the other, instead of swinging to and fro.</summary>
    private static float Glance(float share) => MathF.Tanh(4 * Wave(share, 1));

    private static Quaternion Turn(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(y * MathF.PI / 180, x * MathF.PI / 180, z * MathF.PI / 180);
}
