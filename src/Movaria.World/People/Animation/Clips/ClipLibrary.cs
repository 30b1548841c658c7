/*
 * Makes a Clip for each Movement as soon as a library is constructed, posed on the skeleton it is
 * given, so that later lookups only read. Movements on the spot are skits of key poses, while
 * strolling, walking and running are computed by Gait; both end in Shoot, which yields the Clip.
 * Lean, Alive and Blink are shared building blocks that the other skits of this class use as well.
 */
using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Clips;

/// <summary>
/// Each value needs an entry in the dictionary of ClipLibrary; the indexer throws a
/// KeyNotFoundException for one without.
/// </summary>
public enum Movement
{
    Idle,
    LookAround,
    Phone,
    KickBall,
    /// <summary>
    /// From here on the clips come from Gait and carry a Speed, so ClipPlayer scales their rate:
    /// Walk at .66 m/s plays at half speed.
    /// </summary>
    Stroll,
    Walk,
    Run,
}

/// <summary>Every movement, made once for a body type and shared by everybody with it.</summary>
public sealed class ClipLibrary(Skeleton skeleton)
{
    private const Side L = Side.Left,
        R = Side.Right;

    internal static readonly Gait Walk = new(Speed: 1.32f, Cycle: 1.08f, Contact: .61f);

    private static readonly Gait Stroll = new(Speed: 1, Cycle: 1.22f, Contact: .64f)
    {
        Swing = 15,
        Bob = .014f,
        Sway = .024f,
        Tilt = 4.5f,
        Turn = 7,
        Narrow = .055f,
    };

    /// <summary>
    /// A foot is down for .34 of the cycle, less than half, so Gait uses its running numbers. Twice
    /// a cycle both feet are in the air, for .16 * .70 = .11 s each time.
    /// </summary>
    internal static readonly Gait Run = new(Speed: 3.7f, Cycle: .70f, Contact: .34f)
    {
        Lift = .26f,
        Bob = .034f,
        Sway = .012f,
        Turn = 9,
        Lean = 9,
        Swing = 38,
        Elbow = 86,
        Drop = .050f,
        Narrow = .05f,
    };

    private readonly Dictionary<Movement, Clip> _clips = new()
    {
        [Movement.Idle] = Idle().Shoot(skeleton),
        [Movement.LookAround] = LookAround().Shoot(skeleton),
        [Movement.Phone] = Phone().Shoot(skeleton),
        [Movement.KickBall] = KickBall().Shoot(skeleton),
        [Movement.Stroll] = Stroll.Shoot(skeleton),
        [Movement.Walk] = Walk.Shoot(skeleton),
        [Movement.Run] = Run.Shoot(skeleton),
    };

    public Clip this[Movement movement] => _clips[movement];

    /// <summary>For a portrait from straight ahead: the shoulders turned away, the head brought back and tilted, and beaming.</summary>
    public static RigPose TakePhoto(Skeleton skeleton) =>
        new Sketch().Back(3, -20, 2).Shoulder(L, -3).Head(-1, 27, 5).Face(smile: 1.3f, brows: .2f, mouth: .55f).Finish(skeleton);

    /// <summary>Breath, a little balance, and now and then a blink.</summary>
    internal static Action<float, Sketch> Alive(float length, float smile = .34f, float brows = .08f) =>
        (time, s) =>
        {
            // A whole number of breaths fits the length, so the sine ends where it began and the
            // loop has no seam. 6.8 s gives two breaths of 3.4 s; 4.6 s gives 1.35, rounded to
            // one.
            var turns = MathF.Max(1, MathF.Round(length / 3.4f));
            var breath = MathF.Sin(time / length * turns * MathF.Tau);
            // Shoulders move between .1 and 2.3 degrees. Shoulder and Face replace what was there,
            // they don't add to it.
            s.Shoulder(L, 1.2f + breath * 1.1f).Shoulder(R, 1.2f + breath * 1.1f);
            var wink = MathF.Max(Blink(time, length * .31f), Blink(time, length * .78f));
            s.Face(smile, brows, 0, wink);
        };

    /// <summary>
    /// A triangle .15 s wide around the given moment. Its peak of 1.3 is cut to 1 by Sketch.Face,
    /// which keeps the lid fully shut for about .035 s instead of a single instant.
    /// </summary>
    internal static float Blink(float time, float at) => MathF.Max(0, 1 - MathF.Abs(time - at) / .075f) * 1.3f;

    /// <summary>Weight on one leg: the hip goes out, the free knee relaxes, the shoulders answer.</summary>
    internal static Sketch Lean(Sketch s, Side on, float amount = 1)
    {
        // On the right leg the pelvis tilts by -4 and the back by 4.5, so the upper body ends up
        // nearly upright over a slanted hip.
        float d = on == R ? 1 : -1;
        var free = on == R ? L : R;
        s.Hips(d * .036f * amount, -.012f * amount, 0)
            .Pelvis(1, d * 3 * amount, -d * 4 * amount)
            .Back(1, -d * 3 * amount, d * 4.5f * amount)
            .Head(0, d * 2, -d * 1.5f * amount);
        // Some of the stance doesn't scale with the amount: the feet stay turned out by 20 and 8
        // degrees even for a small one.
        return s.Foot(free, .035f * amount, 0, .045f * amount, 2 * amount, 20).Foot(on, -.012f, 0, 0, 0, 8);
    }

    internal static Skit Idle() =>
        new Skit(6.8f, loops: true)
            .At(0, s => Lean(s, R))
            .At(2.3f, s => Lean(s, R, .8f).Head(1, 8, 1))
            .At(3.6f, s => Lean(s, L, .75f).Arm(L, 4, 8, 10, 20))
            .At(5.4f, s => Lean(s, L, .65f).Head(-1, -10))
            .Back(6.8f)
            .With(Alive(6.8f));

    /// <summary>
    /// The head turns about three times as far as the back and adds to it: 48 + 16 degrees to the
    /// left, later 50 + 20 to the right.
    /// </summary>
    private static Skit LookAround() =>
        new Skit(4.6f, loops: true)
            .At(0, s => Lean(s, R, .6f))
            .At(.7f, s => s.Head(-2, -48, 2).Back(1, -16))
            .At(1.7f, s => s.Head(-4, -54, 3))
            .At(2.4f, s => s.Head(1, 30).Back(1, 12))
            .At(3.5f, s => s.Head(-2, 50, -3).Back(2, 20))
            .Back(4.6f)
            .With(Alive(4.6f, 0, .2f));

    /// <summary>
    /// The hand's target follows the chest, so the phone stays in front of the bent back. The
    /// middle key shifts it by no more than a centimetre.
    /// </summary>
    private static Skit Phone() =>
        new Skit(5, loops: true)
            .At(0, s => Lean(s, L, .7f).Hand(R, .07f, -.20f, .29f, new(122, -74, 0), new(.6f, -1, -.1f)).Fingers(R, 38, 25).Head(24, 4, 3).Back(6))
            .At(2.4f, s => s.Head(27, 6, 4).Hand(R, .07f, -.19f, .285f, new(122, -74, 0), new(.6f, -1, -.1f)))
            .Back(5)
            .With(Alive(5, .2f));

    /// <summary>
    /// Doesn't loop, so ClipPlayer starts it at 0 and it stays on its last posture until another
    /// movement is asked for. The "kick-ball" skit repeats these keys, and a change here doesn't
    /// reach it.
    /// </summary>
    private static Skit KickBall() =>
        new Skit(1.7f, loops: false)
            .At(0, s => Lean(s, L, .4f))
            .At(.34f, s =>
                s.Hips(-.03f, -.05f, .06f)
                    .Pelvis(4, 20, 3)
                    .Back(6, -30)
                    .Arm(L, 34, 46, 0, 30)
                    .Arm(R, -42, 26, 0, 34)
                    .Foot(R, .03f, .22f, -.44f, 62, 14)
                    .Foot(L, -.02f, 0, .08f)
                    .Head(16)
            )
            .At(.50f, s =>
                s.Hips(-.03f, -.04f, .10f)
                    .Pelvis(0, -6, 3)
                    .Back(12, 6)
                    .Arm(L, -10, 50, 0, 26)
                    .Arm(R, 16, 36, 0, 30)
                    .Foot(R, -.02f, .04f, .20f, 30, 6)
                    .Head(20)
            )
            .At(.68f, s =>
                s.Hips(-.02f, .0f, .12f)
                    .Pelvis(-8, -24, 2)
                    .Back(6, 30)
                    .Arm(L, -46, 42, 0, 28)
                    .Arm(R, 40, 30, 0, 40)
                    .Foot(R, -.06f, .46f, .56f, 6, 4)
                    .Foot(L, -.02f, 0, .08f, 22)
                    .Head(2)
            )
            .At(1.10f, s =>
                s.Hips(0, -.04f, .06f).Pelvis(2, 0, 0).Back(4).Arm(L, 8, 18).Arm(R, 8, 18).Foot(R, 0, .03f, .16f, 4).Foot(L, -.01f, 0, .04f, 0)
            )
            .Back(1.7f);
}
