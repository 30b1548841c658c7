/*
 * Composes a slow, swung menu loop of three eight-bar passages. The local function Room writes the
 * electric piano and bass on a passage at a given strength; drums and melody are added by Compose.
 * The kalimba leads the outer passages, guitar and voices the middle one, and rain is laid under
 * the whole length once the passages are known.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;
using Movaria.SoundTool.Music.Pedals;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Settings and maps: dusty drums, a cassette that has been in the car for years.</summary>
public sealed class SlowLane() : BandSong("Slow Lane", "D", 78)
{
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Warm;
    protected override double Swing => 0.24;
    protected override float RoomSeconds => 1.6f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Lounge);
        var bass = Add(Players.FingerBass(-19f, 0.25f));
        // Set up by hand because this track carries a Pedal, the cassette effect, along with its
        // own width, ducking and looseness.
        var keys = Add(
            new Track("cassettePiano", Keys.ReedPiano)
            {
                Loudness = -20f,
                Width = 0.35f,
                Reverb = 0.14f,
                HighPass = 120,
                Duck = 0.2f,
                Looseness = 0.009,
                Pedal = Modulation.Cassette(3800f),
            }
        );
        var kalimba = Add(Players.Mallet("kalimba", Mallets.Kalimba, -19f, 0.15f, 0.28f));
        var guitar = Add(Players.NylonGuitar(-22f, -0.4f));
        var voices = Add(Players.Voices(-26f, 1f));
        var rain = Add(Players.Texture("rain", Textures.Rain, -42f));
        var hand = Hand("C#4");
        // F#m7 and Bm7 share bar 2, two beats each. The tunes follow the split: the voices sing c4
        // d4 there, the fifth of the first chord and then the third of the second.
        const string a = "Gmaj9 | F#m7 Bm7 | Em9 | A13 | Gmaj9 | F#m7 | Bm9 | A9sus4";
        const string beat = "k:X--o--x---x----- s:----X--g----X--g h:x-oxxoxox-oxxoxo";
        // Two bars, like the bass line in Room, so both come round together and fit four times
        // into eight bars.
        const string comp = "x______x--x_____ x__--x__x___--o_";

        void Room(Passage part, float strength)
        {
            keys.Comp(part, comp, hand, strength, 0.016);
            bass.Bass(part, "1___--1_--5_--7_ 1___--1_5___--a_", 0.85f);
        }

        var first = Next("first", a);
        Room(first, 0.62f);
        kit.Play(first, beat);
        kalimba.Tune(first, "z2 d2 f3 a | a2 f2 d4 | z2 B2 e3 g | f6 z2 | z2 d2 f3 b | a4 e4 | f3 e d2 A2 | B6 z2 |", 0.72f, push: true);

        var second = Next("second", a);
        Room(second, 0.66f);
        // The added lane needs its leading space to stand apart from the h lane that ends beat.
        kit.Play(second, beat + " q:----x-------x---");
        guitar.Tune(second, "z4 z2 b a | z8 | z4 z2 g f | z2 e2 f4 | z4 z2 d' b | z2 a2 e4 | z4 d2 f2 | e6 z2 |", 0.7f);
        voices.Tune(second, "d8 | c4 d4 | B8 | c8 | d8 | e8 | d8 | B8 |", 0.6f, octave: -1);

        var third = Next("third", "Em9 | % | A13 | % | Dmaj9 | % | Bm9 | A9sus4");
        // The chords now last two bars each up to bar 6, and the last two bars move one by one
        // towards the return to Gmaj9.
        Room(third, 0.6f);
        kit.Play(third, "k:X-----x---x----- r:----x-------x--- h:x-oxxoxox-oxxoxo", "k:X--X s:-gxX");
        kalimba.Tune(third, "g3 f e2 B2 | d6 z2 | f3 e c2 e2 | g6 z2 | a3 f e2 f2 | c'6 z2 | b3 a f2 d2 | e4 b4 |", 0.75f, push: true);

        // Stays below the last Next: 24 bars of 4 beats make one note of 96 beats, and a passage
        // appended after it would have no rain.
        rain.Note(0, 60, Bars * BeatsPerBar);
    }
}
