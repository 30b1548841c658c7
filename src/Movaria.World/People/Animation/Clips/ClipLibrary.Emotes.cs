/*
 * Describes the one-shot emotes, looping dances and larger actions of the library as skits: named,
 * timed lists of key poses. Each key is a callback that writes into a Sketch, with bone angles in
 * degrees, and hips, feet and hand targets in metres. Emotes, Dances and Actions are iterators, so
 * their skits are built while a caller enumerates them, and again on another enumeration. Many
 * skits begin from the shared Lean stance, and Palms poses both hands for the clap. Sketch setters
 * replace whole values, so the order of calls inside a key matters: whatever has to differ from
 * Lean must be set after it.
 */
using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Clips;

public sealed partial class ClipLibrary
{
    /// <summary>Metres between two people whose fists meet.</summary>
    public const float FistBumpDistance = 1.31f;

    private static IEnumerable<Skit> Emotes()
    {
        // The upper arm stays almost still while the elbow alternates between 68 and 104 degrees,
        // and the wrist tips 14 degrees one way and then the other. Keys lie .22 s apart, so a
        // full swing to and fro takes .44 s. The last swing stops between the two, at 82, so that
        // the arm settles before it comes down.
        yield return new Skit("wave", 2.6f, false)
            .At(0, s => Lean(s, L, .5f))
            .At(.22f, s => s.Arm(R, -4, 14, 6, 30).Back(2, 3)) // gathers before it rises
            .At(.62f, s => s.Arm(R, 12, 98, -78, 96).Wrist(R, -6, 0).Fingers(R, 4, 0).Back(-2, -6, -4).Head(-3, 6, 5).Face(.9f, .5f, .25f))
            .At(.84f, s => s.Arm(R, 12, 100, -78, 68).Wrist(R, 0, 14))
            .At(1.06f, s => s.Arm(R, 12, 100, -78, 104).Wrist(R, 0, -14))
            .At(1.28f, s => s.Arm(R, 12, 100, -78, 68).Wrist(R, 0, 14))
            .At(1.50f, s => s.Arm(R, 12, 100, -78, 104).Wrist(R, 0, -14))
            .At(1.74f, s => s.Arm(R, 12, 96, -78, 82).Wrist(R, 0, 4))
            .Back(2.5f);
        // The hands open at .35 s, before the first beat, so that even the first clap has a
        // distance to close.
        var clap = new Skit("clap", 3.2f, false).At(0, s => Lean(s, R, .4f)).At(.35f, s => Palms(s, .16f, 0).Head(-2).Face(.9f, .4f, .2f));
        for (var i = 0; i < 7; i++)
        {
            // Beats run from .52 s to .52 + 6 * .30 = 2.32 s. The last opening follows at 2.47 s,
            // which leaves .73 s to return to rest by 3.2 s. More beats or a longer interval need
            // a longer skit.
            var beat = .52f + i * .30f;
            // Each beat is a pair of keys: palms together and lifted by .010, then .15 s later
            // apart and lowered by .012. As .15 is half the interval, closing takes as long as
            // opening.
            clap.At(beat, s => Palms(s, .012f, .010f).Back(3, 0, i % 2 == 0 ? 1.5f : -1.5f)).At(beat + .15f, s => Palms(s, .105f, -.012f).Back(0));
        }
        yield return clap.Back(3.2f);
        // Face is written from the clock instead of from keys. The mouth adds two sines of
        // unrelated speed and cuts off the negative half, which gives uneven openings of at most
        // .6 with closed pauses between them. Blinks are centred on 1.9 and 4.3 s, well inside the
        // loop, so neither is cut where it restarts.
        yield return new Skit("talk", 5.6f, true)
            .At(0, s =>
                Lean(s, R, .7f)
                    .Hand(R, .17f, -.27f, .27f, new(78, 20, 14), new(.7f, -1, -.2f))
                    .Hand(L, .16f, -.32f, .23f, new(70, 25, 8), new(.7f, -1, -.2f))
                    .Fingers(L, 24)
                    .Fingers(R, 18)
            )
            .At(.7f, s => s.Hand(R, .27f, -.17f, .33f, new(86, -46, 26), new(.7f, -1, -.2f)).Fingers(R, 8, 0).Head(-3, 5, 3).Back(-1, 4))
            .At(1.5f, s => s.Hand(R, .15f, -.25f, .30f, new(80, 10, 8), new(.7f, -1, -.2f)).Fingers(R, 26).Head(5, -2, -1).Back(3))
            .At(2.3f, s =>
                s.Hand(R, .28f, -.19f, .30f, new(84, -50, 30), new(.7f, -1, -.2f))
                    .Hand(L, .28f, -.19f, .30f, new(84, -50, 30), new(.7f, -1, -.2f))
                    .Fingers(L, 6, 0)
                    .Fingers(R, 6, 0)
                    .Shoulder(L, 6)
                    .Shoulder(R, 6)
                    .Head(-2, 0, 6)
            )
            .At(3.4f, s =>
                s.Hand(L, .14f, -.24f, .31f, new(82, 10, 0), new(.7f, -1, -.2f))
                    .Hand(R, .16f, -.30f, .24f, new(72, 20, 8), new(.7f, -1, -.2f))
                    .Fingers(L, 20, 10, 4)
                    .Head(6, -6)
            )
            .At(4.5f, s => s.Hand(L, .20f, -.22f, .30f, new(84, -20, 12), new(.7f, -1, -.2f)).Head(-1, 4, -2))
            .Back(5.6f)
            .With(
                (t, s) =>
                    s.Face(
                        .25f,
                        .25f + .3f * MathF.Sin(t * 2.2f),
                        MathF.Max(0, MathF.Sin(t * 17) * .35f + MathF.Sin(t * 10.3f) * .25f),
                        MathF.Max(Blink(t, 1.9f), Blink(t, 4.3f))
                    )
            );
        // The chest first turns 10 degrees right to wind up, then 16 left to bring the right
        // shoulder forward. The hand target is measured from the middle of the shoulders and turns
        // with the chest, so Back and Hips move the fist as much as Hand does. FistBumpDistance
        // belongs to the pose at .62 s: whoever changes the reach there has to adjust the distance
        // too.
        yield return new Skit("fist-bump", 2.2f, false)
            .At(0, s => Lean(s, L, .5f))
            .At(.3f, s => s.Hand(R, .20f, -.34f, .10f, new(70, 20, 10), new(.6f, -.6f, -1)).Fingers(R, 78, 52).Back(1, 10))
            .At(.62f, s =>
                s.Hand(R, .05f, -.10f, .53f, new(88, 78, 0), new(.8f, -1, 0)).Back(6, -16).Hips(0, -.02f, .05f).Head(-4, 8, 3).Face(.9f, .5f, .2f)
            )
            .Hold(.95f)
            .At(1.25f, s => s.Hand(R, .18f, -.02f, .40f, new(100, 30, 20), new(.8f, -1, 0)).Fingers(R, 4, 0).Back(-2, -4))
            .Back(2.2f);
        // Foot targets stay put while the hips move, so lowering the hips by .13 bends the knees,
        // and raising them by .03 goes with heels lifted by 28 degrees. The second bounce is
        // smaller, at .01 and 16 degrees. Foot replaces place and angles together, so each call
        // repeats the .04 outwards; without it the feet would slide inwards between keys.
        yield return new Skit("cheer", 2.6f, false)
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
        // ThumbUp has to come after Fingers, because Fingers also writes the three thumb bones and
        // would fold the thumb back into the fist. The key at .75 s lowers the hand by 2.5 cm and
        // pushes it 1 cm forward, a small settling before the hold.
        yield return new Skit("thumbs-up", 2.2f, false)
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
        // A short dip at .10 s comes before the recoil, in which the hips go back .10 and the left
        // foot steps back .24 to carry them. Afterwards the right hand is sent to the chest by
        // another Hand target, while Arm on the left sets the weight of that hand's target to 0,
        // so the left arm falls back to plain joint angles.
        yield return new Skit("startled", 2.4f, false)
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
    }

    /// <summary>
    /// Places both hands at mirrored distances from the middle, each apart + .012 out: .16 puts
    /// them .344 m from each other, .012 only .048 m. The palms open with the distance, by apart *
    /// 60 degrees, so 9.6 when wide and .72 at the clap. The right hand is deliberately 5 mm higher
    /// and further forward and pitched 6 degrees more, so the two don't meet as exact mirror
    /// images.
    /// </summary>
    private static Sketch Palms(Sketch s, float apart, float up) =>
        s.Hand(R, apart + .012f, -.175f + up, .295f, new(118, 6, apart * 60), new(.9f, -1, 0))
            .Fingers(R, 4, 0)
            .Hand(L, apart + .012f, -.180f + up, .290f, new(112, 6, apart * 60), new(.9f, -1, 0))
            .Fingers(L, 4, 0);

    private static IEnumerable<Skit> Dances()
    {
        // Two beats to the side, shoulders and hips against each other.
        var groove = new Skit("dance-groove", 3.84f, true);
        // Nine keys for eight beats: the ninth falls on 8 * .48 = 3.84 s, the end of the loop, and
        // works out the same as the first, so that the dance restarts without a jump. Changing the
        // beat means changing the length with it.
        for (var i = 0; i <= 8; i++)
        {
            // Even beats go right, odd ones left. Beats 2 and 3 of every four are 1.3 times as
            // strong, so the pelvis tilts by 11.7 degrees instead of 9 and the back leans by 16.9
            // instead of 13.
            float d = i % 2 == 0 ? 1 : -1,
                big = i % 4 < 2 ? 1 : 1.3f;
            Side on = d > 0 ? R : L,
                free = d > 0 ? L : R;
            // A for loop has one variable for all its passes, and a lambda that reads it later
            // sees its last value. This copy gives each key its own number.
            var now = i;
            // Pelvis and back turn and tilt in opposite directions. The turns of 12, -20 and 10
            // degrees for pelvis, back and head add up to about 2, so the face keeps looking ahead
            // while the body twists.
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
            // Between two beats the body sinks through the middle, .085 down against .035 on the
            // beat. The last beat gets no such key, since it would fall at 4.08 s, past the end.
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
        yield return groove;
        var disco = new Skit("dance-disco", 3.84f, true);
        // Five keys .96 s apart end at 3.84 s. Numbers 0, 2 and 4 are the high pose, so the loop
        // ends in the pose that it began with; an even count of keys would break that.
        for (var i = 0; i <= 4; i++)
        {
            var high = i % 2 == 0;
            disco.At(i * .96f, s =>
            {
                if (high)
                    s.Hips(-.06f, -.03f, 0)
                        .Pelvis(0, -8, 9)
                        .Back(-4, -14, -10)
                        .Head(-10, 24, 5)
                        .Arm(R, 18, 142, 0, 6)
                        .Wrist(R, 0)
                        .Fingers(R, 80, 55, 0)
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
        yield return disco;
    }

    private static IEnumerable<Skit> Actions()
    {
        // The hips carry the jump within the clip. Feet are placed against the ground and not
        // against the hips, so they need their own height in the air: .52 and .46 against .42 for
        // the hips, which leaves the legs tucked and slightly uneven. On landing the feet are
        // almost down at .88 s, before the hips sink to -.21 and absorb the fall.
        yield return new Skit("jump", 1.5f, false)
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
        // The left foot is planted .08 forward and bears the body while the right swings from .44
        // behind to .56 in front within .34 s. Pelvis and back turn against each other, and the
        // arms swap over, to balance the leg.
        yield return new Skit("kick-ball", 1.7f, false)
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
        foreach (var side in new[] { L, R })
        {
            // Mirrors the numbers that Sketch doesn't mirror by itself: turns of head and back,
            // and the sideways hips. Foot takes its angles as turned outwards, so the leading foot
            // gets 24 and the other -14; for a right turn both sets of toes then point right.
            var d = side == R ? 1 : -1;
            // The head leads, then the chest, then the feet step around. The game turns the whole body by 90 degrees along with it.
            yield return new Skit(side == R ? "turn-right" : "turn-left", .9f, false)
                .At(0, s => s.Face(.1f))
                .At(.22f, s => s.Head(0, d * 34).Back(2, d * 12).Hips(-d * .02f, -.02f, 0).Foot(side, .02f, .05f, .03f, 12, 34))
                .At(.44f, s =>
                    s.Head(0, d * 16)
                        .Back(3, d * 4)
                        .Hips(d * .03f, -.03f, 0)
                        .Foot(side, .02f, 0, .03f, 0, 24)
                        .Foot(side == R ? L : R, 0, .05f, 0, 26, -14)
                )
                .Back(.9f);
        }
    }
}
