using Movaria.Sound.Effects;
using Movaria.SoundTool.Places;

namespace Movaria.SoundTool.City;

/// <summary>Each makes a whole number of waves in its time, so that it repeats without a seam.</summary>
public static class Sirens
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            Siren("siren", 3.2, t => t % 1.6 < 0.8 ? 440 : 585),
            Siren("siren-wail", 4, t => 1000 - 380 * Math.Cos(Math.Tau * t / 4)),
            Siren("siren-yelp", 2, t => 1050 - 400 * Math.Cos(Math.Tau * t * 3)),
            Siren("siren-high-low", 2, t => t % 1 < 0.5 ? 960 : 720),
        ];

    private static SoundRecipe Siren(string name, double seconds, Func<double, double> hertz) =>
        new(
            name,
            () =>
                new StereoBuffer(seconds + 0.1).Add(Bed.Drone(seconds, hertz, 8)).Filter(Biquad.Peak(1700, 1.2f, 7)).FoldTail(seconds).Normalise(-9),
            Loops: true
        );
}
