using Movaria.People.Animation.Playing;
using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Clips;

/// <summary>Every movement of the game by name, made once for a body type and shared by everybody with it.</summary>
public sealed partial class ClipLibrary
{
    private readonly Dictionary<string, Clip> _clips;

    public ClipLibrary(Skeleton skeleton) => _clips = All().AsParallel().Select(make => make(skeleton)).ToDictionary(c => c.Name);

    public Clip this[string name] => _clips[name];
    public IReadOnlyCollection<string> Names => _clips.Keys;

    /// <summary>For a passport photograph: upright, the head a little to one side, and smiling.</summary>
    public static RigPose TakePhoto(Skeleton skeleton) => new Sketch().Head(0, 4, 3).Face(smile: .95f, brows: .25f).Finish(skeleton);

    private static IEnumerable<Func<Skeleton, Clip>> All()
    {
        foreach (var gait in Gaits())
            yield return gait.Shoot;
        foreach (var scene in Standing().Concat(Emotes()).Concat(Dances()).Concat(Actions()).Concat(AtTheCar()))
            yield return scene.Shoot;
        yield return skeleton => GetOut().Shoot(skeleton).Reversed("get-in");
    }

    private static IEnumerable<Gait> Gaits() =>
        [
            new("walk", 1.32f, 1.08f, .61f),
            new("stroll", 1.0f, 1.22f, .64f)
            {
                Swing = 15,
                Bob = .014f,
                Sway = .024f,
                Tilt = 4.5f,
                Turn = 7,
                Narrow = .055f,
            },
            new("brisk", 1.75f, .94f, .58f)
            {
                Swing = 28,
                Elbow = 26,
                Lean = 4,
                Turn = 7,
                Drop = .034f,
            },
            new("run", 3.7f, .70f, .34f)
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
            },
        ];

    private const Side L = Side.Left,
        R = Side.Right;

    /// <summary>Breath, a little balance, and now and then a blink.</summary>
    private static Action<float, Sketch> Alive(float length, float smile = .34f, float brows = .08f) =>
        (time, s) =>
        {
            var turns = MathF.Max(1, MathF.Round(length / 3.4f));
            var breath = MathF.Sin(time / length * turns * MathF.Tau);
            s.Shoulder(L, 1.2f + breath * 1.1f).Shoulder(R, 1.2f + breath * 1.1f);
            var wink = MathF.Max(Blink(time, length * .31f), Blink(time, length * .78f));
            s.Face(smile, brows, 0, wink);
        };

    private static float Blink(float time, float at) => MathF.Max(0, 1 - MathF.Abs(time - at) / .075f) * 1.3f;

    /// <summary>Weight on one leg: the hip goes out, the free knee relaxes, the shoulders answer.</summary>
    private static Sketch Lean(Sketch s, Side on, float amount = 1)
    {
        float d = on == R ? 1 : -1;
        var free = on == R ? L : R;
        s.Hips(d * .036f * amount, -.012f * amount, 0)
            .Pelvis(1, d * 3 * amount, -d * 4 * amount)
            .Back(1, -d * 3 * amount, d * 4.5f * amount)
            .Head(0, d * 2, -d * 1.5f * amount);
        return s.Foot(free, .035f * amount, 0, .045f * amount, 2 * amount, 20).Foot(on, -.012f, 0, 0, 0, 8);
    }

    private static IEnumerable<Skit> Standing()
    {
        yield return new Skit("idle", 6.8f, true)
            .At(0, s => Lean(s, R))
            .At(2.3f, s => Lean(s, R, .8f).Head(1, 8, 1))
            .At(3.6f, s => Lean(s, L, .75f).Arm(L, 4, 8, 10, 20))
            .At(5.4f, s => Lean(s, L, .65f).Head(-1, -10))
            .Back(6.8f)
            .With(Alive(6.8f));
        yield return new Skit("idle-proud", 6, true) // hands on the hips
            .At(0, s =>
            {
                Lean(s, L, .8f);
                Hips(s, L);
                Hips(s, R);
            })
            .At(3, s => s.Head(-3, -9, 2))
            .Back(6)
            .With(Alive(6, .55f));
        yield return new Skit("idle-arms-crossed", 6.4f, true)
            .At(0, s =>
            {
                Lean(s, R, .7f);
                Crossed(s);
            })
            .At(3.1f, s => s.Head(2, 10, 3))
            .Back(6.4f)
            .With(Alive(6.4f, .25f));
        yield return new Skit("look-around", 4.6f, false)
            .At(0, s => Lean(s, R, .6f))
            .At(.7f, s => s.Head(-2, -48, 2).Back(1, -16))
            .At(1.7f, s => s.Head(-4, -54, 3))
            .At(2.4f, s => s.Head(1, 30).Back(1, 12))
            .At(3.5f, s => s.Head(-2, 50, -3).Back(2, 20))
            .Back(4.6f)
            .With(Alive(4.6f, 0, .2f));
        yield return new Skit("phone", 5, true)
            .At(0, s => Lean(s, L, .7f).Hand(R, .07f, -.20f, .29f, new(122, -74, 0), new(.6f, -1, -.1f)).Fingers(R, 38, 25).Head(24, 4, 3).Back(6))
            .At(2.4f, s => s.Head(27, 6, 4).Hand(R, .07f, -.19f, .285f, new(122, -74, 0), new(.6f, -1, -.1f)))
            .Back(5)
            .With(Alive(5, .2f));
    }

    private static void Hips(Sketch s, Side side) => s.Hand(side, .205f, -.425f, -.030f, new(64, 12, -26), new(1, .05f, -.55f)).Fingers(side, 26, 14);

    private static void Crossed(Sketch s) =>
        s.Hand(R, -.075f, -.225f, .205f, new(6, 78, -84), new(1, -.9f, .2f))
            .Fingers(R, 22, 26)
            .Hand(L, -.060f, -.190f, .245f, new(10, 80, -88), new(1, -.9f, .2f))
            .Fingers(L, 20, 26);
}
