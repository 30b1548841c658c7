/*
 * Builds the key poses of the player's emotes, and of the jump, as skits. Each method returns a
 * new Skit whose keys run forward in seconds, and the Repertoire constructor shoots it for one
 * skeleton and files the clip under the act name that Animator looks up. Acts that do not loop are
 * left by Animator.Advance shortly before their end; looping ones go on until the person walks or
 * another act is chosen. A loop must therefore finish on the pose it starts with, either through
 * Back at its full length or through a last key equal to the first.
 */
using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using static Movaria.People.Animation.Clips.ClipLibrary;

namespace Movaria.People.Animation.Acts;

// What the player shows others: greetings, moods and dances.
public sealed partial class Repertoire
{
    /// <summary>
    /// From .62 s the upper arm stays almost still, and the wave comes from the elbow going 96, 68,
    /// 104, 68, 104 at steps of .22 s while the wrist tips the other way. Back lies at 2.5 s,
    /// before Animator leaves the act at 2.55 s.
    /// </summary>
    private static Skit Wave() =>
        new Skit(2.6f, loops: false)
            .At(0, s => Lean(s, L, .5f))
            .At(.22f, s => s.Arm(R, -4, 14, 6, 30).Back(2, 3)) // gathers before it rises
            .At(.62f, s => s.Arm(R, 12, 98, -78, 96).Wrist(R, -6, 0).Fingers(R, 4, 0).Back(-2, -6, -4).Head(-3, 6, 5).Face(.9f, .5f, .25f))
            .At(.84f, s => s.Arm(R, 12, 100, -78, 68).Wrist(R, 0, 14))
            .At(1.06f, s => s.Arm(R, 12, 100, -78, 104).Wrist(R, 0, -14))
            .At(1.28f, s => s.Arm(R, 12, 100, -78, 68).Wrist(R, 0, 14))
            .At(1.50f, s => s.Arm(R, 12, 100, -78, 104).Wrist(R, 0, -14))
            .At(1.74f, s => s.Arm(R, 12, 96, -78, 82).Wrist(R, 0, 4))
            .Back(2.5f);

    /// <summary>
    /// The hand arrives at .55 s and sinks by .025 until .75 s, so that it settles instead of
    /// stopping dead. Hold takes a time on the skit's own clock, not a duration: the pose stands
    /// from .75 to 1.45 s.
    /// </summary>
    private static Skit ThumbsUp() =>
        new Skit(2.2f, loops: false)
            .At(0, s => Lean(s, L, .6f))
            .At(.2f, s => s.Arm(R, -6, 10, 8, 50))
            .At(.55f, s =>
                s.Hand(R, .20f, -.10f, .36f, new(92, 12, 6), new(.8f, -1, -.1f))
                    .Fingers(R, 84)
                    .ThumbUp(R)
                    .Head(-3, 5, 6)
                    .Back(-1, -5)
                    .Face(1, .6f, .1f)
            )
            .At(.75f, s => s.Hand(R, .20f, -.125f, .37f, new(88, 12, 6), new(.8f, -1, -.1f)))
            .Hold(1.45f)
            .Back(2.2f);

    /// <summary>
    /// Crouches, then throws the arms up twice, the second time weaker: the hips reach .03 and then
    /// .01, the heels 28 and then 16. The feet go flat between the two, when the hips drop to -.05.
    /// </summary>
    private static Skit Cheer() =>
        new Skit(2.6f, loops: false)
            .At(0, s => Lean(s, R, .3f))
            .At(.28f, s =>
                s.Hips(0, -.13f, -.02f).Back(18).Head(4).Arm(L, -20, 16, 0, 70).Arm(R, -20, 16, 0, 70).Fingers(L, 78, 50).Fingers(R, 78, 50)
            )
            .At(.56f, s =>
                s.Hips(0, .03f, 0)
                    .Back(-9)
                    .Head(-14)
                    .Arm(L, 20, 148, -20, 34)
                    .Arm(R, 20, 148, -20, 34)
                    .Foot(L, .04f, 0, 0, 28)
                    .Foot(R, .04f, 0, 0, 28)
                    .Face(1, 1, .9f)
            )
            .At(.84f, s =>
                s.Hips(0, -.05f, 0).Back(2).Arm(L, 24, 118, -40, 84).Arm(R, 24, 118, -40, 84).Foot(L, .04f, 0, 0, 0).Foot(R, .04f, 0, 0, 0)
            )
            .At(1.10f, s =>
                s.Hips(0, .01f, 0).Back(-8).Arm(L, 20, 146, -20, 36).Arm(R, 20, 146, -20, 36).Foot(L, .04f, 0, 0, 16).Foot(R, .04f, 0, 0, 16)
            )
            .At(1.5f, s =>
                s.Hips(0, -.02f, 0).Back(-4).Arm(L, 20, 132, -20, 60).Arm(R, 20, 132, -20, 60).Foot(L, .04f, 0, 0, 0).Foot(R, .04f, 0, 0, 0)
            )
            .Back(2.6f);

    /// <summary>
    /// The head ducks first, and by .26 s the hips recoil by .10 with the left foot .24 behind. The
    /// key at 1.35 s sets both shoulders back to 0 explicitly, so that relief shows before the
    /// final return.
    /// </summary>
    private static Skit Startled() =>
        new Skit(2.4f, loops: false)
            .At(0, s => Lean(s, R, .4f))
            .At(.10f, s => s.Hips(0, -.03f, 0).Head(4))
            .At(.26f, s =>
                s.Hips(0, -.02f, -.10f)
                    .Back(-14, 8)
                    .Head(-8, -8)
                    .Shoulder(L, 16)
                    .Shoulder(R, 16)
                    .Hand(R, .18f, -.06f, .30f, new(128, -8, 14), new(1, -.6f, -.2f))
                    .Hand(L, .20f, -.10f, .27f, new(122, -8, 18), new(1, -.6f, -.2f))
                    .Fingers(L, -4, -10)
                    .Fingers(R, -4, -10)
                    .Foot(L, .03f, 0, -.24f, 18)
                    .Face(-.3f, 1.4f, .9f)
            )
            .Hold(.75f)
            .At(1.35f, s =>
                s.Hips(0, -.02f, -.07f)
                    .Back(6)
                    .Head(10)
                    .Shoulder(L, 0)
                    .Shoulder(R, 0)
                    .Hand(R, .04f, -.16f, .15f, new(92, 40, -40), new(1, -1, 0))
                    .Arm(L, 6, 10)
                    .Fingers(R, 14)
                    .Face(.6f, .2f, .3f)
            )
            .Back(2.4f);

    /// <summary>
    /// Hips go down to -.24 to gather, up to .42 at .66 s, and down to -.21 on landing. At the top
    /// the feet are at .52 and .46, higher than the hips have risen, so the legs are drawn up.
    /// Animator does not let walking cut this act short, so it runs on to about 1.45 s even at
    /// speed.
    /// </summary>
    private static Skit Jumping() =>
        new Skit(1.5f, loops: false)
            .At(0, s => s.Face(.2f))
            .At(.26f, s => s.Hips(0, -.24f, -.05f).Back(26).Head(-14).Pelvis(12, 0, 0).Arm(L, -48, 14, 8, 18).Arm(R, -48, 14, 8, 18))
            .At(.46f, s =>
                s.Hips(0, .05f, .02f)
                    .Pelvis(0, 0, 0)
                    .Back(-4)
                    .Head(-6)
                    .Arm(L, 50, 105, 0, 26)
                    .Arm(R, 50, 105, 0, 26)
                    .Foot(L, 0, 0, 0, 52)
                    .Foot(R, 0, 0, 0, 52)
            )
            .At(.66f, s =>
                s.Hips(0, .42f, .02f)
                    .Back(8)
                    .Arm(L, 24, 138, -20, 30)
                    .Arm(R, 24, 124, -20, 40)
                    .Foot(L, .01f, .52f, -.06f, 34)
                    .Foot(R, .01f, .46f, .08f, 24)
                    .Face(.8f, .8f, .5f)
            )
            .At(.88f, s =>
                s.Hips(0, .03f, 0).Back(10).Arm(L, 26, 76, 0, 34).Arm(R, 26, 76, 0, 34).Foot(L, .02f, .02f, 0, 14).Foot(R, .02f, .02f, 0, 14)
            )
            .At(1.04f, s =>
                s.Hips(0, -.21f, -.05f)
                    .Pelvis(10, 0, 0)
                    .Back(22)
                    .Head(-10)
                    .Arm(L, 10, 30, 8, 34)
                    .Arm(R, 10, 30, 8, 34)
                    .Foot(L, .02f, 0, 0)
                    .Foot(R, .02f, 0, 0)
            )
            .Back(1.5f);

    /// <summary>
    /// The length stands three times, in the skit, in Back and in Alive; change them together or
    /// the loop no longer closes.
    /// </summary>
    private static Skit Proud() =>
        new Skit(6, loops: true)
            .At(0, s =>
            {
                Lean(s, L, .8f);
                // The result may be dropped because a Sketch is changed in place; the calls return
                // it only for chaining.
                OnHip(s, L);
                OnHip(s, R);
            })
            .At(3, s => s.Head(-3, -9, 2))
            .Back(6)
            .With(Alive(6, .55f));

    /// <summary>
    /// Serves both sides with the same numbers, since a hand's first coordinate counts outwards
    /// from the middle of the body on its own side.
    /// </summary>
    private static Sketch OnHip(Sketch s, Side side) =>
        s.Hand(side, .205f, -.425f, -.030f, new(64, 12, -26), new(1, .05f, -.55f)).Fingers(side, 26, 14);

    /// <summary>
    /// Negative first coordinates carry each hand across the middle to the other side. The left one
    /// lies .04 further forward and .035 higher, which keeps the forearms from sharing one place.
    /// </summary>
    private static Skit ArmsCrossed() =>
        new Skit(6.4f, loops: true)
            .At(0, s =>
                Lean(s, R, .7f)
                    .Hand(R, -.075f, -.225f, .205f, new(6, 78, -84), new(1, -.9f, .2f))
                    .Fingers(R, 22, 26)
                    .Hand(L, -.060f, -.190f, .245f, new(10, 80, -88), new(1, -.9f, .2f))
                    .Fingers(L, 20, 26)
            )
            .At(3.1f, s => s.Head(2, 10, 3))
            .Back(6.4f)
            .With(Alive(6.4f, .25f));

    /// <summary>
    /// The right foot steps back by .16 while pelvis, back and head fold forward, and the bow
    /// stands from 1.1 to 1.6 s. The key at 2.2 s straightens every part that was bent before Back
    /// ends the act.
    /// </summary>
    private static Skit Bow() =>
        new Skit(2.8f, loops: false)
            .At(0, s => Lean(s, L, .3f))
            .At(.5f, s => s.Arm(R, 20, 70, -20, 40).Fingers(R, 4, 0).Back(-3).Head(-2).Face(.8f, .4f))
            .At(1.1f, s =>
                s.Hips(0, -.05f, -.10f)
                    .Pelvis(24, 0, 0)
                    .Back(40)
                    .Head(14)
                    .Hand(R, -.02f, -.24f, .20f, new(40, 80, -60), new(1, -.8f, .2f))
                    .Arm(L, -34, 24, 0, 20)
                    .Foot(R, .02f, 0, -.16f, 14, 20)
            )
            .Hold(1.6f)
            .At(2.2f, s => s.Hips(0, 0, 0).Pelvis(0, 0, 0).Back(0).Head(-3).Arm(R, 4, 12).Arm(L, 4, 10).Foot(R, .02f, 0, 0).Face(.9f, .3f))
            .Back(2.8f);

    private static Skit Groove()
    {
        // Two beats to the side, shoulders and hips against each other.
        var groove = new Skit(3.84f, loops: true);
        // Nine keys for eight steps: the last, at 8 * .48 = 3.84 s, falls on the end of the loop
        // and repeats the pose of the first.
        for (var i = 0; i <= 8; i++)
        {
            // The side changes with each step and the size with every second one, giving 1, 1,
            // 1.3, 1.3. At i = 2 the back tilts by 13 * 1.3 = 16.9. The pattern repeats after four
            // steps, so i = 8 matches i = 0.
            float d = i % 2 == 0 ? 1 : -1,
                big = i % 4 < 2 ? 1 : 1.3f;
            Side on = d > 0 ? R : L,
                free = d > 0 ? L : R;
            // A copy for each round: the lambda would otherwise share the loop's own variable and
            // see its final value if it ran after the loop.
            var now = i;
            groove.At(i * .48f, s =>
                s.Hips(d * .075f, -.035f, 0)
                    .Pelvis(2, d * 12, -d * 9 * big)
                    .Back(3, -d * 20, d * 13 * big)
                    .Head(2, d * 10, -d * 8)
                    .Foot(on, .05f, 0, 0)
                    .Foot(free, .05f, 0, .02f, 26, 16)
                    .Arm(on, 34, 34, 24, 96)
                    .Arm(free, -14, 26, 20, 74)
                    .Fingers(on, 60, 36)
                    .Fingers(free, 60, 36)
                    .Shoulder(on, 9)
                    .Shoulder(free, -3)
                    .Face(.9f, .3f, now % 4 == 0 ? .3f : 0)
            );
            // A dip halfway between two steps, with both feet flat. The last step has none, as
            // 3.84 + .24 would lie beyond the end.
            if (i < 8)
                groove.At(i * .48f + .24f, s =>
                    s.Hips(0, -.085f, 0)
                        .Pelvis(3, 0, 0)
                        .Back(8)
                        .Head(9)
                        .Foot(L, .05f, 0, 0)
                        .Foot(R, .05f, 0, 0)
                        .Arm(L, 16, 28, 24, 88)
                        .Arm(R, 16, 28, 24, 88)
                );
        }
        return groove;
    }

    private static Skit Disco()
    {
        var disco = new Skit(3.84f, loops: true);
        // Keys at 0, .96, 1.92, 2.88 and 3.84 s; the even ones point high and the odd ones low, so
        // the loop begins and ends high.
        for (var i = 0; i <= 4; i++)
        {
            var high = i % 2 == 0;
            disco.At(i * .96f, s =>
            {
                // The left hand repeats the numbers of OnHip, so a change to the hip pose has to
                // be made in both places.
                if (high)
                    s.Hips(-.06f, -.03f, 0)
                        .Pelvis(0, -8, 9)
                        .Back(-4, -14, -10)
                        .Head(-10, 24, 5)
                        .Arm(R, 18, 142, 0, 6)
                        .Wrist(R, 0)
                        .Fingers(R, 80, 55)
                        .Hand(L, .205f, -.425f, -.030f, new(64, 12, -26), new(1, .05f, -.55f))
                        .Fingers(L, 26, 14)
                        .Foot(R, .15f, 0, 0, 24, 22)
                        .Foot(L, .04f, 0, 0)
                        .Face(1, .6f, .3f);
                else
                    s.Hips(.05f, -.10f, 0)
                        .Pelvis(6, 12, -6)
                        .Back(14, -34, 8)
                        .Head(8, 12, -4)
                        .Arm(R, 58, -26, 30, 12)
                        .Foot(R, .15f, 0, 0, 0, 22)
                        .Foot(L, .04f, 0, 0, 24)
                        .Face(.8f, .2f);
            });
        }
        return disco;
    }
}
