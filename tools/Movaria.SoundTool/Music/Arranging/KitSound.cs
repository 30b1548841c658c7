using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Arranging;

/// <summary>
/// A drum kit in its room. Letters: k kick, s snare, r rim, h hat, o open hat, d ride, x crash, c clap, t m l toms, b tambourine, j shaker,
/// w cowbell, n u congas high and low, p conga slap, v woodblock, q finger snap, z brush, y riser.
/// </summary>
public sealed class KitSound
{
    private sealed record Piece(
        string Name,
        Instrument Play,
        float Loudness,
        float Pan = 0f,
        float Ambience = 0f,
        float Reverb = 0f,
        double Late = 0
    );

    private static readonly Dictionary<char, Piece> Common = new()
    {
        ['r'] = new("rim", Drums.Rim, -27f, 0.1f, 0.2f, 0.12f),
        ['c'] = new("clap", Drums.Clap, -23f, 0f, 0.1f, 0.14f),
        ['b'] = new("tambourine", Percussion.Tambourine, -31f, -0.35f, 0.15f),
        ['j'] = new("shaker", Drums.Shaker, -32f, -0.45f, 0.05f),
        ['w'] = new("cowbell", Percussion.Cowbell, -30f, 0.35f, 0.2f),
        ['n'] = new("highConga", Percussion.Conga(330f, true), -27f, -0.35f, 0.2f, 0.08f),
        ['u'] = new("lowConga", Percussion.Conga(220f, true), -26f, -0.5f, 0.2f, 0.08f),
        ['p'] = new("congaSlap", Percussion.Conga(390f, false), -30f, -0.35f, 0.2f),
        ['v'] = new("woodblock", Percussion.Woodblock, -31f, 0.45f, 0.15f, 0.1f),
        ['q'] = new("snap", Percussion.Snap, -27f, 0.05f, 0.1f, 0.22f),
        ['z'] = new("brush", Drums.Brush, -28f, 0.1f, 0.2f, 0.08f),
        ['y'] = new("riser", Percussion.Riser, -26f, 0f, 0f, 0.3f),
        ['x'] = new("crash", Drums.Crash, -25f, -0.3f, 0.1f, 0.1f),
        ['d'] = new("ride", Drums.Ride, -30f, 0.35f, 0.1f),
        ['t'] = new("highTom", Drums.Tom(158f), -21f, -0.35f, 0.25f, 0.1f),
        ['m'] = new("midTom", Drums.Tom(118f), -21f, 0.1f, 0.25f, 0.1f),
        ['l'] = new("lowTom", Drums.Tom(84f), -21f, 0.4f, 0.25f, 0.1f),
    };

    /// <summary>Dry and close, as in the studios of the seventies.</summary>
    public static KitSound Studio =>
        new(
            new()
            {
                ['k'] = new("kick", Drums.Kick(54f, 0.22f, 0.5f), -19.5f, 0f, 0.05f),
                ['s'] = new("snare", Drums.Snare(192f, 0.17f, 3300f), -20f, 0f, 0.18f, 0.05f, Late: 0.004),
                ['h'] = new("hat", Drums.HiHat(0.055f), -30.5f, 0.28f, 0.05f),
                ['o'] = new("openHat", Drums.HiHat(0.24f), -28f, 0.28f, 0.05f),
            }
        );

    /// <summary>A drum machine and nothing around it.</summary>
    public static KitSound Machine =>
        new(
            new()
            {
                ['k'] = new("kick", Drums.Kick(48f, 0.32f, 0.45f), -17.5f),
                ['s'] = new("snare", Drums.Snare(210f, 0.2f, 4200f), -21f, 0f, 0f, 0.1f),
                ['h'] = new("hat", Drums.HiHat(0.045f), -31f, 0.2f),
                ['o'] = new("openHat", Drums.HiHat(0.2f), -28f, 0.2f),
            }
        );

    /// <summary>The night-drive kit: a snare as large as a hall, cut off at once.</summary>
    public static KitSound Arena =>
        new(
            new()
            {
                ['k'] = new("kick", Drums.Kick(50f, 0.3f, 0.55f), -18f, 0f, 0.05f),
                ['s'] = new("snare", Drums.GatedSnare(182f, 0.24f), -19.5f, 0f, 0f, 0.14f),
                ['h'] = new("hat", Drums.HiHat(0.055f), -31f, -0.2f),
                ['o'] = new("openHat", Drums.HiHat(0.24f), -28.5f, -0.2f),
            }
        );

    /// <summary>Four friends in a room with bare walls.</summary>
    public static KitSound Garage =>
        new(
            new()
            {
                ['k'] = new("kick", Drums.Kick(58f, 0.24f, 0.75f), -19.5f, 0f, 0.22f),
                ['s'] = new("snare", Drums.Snare(178f, 0.26f, 2700f), -18.5f, 0f, 0.42f, 0.06f),
                ['h'] = new("hat", Drums.HiHat(0.08f), -29.5f, 0.35f, 0.25f),
                ['o'] = new("openHat", Drums.HiHat(0.38f), -27f, 0.35f, 0.25f),
            }
        );

    /// <summary>Soft, short and a little dusty, with a snare that takes its time: for menus and late hours.</summary>
    public static KitSound Lounge =>
        new(
            new()
            {
                ['k'] = new("kick", Drums.Kick(52f, 0.26f, 0.2f), -20.5f, 0f, 0.08f),
                ['s'] = new("snare", Drums.Snare(168f, 0.15f, 2300f), -23.5f, 0f, 0.2f, 0.08f, Late: 0.014),
                ['j'] = new("shaker", Drums.Shaker, -37f, -0.45f, 0.05f),
                ['h'] = new("hat", Drums.HiHat(0.04f), -34f, 0.25f, 0.1f, Late: 0.004),
                ['o'] = new("openHat", Drums.HiHat(0.16f), -32f, 0.25f, 0.1f),
            }
        );

    private readonly Dictionary<char, Piece> _own;

    private KitSound(Dictionary<char, Piece> own) => _own = own;

    internal Track Build(char letter)
    {
        var piece = _own.GetValueOrDefault(letter) ?? Common.GetValueOrDefault(letter) ?? throw new FormatException($"The kit has no '{letter}'.");
        return new Track(piece.Name, piece.Play)
        {
            Loudness = piece.Loudness,
            Pan = piece.Pan,
            Ambience = piece.Ambience,
            Reverb = piece.Reverb,
            Late = piece.Late,
            Looseness = piece.Name is "kick" ? 0.001 : 0.0025,
        };
    }
}
