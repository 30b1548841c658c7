/*
 * Computes a walk or run from a phase between 0 and 1 instead of from key poses. Shoot samples one
 * cycle into a looping Clip; for each moment Draw sets the trunk and arms with sines of the phase
 * and has Leg place each foot, the left half a cycle after the right. Since everything repeats
 * with the phase, the last frame equals the first.
 */
using Movaria.People.Animation.Rig;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Animation.Clips;

/// <summary>Walking and running out of a handful of traits. Feet move exactly with the ground, so nobody slides.</summary>
/// <param name="Contact">Share of a cycle that a foot is on the ground; below one half both feet fly.</param>
internal sealed record Gait(float Speed, float Cycle, float Contact)
{
    /// <summary>
    /// Lift, Bob, Sway, Drop and Narrow are metres, the other traits degrees.
    /// </summary>
    public float Lift { get; init; } = .10f;
    public float Bob { get; init; } = .020f;
    public float Sway { get; init; } = .018f;
    public float Turn { get; init; } = 6;
    public float Tilt { get; init; } = 3.5f;
    public float Lean { get; init; } = 2;
    public float Swing { get; init; } = 22;
    public float Elbow { get; init; } = 16;
    public float Drop { get; init; } = .026f;
    public float Narrow { get; init; } = .035f;

    private bool Flies => Contact < .5f;

    public Clip Shoot(Skeleton skeleton) => new(Cycle, loops: true, time => Draw(time / Cycle).Finish(skeleton)) { Speed = Speed };

    private Sketch Draw(float phase)
    {
        var sketch = new Sketch();
        // The hips bob twice a cycle, once for each step, and sway once. Drop exceeds Bob in the
        // gaits in use, so the hips stay below standing height and the legs can reach.
        float angle = phase * MathF.Tau,
            side = MathF.Sin(angle - .35f),
            beat = MathF.Cos(angle * 2 - (Flies ? 2.4f : .9f));
        // Phase 0: the right heel touches down.
        sketch.Hips(side * Sway, -Drop - beat * Bob, 0).Pelvis(Lean * .5f, -MathF.Cos(angle) * Turn, -MathF.Sin(angle - .2f) * Tilt);
        // Turns of pelvis, back and head are -1, 1.9 and -.85 times Turn, which nearly cancel and
        // keep the face ahead.
        sketch.Back(Lean + MathF.Sin(angle * 2) * 1.2f, MathF.Cos(angle - .25f) * Turn * 1.9f, MathF.Sin(angle - .2f) * Tilt * .8f);
        sketch.Head(-Lean * .9f + MathF.Sin(angle * 2 + .6f) * 1.1f, -MathF.Cos(angle - .25f) * Turn * .85f);
        foreach (var which in new[] { Side.Left, Side.Right })
        {
            var own = which == Side.Right ? phase : phase + .5f;
            own -= MathF.Floor(own);
            Leg(sketch, which, own);
            // Arms swing against the legs; forearms and hands follow late.
            float arm = -MathF.Cos(own * MathF.Tau - .12f),
                late = -MathF.Cos(own * MathF.Tau - .65f),
                hand = -MathF.Cos(own * MathF.Tau - 1.15f);
            // With its foot in front an arm is near -1, so a walk takes it to about 3 - 22 = -19
            // degrees, behind the body. The elbow bends further only on the forward swing.
            sketch.Arm(
                which,
                (Flies ? 2 : 3) + arm * Swing,
                Flies ? 12 : 7,
                Flies ? 24 : 20,
                Elbow + late * (Flies ? 12 : 11) + MathF.Max(arm, 0) * (Flies ? 8 : 5)
            );
            sketch.Wrist(which, 4 + hand * (Flies ? 4 : 8), 0, 4).Fingers(which, Flies ? 48 : 24 + hand * 5, Flies ? 40 : 34);
            sketch.Shoulder(which, Flies ? 2 : 0, arm * 4);
        }
        return sketch.Face(.12f);
    }

    private void Leg(Sketch sketch, Side side, float phase)
    {
        var path = Speed * Cycle * Contact; // how far the ground carries a standing foot
        // For Walk the path is 1.32 * 1.08 * .61 = .87 m, from .40 in front to .47 behind.
        var front = path * (Flies ? .42f : .46f);
        float strike = Flies ? -6 : -21,
            push = Flies ? 46 : 44;
        if (phase < Contact)
        {
            var t = phase / Contact;
            // The heel lands first and the sole is flat after 16% of the contact; from 56% the
            // heel rises.
            var pitch =
                t < .16f ? strike * (1 - Smooth(t / .16f))
                : t > .56f ? push * MathF.Pow((t - .56f) / .44f, 1.6f)
                : 0;
            // Moving back evenly by the path during the contact is exactly Speed, which keeps the
            // foot from sliding.
            sketch.Foot(side, -Narrow, pitch < 0 ? -pitch * .0004f : 0, front - path * t, pitch, 6);
        }
        else
        {
            var t = (phase - Contact) / (1 - Contact);
            var travel = Smooth(t) * .82f + t * .18f;
            // The power of .82 brings the highest point forward, to about 43% of the swing.
            var up = Lift * MathF.Pow(MathF.Sin(MathF.Pow(t, .82f) * MathF.PI), 1.15f);
            // Starts from the push angle and ends at the strike angle, so the foot doesn't snap at
            // either change between ground and air.
            var pitch =
                t < .22f
                    ? push + (Flies ? 30 : 12) * MathF.Sin(t / .22f * MathF.PI * .5f)
                    : float.Lerp(push + (Flies ? 30 : 12), strike, Smooth((t - .22f) / .78f));
            sketch.Foot(side, -Narrow - .004f, up, front - path + path * travel, pitch, 6);
        }
    }
}
