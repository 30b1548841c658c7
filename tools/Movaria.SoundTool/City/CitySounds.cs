using Movaria.SoundTool.Places;

namespace Movaria.SoundTool.City;

/// <summary>What a street sounds like when no one drives. All ambiences repeat without a seam.</summary>
public static class CitySounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("city-day", () => Street.Hum(day: true), Loops: true),
            new("city-night", () => Street.Hum(day: false), Loops: true),
            new("birds", () => Birds.Chorus(), Loops: true),
            new("church-bell", ChurchBell, Loops: true),
        ];

    private static StereoBuffer ChurchBell()
    {
        // Hum, prime, minor third, fifth and octave: the partials to which a founder tunes a bell.
        (float Ratio, float Gain, float Seconds)[] partials =
        [
            (0.5f, 0.5f, 7),
            (1, 0.6f, 5),
            (1.004f, 0.3f, 5),
            (1.19f, 0.5f, 4),
            (1.5f, 0.2f, 3),
            (2, 0.8f, 3),
            (3, 0.35f, 1.5f),
            (4.15f, 0.2f, 0.8f),
        ];
        var stroke = Layer.Struck([.. partials.Select(partial => new Mode(293.66f * partial.Ratio, partial.Gain, partial.Seconds))]);
        // Most of the minute is a pause.
        var sound = new StereoBuffer(60);
        for (int i = 0; i < 4; i++)
            sound.Add(stroke, 8 + i * 2.1);
        return sound.Room(2.4f, 0.25f).Normalise(-10f);
    }
}
