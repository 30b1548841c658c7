/*
 * Makes the chimes and beeps for the driver, and the tones of the start lights. The looping ones
 * carry their rhythm in the length of the buffer, so they are not trimmed; the start lights play
 * once and are.
 */
namespace Movaria.SoundTool.Driving;

/// <summary>What a car says to its driver.</summary>
public static class WarningSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("seat-belt-chime", SeatBeltChime, Loops: true),
            new("parking-slow", () => Parking(period: 0.72f, beep: 0.11f), Loops: true),
            new("parking-medium", () => Parking(period: 0.32f, beep: 0.1f), Loops: true),
            new("parking-fast", () => Parking(period: 0.14f, beep: 0.07f), Loops: true),
            new("start-light", () => StartLight(293.66f, 0.32f)),
            new("start-lights-out", () => StartLight(587.33f, 1.1f)),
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
        // The gong rings past one second, so it gets 1.6 s and FoldTail closes the loop at 1.0,
        // which sets the pace of the chime.
        return new StereoBuffer(1.6).Add(gong).Room(0.25f, 0.05f, 0.6f, 0.35f).FoldTail(1.0).Normalise(-13f);
    }

    /// <summary>A small loudspeaker behind the rear seat.</summary>
    private static StereoBuffer Parking(float period, float beep)
    {
        const float hertz = 1000f;
        var tone = Layer.Render(beep, t =>
        {
            float wave = MathF.Sin(MathF.Tau * hertz * (float)t) + 0.22f * MathF.Sin(MathF.Tau * hertz * 3f * (float)t);
            // A rise of 4 ms and a fall of 12 ms keep the beep from clicking.
            return wave * MathF.Min(1f, MathF.Min((float)t / 0.004f, (beep - (float)t) / 0.012f));
        });
        // The silence after the beep is the pause: 0.72 s with a beep of 0.11 leaves 0.61 s.
        // Trimming it would speed up the warning.
        return new StereoBuffer(period).Add(tone).Normalise(-15f);
    }

    /// <summary>A heavy relay, and a tone from the loudspeakers of the stand.</summary>
    private static StereoBuffer StartLight(float hertz, float seconds)
    {
        var sound = new StereoBuffer(seconds + 2);
        sound.Add(
            Layer.Struck(new Mode(118, 1f, 0.14f), new Mode(410, 0.5f, 0.08f), new Mode(1260, 0.35f, 0.05f), new Mode(3300, 0.2f, 0.02f)),
            0,
            0.8f
        );
        sound.Add(Layer.Render(seconds, t =>
            {
                // The tone holds for the first half and falls in a straight line to zero over the
                // second, so for 0.32 s the fall starts at 0.16.
                float envelope = MathF.Min(1f, (float)t / 0.004f) * Math.Clamp((seconds - (float)t) / (seconds * 0.5f), 0f, 1f);
                float angle = MathF.Tau * hertz * (float)t;
                return (MathF.Sin(angle) + 0.35f * MathF.Sin(2f * angle) + 0.2f * MathF.Sin(3f * angle)) * 0.5f * envelope;
            }), 0.004);
        return sound.Room(1.3f, 0.18f, 0.45f).Trim().Normalise(-9f);
    }
}
