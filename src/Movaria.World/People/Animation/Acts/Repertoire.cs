using Movaria.People.Animation.Clips;
using Movaria.People.Animation.Rig;
using static Movaria.People.Animation.Clips.ClipLibrary;

namespace Movaria.People.Animation.Acts;

/// <summary>
/// All that the player's own figure can do, by name. Made once for each body, which takes a moment: do it on a
/// background thread.
/// </summary>
public sealed partial class Repertoire
{
    public const string Standing = "StandingIdle",
        Sitting = "SittingIdle",
        SitDown = "StandToSit",
        StandUp = "StandToSit Reversed",
        Jump = "Jump";

    private const Side L = Side.Left,
        R = Side.Right;

    private readonly Dictionary<string, Clip> _acts;
    private readonly Clip[] _gestures;

    public Repertoire(Skeleton skeleton)
    {
        _acts = new()
        {
            [Standing] = Idle().Shoot(skeleton),
            [Sitting] = OnTheSeat().Shoot(skeleton),
            [SitDown] = SittingDown().Shoot(skeleton),
            [StandUp] = SittingDown().Shoot(skeleton, reversed: true),
            [Jump] = Jumping().Shoot(skeleton),
            ["Look at feet"] = LookAtFeet().Shoot(skeleton),
            ["Look at hand"] = LookAtHand().Shoot(skeleton),
            ["Dwarf Idle"] = Stretch().Shoot(skeleton),
            ["Shoulder Rubbing"] = RubShoulder().Shoot(skeleton),
            ["Emote_Wave"] = Wave().Shoot(skeleton),
            ["Emote_ThumbsUp"] = ThumbsUp().Shoot(skeleton),
            ["Emote_Cheer"] = Cheer().Shoot(skeleton),
            ["Emote_Startled"] = Startled().Shoot(skeleton),
            ["Emote_Proud"] = Proud().Shoot(skeleton),
            ["Emote_ArmsCrossed"] = ArmsCrossed().Shoot(skeleton),
            ["Emote_Bow"] = Bow().Shoot(skeleton),
            ["Emote_Groove"] = Groove().Shoot(skeleton),
            ["Emote_Disco"] = Disco().Shoot(skeleton),
            [RaceStart] = StartWithFlag().Shoot(skeleton),
        };
        _gestures = [Clap().Shoot(skeleton), Text(both: false).Shoot(skeleton), Text(both: true).Shoot(skeleton), FistBump().Shoot(skeleton)];
        Gaits = [Walk.Shoot(skeleton), Jog.Shoot(skeleton), Sprint.Shoot(skeleton)];
    }

    public IReadOnlyCollection<string> Names => _acts.Keys;

    /// <summary>From slow to fast.</summary>
    public Clip[] Gaits { get; }

    public Clip this[string act] => _acts[act];

    /// <summary>What the arms do over everything else: 1 clapping, 2 texting with one hand, 3 with both, 4 a fist bump.</summary>
    public Clip Gesture(int layer) => _gestures[layer - 1];

    /// <summary>Whoever has sat down stays seated; after all else one stands.</summary>
    public static string After(string act) => act is SitDown or Sitting ? Sitting : Standing;

    private static readonly Gait Jog = Run with
    {
        Speed = 2.5f,
        Cycle = .76f,
        Contact = .42f,
        Lift = .17f,
        Bob = .028f,
        Lean = 6,
        Swing = 30,
        Elbow = 74,
    };

    private static readonly Gait Sprint = Run with { Speed = 4.6f, Cycle = .66f, Contact = .31f, Lift = .29f, Lean = 11, Swing = 42 };
}
