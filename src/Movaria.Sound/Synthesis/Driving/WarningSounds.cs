/*
 * Synthesises the seat-belt chime and the parking beeps as loops, which All lists as recipes that
 * render only when their delegate is called. The length of a loop sets its rhythm: 1 s for the
 * gong, the given period for a beep.
 */
namespace Movaria.Sound.Synthesis.Driving;

/// <summary>What a car says to its driver.</summary>
public static class WarningSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("seat-belt-chime", SeatBeltChime, Loops: true),
            new("parking-slow", () => Parking(period: 0.72f, beep: 0.11f), Loops: true),
            new("parking-medium", () => Parking(period: 0.32f, beep: 0.1f), Loops: true),
            new("parking-fast", () => Parking(period: 0.14f, beep: 0.07f), Loops: true),
        ];

    /// <summary>A soft gong every second: polite for the first ten of them.</summary>
    private static StereoBuffer SeatBeltChime()
    {
        var gong = Layer.Struck(
            new Mode(739.99f, 0.6f, 0.75f),
            new Mode(880f, 0.35f, 0.6f),
            new Mode(1480f, 0.12f, 0.4f),
            new Mode(2220f, 0.06f, 0.2f)
        );
        // The gong has 1.6 s to ring but repeats after 1 s; FoldTail gets that second as the
        // length of the loop.
        return new StereoBuffer(1.6).Add(gong).Room(0.25f, 0.05f, 0.6f, 0.35f).FoldTail(1.0).Normalise(-13f);
    }

    /// <summary>A small loudspeaker behind the rear seat.</summary>
    private static StereoBuffer Parking(float period, float beep)
    {
        const float hertz = 1000f;
        var tone = Layer.Render(beep, t =>
        {
            float wave = MathF.Sin(MathF.Tau * hertz * (float)t) + 0.22f * MathF.Sin(MathF.Tau * hertz * 3f * (float)t);
            // Fades in over 4 ms and out over 12 ms, as a tone cut off hard would click.
            return wave * MathF.Min(1f, MathF.Min((float)t / 0.004f, (beep - (float)t) / 0.012f));
        });
        // The beep must be shorter than the period; what remains is the pause, 0.61 s for the slow
        // one.
        return new StereoBuffer(period).Add(tone).Normalise(-15f);
    }
}
