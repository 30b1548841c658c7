/*
 * Poses the starter of a race, with all keys around the drop timed from StartFalls so that the
 * motion and the start agree.
 */
using Movaria.People.Animation.Clips;
using static Movaria.People.Animation.Clips.ClipLibrary;

namespace Movaria.People.Animation.Acts;

// Who starts a race with a flag.
public sealed partial class Repertoire
{
    /// <summary>The flag goes up, waits, and comes down exactly <see cref="StartFalls"/> seconds after the beginning.</summary>
    public const string RaceStart = "StartAnimation";

    /// <summary>
    /// Keep it above .85, so that the hold ends after the arms are up at .65 s, and below 3.05, so
    /// that the follow-through comes before Back.
    /// </summary>
    public const float StartFalls = 1.5f;

    /// <summary>
    /// The arms stay up until 1.3 s and are down .2 s later.
    /// </summary>
    private static Skit StartWithFlag() =>
        new Skit(3.4f, loops: false)
            .At(0, s => Lean(s, L, .2f).Fingers(R, 84, 50))
            .At(.2f, s => s.Hips(0, -.06f, 0).Back(8).Arm(R, -10, 16, 0, 40).Arm(L, -10, 16, 0, 40))
            .At(.65f, s =>
                s.Hips(0, .02f, 0).Back(-7).Head(-6).Arm(R, 20, 150, -20, 12).Arm(L, 20, 146, -20, 16).Foot(R, .12f, 0, 0, 16).Face(.8f, .7f)
            )
            .Hold(StartFalls - .2f)
            .At(StartFalls, s =>
                s.Hips(0, -.2f, -.06f).Back(34).Head(-20).Arm(R, 40, 66, -10, 10).Arm(L, 40, 66, -10, 10).Foot(R, .2f, 0, -.2f, 20).Face(1, .8f, .7f)
            )
            .At(StartFalls + .35f, s => s.Hips(0, -.24f, -.06f).Arm(R, -24, 40, 0, 10).Arm(L, -24, 40, 0, 10))
            .Back(3.4f);
}
