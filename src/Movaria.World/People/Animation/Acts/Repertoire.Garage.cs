/*
 * Builds the acts for waiting, seated or on foot, and the arm gestures that Animator lays over
 * whatever the body does. The Repertoire constructor shoots the acts into its named clips, and
 * Clap, Text and FistBump into the gesture array, whose order must match Animator's layer numbers.
 * Seated is the pose that joins sitting down, staying seated and standing up. For gestures
 * Animator takes rotations from the spine onwards without the legs, and spine and chest at only .6
 * of the weight, so hip or foot keys there would be lost.
 */
using Movaria.People.Animation.Clips;
using static Movaria.People.Animation.Clips.ClipLibrary;

namespace Movaria.People.Animation.Acts;

// Waiting beside the car: on a seat, and on one's feet.
public sealed partial class Repertoire
{
    /// <summary>Height of the seat, for a body of scale 1; its front edge is this far behind the heels.</summary>
    public const float SeatHeight = .47f,
        SeatBehind = .12f;

    /// <summary>
    /// Comes to -.39: the hips sink by this much, and a higher seat makes them sink less.
    /// </summary>
    private const float SeatedHips = SeatHeight + .10f - .96f;

    private static Sketch Seated(Sketch s) =>
        s.Hips(0, SeatedHips, -.40f)
            .Pelvis(-6, 0, 0)
            .Back(12)
            .Head(-4)
            .Foot(L, .07f, 0, .02f, 0, 14)
            .Foot(R, .06f, 0, -.05f, 0, 10)
            .Hand(L, .13f, -.40f, .27f, new(70, 70, 0), new(1, -.5f, -.4f))
            .Hand(R, .12f, -.40f, .28f, new(70, 70, 0), new(1, -.5f, -.4f))
            .Fingers(L, 24)
            .Fingers(R, 30);

    /// <summary>
    /// Opens with the pose in which SittingDown ends. Walking does not end this act, because After
    /// gives it itself as what follows; only another CrossFade or Play does.
    /// </summary>
    private static Skit OnTheSeat() =>
        new Skit(7.2f, loops: true)
            .At(0, s => Seated(s))
            .At(2.2f, s => s.Head(-2, 16, 2).Back(10, 5))
            .At(4.1f, s => s.Head(6, -6).Back(15))
            .Back(7.2f)
            .With(Alive(7.2f, .4f));

    /// <summary>
    /// Shot twice, the second time reversed for standing up, so each change here alters both. It
    /// ends on Seated and not with Back, as the blend into the sitting loop starts from there. At
    /// .85 s the hips are .62 of the way down, about -.24, with the trunk bent furthest forward.
    /// </summary>
    private static Skit SittingDown() =>
        new Skit(1.5f, loops: false)
            .At(0, s => Lean(s, R, .5f))
            .At(.35f, s => s.Hips(0, -.06f, -.06f).Pelvis(12, 0, 0).Back(14).Head(8, 14).Foot(L, .06f, 0, .01f, 0, 12).Foot(R, .05f, 0, -.03f, 0, 10))
            .At(.85f, s =>
                s.Hips(0, SeatedHips * .62f, -.33f)
                    .Pelvis(30, 0, 0)
                    .Back(22)
                    .Head(-16)
                    .Hand(L, .15f, -.38f, .30f, new(70, 60, 0), new(1, -.5f, -.4f))
                    .Hand(R, .15f, -.38f, .30f, new(70, 60, 0), new(1, -.5f, -.4f))
            )
            .At(1.2f, s => Seated(s).Back(20).Head(-8))
            .At(1.5f, s => Seated(s));

    /// <summary>
    /// The left foot stays lifted at one spot while its last angle turns 16, -8, 22, to show the
    /// shoe from both sides; then the right foot gets a shorter look.
    /// </summary>
    private static Skit LookAtFeet() =>
        new Skit(3.4f, loops: false)
            .At(0, s => Lean(s, R, .5f))
            .At(.6f, s => s.Hips(.05f, -.015f, 0).Back(10, -4).Head(34, -8).Foot(L, .05f, .06f, .20f, -18, 16).Arm(L, 6, 14, 10, 24))
            .At(1.15f, s => s.Foot(L, .05f, .06f, .20f, -22, -8).Head(35, -12, 2).Face(.9f, .4f))
            .At(1.7f, s => s.Foot(L, .05f, .06f, .20f, -18, 22))
            .At(2.3f, s => s.Hips(-.05f, -.015f, 0).Back(9, 4).Head(32, 8).Foot(L, .02f, 0, .03f, 0, 10).Foot(R, .04f, .03f, .14f, -14, 14))
            .Back(3.4f);

    /// <summary>
    /// Between .6 and 1.2 s the hand stays nearly in place and turns over, from -70 to 80, before
    /// the fingers close and open.
    /// </summary>
    private static Skit LookAtHand() =>
        new Skit(3.2f, loops: false)
            .At(0, s => Lean(s, L, .5f))
            .At(.6f, s => s.Hand(R, .06f, -.13f, .34f, new(138, -70, 0), new(.7f, -1, -.1f)).Fingers(R, 4, 0).Head(22, 6, 4).Back(3).Face(.7f, .4f))
            .At(1.2f, s => s.Hand(R, .06f, -.12f, .34f, new(138, 80, 0), new(.9f, -.8f, -.1f)).Head(22, 4, -3))
            .At(1.8f, s => s.Fingers(R, 66, 40))
            .At(2.2f, s => s.Fingers(R, 6, 4))
            .Back(3.2f);

    private static Skit Stretch() =>
        new Skit(3.6f, loops: false)
            .At(0, s => Lean(s, L, .4f))
            .At(.7f, s => s.Hips(0, -.02f, 0).Back(10).Head(10).Arm(L, 20, 20, 10, 60).Arm(R, 20, 20, 10, 60).Fingers(L, 60).Fingers(R, 60))
            .At(1.5f, s =>
                s.Hips(0, .02f, 0)
                    .Back(-10)
                    .Head(-12)
                    .Arm(L, 10, 140, -20, 46)
                    .Arm(R, 10, 146, -20, 52)
                    .Foot(L, .03f, 0, 0, 16)
                    .Foot(R, .03f, 0, 0, 16)
                    .Face(.2f, .6f, .5f, .9f)
            )
            .At(2.0f, s => s.Back(-11, 0, 8).Head(-12, 0, 6))
            .At(2.7f, s => s.Hips(0, -.02f, 0).Back(4).Head(0).Arm(L, 4, 14).Arm(R, 4, 14).Foot(L, .03f, 0, 0).Foot(R, .03f, 0, 0).Face(.7f))
            .Back(3.6f);

    /// <summary>
    /// The hand slides between .02 and -.01 around its place, and Reaching curls the fingers to
    /// suit: 18 at the upper end, 30 at the lower.
    /// </summary>
    private static Skit RubShoulder() =>
        new Skit(3.8f, loops: false)
            .At(0, s => Lean(s, R, .6f))
            .At(.7f, s => Reaching(s, 0).Head(4, 18, -12).Back(2, -6))
            .At(1.1f, s => Reaching(s, .02f).Head(6, 22, -15))
            .At(1.5f, s => Reaching(s, -.01f))
            .At(1.9f, s => Reaching(s, .02f).Head(0, 10, -18).Face(.4f, 0, 0, .8f))
            .At(2.4f, s => Reaching(s, 0).Shoulder(L, 9))
            .Back(3.8f);

    /// <summary>The right hand on the left shoulder.</summary>
    private static Sketch Reaching(Sketch s, float up) =>
        s.Hand(R, -.115f, -.035f + up, .135f, new(14, 78, -96), new(1, -.8f, .2f)).Fingers(R, 26 - up * 400, 14);

    private static Skit Clap()
    {
        var clap = new Skit(1.2f, loops: true).At(0, s => Palms(s, .012f, .010f).Head(-2).Face(.9f, .4f, .2f));
        // Each beat opens the hands at its middle and closes them at its end. The last closes at
        // .9 + .3 = 1.2 s, the length of the loop, on the same palms as the key at 0.
        for (var beat = 0; beat < 4; beat++)
            clap.At(beat * .3f + .15f, s => Palms(s, .105f, -.012f)).At(beat * .3f + .3f, s => Palms(s, .012f, .010f));
        return clap;
    }

    /// <summary>
    /// Half the gap goes to each hand, and the palms tilt with it: .012 puts each hand .024 from
    /// the middle, tilted by .72, and .105 puts it at .117, tilted by 6.3.
    /// </summary>
    private static Sketch Palms(Sketch s, float apart, float up) =>
        s.Hand(R, apart + .012f, -.175f + up, .295f, new(118, 6, apart * 60), new(.9f, -1, 0))
            .Fingers(R, 4, 0)
            .Hand(L, apart + .012f, -.180f + up, .290f, new(112, 6, apart * 60), new(.9f, -1, 0))
            .Fingers(L, 4, 0);

    private static Skit Text(bool both)
    {
        return new Skit(1.6f, loops: true)
            .At(0, s => Hold(s, 0))
            .At(.4f, s => Hold(s, 16))
            .At(.7f, s => Hold(s, -4))
            .At(1.1f, s => Hold(s, 12).Head(27, 5, 3))
            .Back(1.6f);

        // A larger tap bends the right hand's fingers more and the left's less, so two hands type
        // in turn: 16 gives 41 and 9, -4 gives 21 and 29. With one hand the left arm is not posed
        // here.
        Sketch Hold(Sketch s, float tap)
        {
            s.Hand(R, both ? .045f : .07f, -.20f, .29f, new(122, -74, 0), new(.6f, -1, -.1f)).Fingers(R, 38, 25 + tap).Head(25, 4, 3).Back(6);
            return both ? s.Hand(L, .045f, -.20f, .29f, new(122, -74, 0), new(.6f, -1, -.1f)).Fingers(L, 38, 25 - tap) : s;
        }
    }

    /// <summary>
    /// Has no Back: it ends with the hand still half raised, and lowering the layer's weight brings
    /// the arm down. The layer's time restarts only if its weight was 0 before it is set.
    /// </summary>
    private static Skit FistBump() =>
        new Skit(1.4f, loops: false)
            .At(0, s => s.Hand(R, .20f, -.34f, .10f, new(70, 20, 10), new(.6f, -.6f, -1)).Fingers(R, 78, 52).Back(1, 10))
            .At(.45f, s => s.Hand(R, .05f, -.10f, .53f, new(88, 78, 0), new(.8f, -1, 0)).Back(6, -16).Head(-4, 8, 3).Face(.9f, .5f, .2f))
            .Hold(.75f)
            .At(1.1f, s => s.Hand(R, .18f, -.08f, .40f, new(100, 30, 20), new(.8f, -1, 0)).Fingers(R, 4, 0).Back(-2, -4))
            .At(1.4f, s => s.Hand(R, .20f, -.30f, .20f, new(80, 30, 10), new(.8f, -1, 0)));
}
