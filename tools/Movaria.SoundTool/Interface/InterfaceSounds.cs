/*
 * Builds the sounds of menus, rewards and race events, mostly from the notes of
 * InterfaceInstrument, so that they share a scale. All maps names to builders: Short plays one
 * note with a tap, Melody a row of them, and the others mix notes with metal, noise and glides for
 * one occasion. Every builder returns through Finish, which trims and sets the peak, so gains
 * inside a mix only balance its layers. Chord writes into the buffer it is given and must run
 * before Finish.
 */
using Movaria.Sound.Effects;
using static Movaria.SoundTool.Interface.InterfaceInstrument;

namespace Movaria.SoundTool.Interface;

/// <summary>Every sound of menus and rewards. Frequent ones are short, dry and quiet; rare ones may sing.</summary>
public static class InterfaceSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("hover", () => Short(Note(10, 0.2f, 0.07f), -22f, tap: 0.5f)),
            new("click", () => Short(Note(8, 0.4f, 0.14f), -13f, tap: 1.3f)),
            new("back", () => Melody(-13f, 0.055f, 0.3f, 0.16f, 7, 5)),
            new("confirm", () => Melody(-11f, 0.06f, 0.4f, 0.3f, 5, 8)),
            new("slider", () => Short(Note(9, 0f, 0.05f), -22f, tap: 0.4f)),
            new("tab", () => Short(Note(7, 0.3f, 0.12f), -15f, tap: 0.9f)),
            new("popup-open", () => Popup(opens: true)),
            new("popup-close", () => Popup(opens: false)),
            new("notification", () => Melody(-11f, 0.11f, 0.9f, 0.6f, 8, 10)),
            new("locked", Locked),
            new("purchase", Purchase),
            new("coins", Coins),
            new("fit-part", FitPart),
            new("spray-paint", SprayPaint),
            new("star-1", () => Star(0)),
            new("star-2", () => Star(1)),
            new("star-3", () => Star(2)),
            new("mission-passed", MissionPassed),
            new("mission-failed", MissionFailed),
            new("level-up", LevelUp),
            new("new-car", NewCar),
            new("level-start", LevelStart),
            new("checkpoint", () => Melody(-9f, 0.07f, 0.9f, 0.5f, 5, 7, 10)),
            new("lap", () => Melody(-9f, 0.09f, 0.9f, 0.7f, 5, 8, 10, 12)),
            new("penalty", Penalty),
            new("turn-hint", () => Melody(-14f, 0.13f, 0.3f, 0.3f, 4, 4)),
            new("camera-shutter", CameraShutter),
        ];

    /// <summary>
    /// Since Finish sets the peak, tap decides only how much wood there is against the note: 1.3
    /// for a click becomes a gain of 0.455.
    /// </summary>
    private static StereoBuffer Short(float[] note, float peak, float tap = 0.3f) =>
        Finish(new StereoBuffer(0.8).Add(note).Add(Tap(), 0, tap * 0.35f), peak, 0.07f);

    private static StereoBuffer Melody(float peak, float distance, float glass, float seconds, params int[] steps)
    {
        // Space for all steps, the last note and 1.2 s of room after it.
        var sound = new StereoBuffer(distance * steps.Length + seconds + 1.2);
        for (int i = 0; i < steps.Length; i++)
        {
            // The melody walks from left to right, from -0.3 to 0.3. A single note stays in the
            // middle, where the formula would divide by zero.
            float pan = steps.Length == 1 ? 0f : 0.3f * (2f * i / (steps.Length - 1) - 1f);
            sound.Add(Note(steps[i], glass, seconds), i * distance, 0.75f + 0.25f * i / steps.Length, pan).Add(Tap(), i * distance, 0.16f, pan);
        }
        return Finish(sound, peak);
    }

    /// <summary>
    /// Opening rises from step 5 to 9 behind air that swells slowly; closing falls from 7 to 3,
    /// with the first note and the air at once.
    /// </summary>
    private static StereoBuffer Popup(bool opens)
    {
        var air = Layer.Burst(opens ? 1400f : 900f, 0.8f, opens ? 0.07f : 0.01f, 0.16f, 3);
        var sound = new StereoBuffer(1.4).Add(air, 0, 0.25f);
        sound.Add(Note(opens ? 5 : 7, 0.5f, 0.3f), opens ? 0.05 : 0, 0.8f, -0.2f);
        sound.Add(Note(opens ? 9 : 3, 0.5f, 0.35f), opens ? 0.1 : 0.055, 0.7f, 0.2f);
        return Finish(sound, -14f);
    }

    private static StereoBuffer CameraShutter()
    {
        var sound = new StereoBuffer(0.9);
        sound
            .Add(Layer.Burst(3400f, 0.9f, 0.0006f, 0.03f, 17), 0, 0.9f)
            .Add(Layer.Struck(new Mode(1250, 0.4f, 0.04f), new Mode(310, 0.5f, 0.05f)), 0);
        sound.Add(Layer.Burst(2100f, 1.2f, 0.012f, 0.05f, 18), 0.03, 0.35f); // the curtain runs
        // The second click comes 85 ms after the first, with slightly higher noise, so that
        // opening and closing can be told apart.
        sound
            .Add(Layer.Burst(4300f, 0.9f, 0.0006f, 0.035f, 19), 0.085, 0.8f)
            .Add(Layer.Struck(new Mode(1620, 0.4f, 0.05f), new Mode(260, 0.4f, 0.05f)), 0.085);
        return Finish(sound, -11f, 0.06f);
    }

    private static StereoBuffer Locked()
    {
        var sound = new StereoBuffer(1.0);
        foreach (double at in new[] { 0.0, 0.07 })
        {
            sound.Add(Layer.Struck(new Mode(2300, 0.4f, 0.05f), new Mode(3710, 0.3f, 0.04f), new Mode(240, 0.7f, 0.07f)), at);
        }
        // Negative steps reach below the lowest octave: -3 is the third degree one octave down,
        // about 185 Hz. It sounds with the second rattle, at 0.07.
        return Finish(sound.Add(Note(-3, 0f, 0.2f), 0.07, 0.6f), -14f, 0.08f);
    }

    private static StereoBuffer Purchase()
    {
        var sound = new StereoBuffer(2.6);
        sound.Add(Layer.Struck(new Mode(2637, 0.35f, 0.9f), new Mode(5280, 0.2f, 0.6f), new Mode(7040, 0.12f, 0.35f)), 0.13, 0.5f, 0.2f); // the till's bell
        sound.Add(Layer.Burst(2600f, 0.8f, 0.002f, 0.05f, 5), 0, 0.4f).Add(Layer.Glide(150f, 85f, 0.12f), 0, 0.6f);
        int[] steps = [5, 7, 10, 12];
        // The first note falls together with the bell at 0.13, and the four move from left to
        // right.
        for (int i = 0; i < steps.Length; i++)
            sound.Add(Note(steps[i], 0.8f, 0.8f), 0.13 + i * 0.065, 0.6f, -0.3f + i * 0.2f);
        return Finish(sound, -8f, 0.22f);
    }

    private static StereoBuffer Coins()
    {
        const int count = 14;
        var noise = new Noise(21);
        var sound = new StereoBuffer(2.2);
        for (int i = 0; i < count; i++)
        {
            // Steps 15 to 19 are the whole scale three octaves up. Half a percent of detuning
            // keeps two coins on the same step from sounding alike.
            float hertz = Hertz(15 + (int)(noise.Unit() * 5)) * noise.Between(0.995f, 1.005f);
            // The power below 1 makes the coins quicken, from gaps of about 91 ms to 44, before
            // the random delay of up to 20 ms. Without the cast, i / count would be zero
            // throughout.
            double at = 0.75 * Math.Pow((double)i / count, 0.8) + noise.Unit() * 0.02;
            var coin = Layer.Struck(new Mode(hertz, 0.5f, 0.28f), new Mode(hertz * 1.504f, 0.35f, 0.22f), new Mode(hertz * 2.32f, 0.25f, 0.14f));
            // The same coin bounces once, 45 ms later and quieter.
            sound.Add(coin, at, noise.Between(0.45f, 1f), noise.Next() * 0.5f).Add(coin, at + 0.045, 0.3f);
        }
        return Finish(sound, -9f);
    }

    private static StereoBuffer FitPart()
    {
        var sound = new StereoBuffer(1.6);
        for (int i = 0; i < 7; i++) // ratchet
        {
            // Seven clicks climb from 1850 to 1982 Hz and end at 0.27, so the thud at 0.36 stands
            // alone.
            sound.Add(Layer.Struck(new Mode(1850 + i * 22, 0.5f, 0.03f), new Mode(4100, 0.35f, 0.02f)), i * 0.045, 0.5f, -0.2f + i * 0.05f);
        }
        sound.Add(Layer.Struck(new Mode(130, 1f, 0.16f), new Mode(640, 0.4f, 0.12f), new Mode(1480, 0.3f, 0.2f)), 0.36);
        return Finish(sound.Add(Note(5, 0.6f, 0.5f), 0.37, 0.5f), -10f);
    }

    private static StereoBuffer SprayPaint()
    {
        var noise = new Noise(31);
        var high = Biquad.HighPass(2600f);
        var body = Biquad.BandPass(5200f, 0.7f);
        var spray = Layer.Render(0.85, t =>
        {
            float envelope = MathF.Min(1f, (float)t / 0.05f) * Math.Clamp((0.85f - (float)t) / 0.25f, 0f, 1f);
            // One draw per sample feeds both filters, so they colour the same hiss instead of
            // adding two.
            float white = noise.Next();
            return (high.Process(white) * 0.4f + body.Process(white)) * envelope * (0.85f + 0.15f * MathF.Sin((float)t * 60f));
        });
        return Finish(new StereoBuffer(1.5).Add(spray).Add(Tap(1200f), 0, 0.5f), -16f, 0.1f);
    }

    /// <summary>Each star starts where the last one stopped, so three of them make one rising phrase.</summary>
    private static StereoBuffer Star(int index)
    {
        // Roots are 5, 7 and 9. The second note of a star, root + 2, is the root of the next, and
        // the third lies an octave above the root.
        int root = 5 + index * 2;
        var sound = new StereoBuffer(2.8);
        sound.Add(Layer.Glide(90f, 55f, 0.2f), 0, 0.5f);
        sound.Add(Note(root, 0.8f, 1.1f), 0, 0.9f).Add(Note(root + 2, 0.8f, 1f), 0.05, 0.6f, -0.3f).Add(Note(root + 5, 1f, 1.2f), 0.1, 0.6f, 0.3f);
        var noise = new Noise((uint)(40 + index));
        // More stars glitter longer: 5, 9 and 13 grains, 40 ms apart.
        for (int i = 0; i < 5 + index * 4; i++) // glitter
        {
            sound.Add(Note(root + 10 + (int)(noise.Unit() * 5), 1f, 0.35f), 0.16 + i * 0.04, 0.16f, noise.Next() * 0.8f);
        }
        // The peak rises by 1 dB with each star.
        return Finish(sound, -9f + index, 0.26f);
    }

    private static StereoBuffer MissionPassed()
    {
        var sound = new StereoBuffer(4.5);
        (int Step, double At)[] phrase = [(5, 0), (7, 0.13), (8, 0.26), (10, 0.39), (12, 0.65), (10, 0.78), (15, 0.91)];
        // The sine of the step scatters the notes left and right, the same way on each run.
        foreach (var (step, at) in phrase)
            sound.Add(Note(step, 0.8f, 1.3f), at, 0.7f, 0.25f * MathF.Sin(step));
        // This chord enters with the last and highest note of the phrase; the one below supports
        // the beginning. Both only add to the buffer, so their order does not matter.
        Chord(sound, 0.91, 2.4f, 0, 3, 5, 7, 8);
        Chord(sound, 0.0, 0.9f, -2, 2, 4, 6);
        return Finish(sound, -7f, 0.28f);
    }

    private static StereoBuffer MissionFailed()
    {
        var sound = new StereoBuffer(3.6);
        (int Step, double At)[] phrase = [(7, 0), (5, 0.2), (4, 0.4), (1, 0.68)];
        foreach (var (step, at) in phrase)
            sound.Add(Note(step, 0.25f, 0.9f), at, 0.8f);
        Chord(sound, 0.68, 1.6f, -6, -4, -1);
        // The low-pass dulls notes and chord before Finish adds the room, so the echo is dull as
        // well.
        return Finish(sound.Filter(Biquad.LowPass(3200f)), -10f, 0.25f);
    }

    private static StereoBuffer LevelUp()
    {
        var sound = new StereoBuffer(4.2);
        // The run takes steps 2 to 13, growing louder, and its last note at 0.605 leads into the
        // chord at 0.66.
        for (int i = 0; i < 12; i++)
            sound.Add(Note(2 + i, 0.9f, 0.7f), i * 0.055, 0.35f + i * 0.03f, MathF.Sin(i) * 0.4f);
        Chord(sound, 0.66, 2.2f, 0, 3, 5, 7, 10);
        return Finish(sound, -7f, 0.3f);
    }

    private static StereoBuffer NewCar()
    {
        var sound = new StereoBuffer(5);
        sound.Add(Layer.Burst(700f, 0.5f, 0.85f, 0.35f, 9), 0, 0.35f); // the cloth comes off
        sound.Add(Layer.Glide(110f, 41f, 0.9f), 0.9, 0.9f);
        Chord(sound, 0.9, 3f, -5, 0, 3, 5, 7, 9);
        // The remainder is taken before the sum, which gives the steps 10, 12, 14, 16, 11, 13, 15
        // and 10: a sparkle that turns back instead of climbing on.
        for (int i = 0; i < 8; i++)
            sound.Add(Note(10 + i * 2 % 7, 1f, 0.9f), 0.95 + i * 0.09, 0.28f, i % 2 == 0 ? -0.5f : 0.5f);
        return Finish(sound, -7f, 0.32f);
    }

    private static StereoBuffer LevelStart()
    {
        var sound = new StereoBuffer(3.2);
        // The burst swells for half a second and leads into the low hit at 0.55, where the three
        // notes begin.
        sound.Add(Layer.Burst(1100f, 0.5f, 0.5f, 0.25f, 13), 0, 0.35f).Add(Layer.Glide(140f, 48f, 0.5f), 0.55, 0.9f);
        sound.Add(Note(5, 0.7f, 0.8f), 0.55, 0.7f, -0.2f).Add(Note(8, 0.7f, 0.8f), 0.62, 0.6f, 0.2f).Add(Note(10, 0.9f, 1.1f), 0.69, 0.8f);
        return Finish(sound, -8f, 0.24f);
    }

    private static StereoBuffer Penalty()
    {
        var sound = new StereoBuffer(1.8);
        foreach (double at in new[] { 0.0, 0.17 })
        {
            // The second layer lies an octave below the note and gives the two beats their growl.
            sound.Add(Note(1, 0.1f, 0.3f), at, 0.8f).Add(Layer.Fm(Hertz(1) / 2f, 1f, 1.8f, 0.2f, 0.2f, 0.003f), at, 0.5f);
        }
        return Finish(sound, -9f, 0.12f);
    }

    /// <summary>Soft held notes under a fanfare.</summary>
    private static void Chord(StereoBuffer sound, double at, float seconds, params int[] steps)
    {
        for (int i = 0; i < steps.Length; i++)
        {
            // Notes spread from -0.6 to 0.6. At least two steps are needed, since one would divide
            // zero by zero and make pan NaN.
            float pan = 0.6f * (2f * i / (steps.Length - 1f) - 1f);
            // Two voices per note, 0.4 percent apart and on opposite sides, beat slowly against
            // each other, about 1.2 times a second at step 0.
            sound.Add(Layer.Fm(Hertz(steps[i]) * 1.002f, 1f, 0.9f, seconds, seconds * 0.6f, 0.02f), at, 0.22f, pan);
            sound.Add(Layer.Fm(Hertz(steps[i]) * 0.998f, 2f, 0.4f, seconds, seconds * 0.5f, 0.02f), at, 0.16f, -pan);
        }
    }
}
