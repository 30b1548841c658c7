/*
 * Composes a slow song in bars of three beats, so a bar is twelve pattern steps or six melody
 * units. The local Band function sets organ, piano, bass, guitar and drums at a given strength,
 * which rises from verse to chorus and peaks in the last chorus. The melody passes from reed to
 * voices in the second verse and back again. A pattern or tune copied from music in four would not
 * fit these bars.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Velvet;

/// <summary>The slow dance: six in a bar, organ and brass behind a voice, and one chord that hurts a little.</summary>
public sealed class SlowHoney() : BandSong("Slow Honey", "Ab", 96)
{
    private const string Verse = "Ab | C7 | Fm7 | Ab7 | Db | Dbm6 | Ab/Eb | Bbm7 Eb9sus4";
    private const string Chorus = "Db | Eb/Db | Cm7 | Fm7 | Bbm7 | Eb9sus4 | Ab | Ab7";
    private const string Song = "a4 f2 | g4 e2 | e4 c2 | c6 | d3 f3 | e3 B3 | c6 | z6 |";

    public override int BeatsPerBar => 3;
    protected override Tonality Tonality => Tonality.Warm;
    /// <summary>
    /// With three beats to a bar this is two bars, half of the four-bar ending.
    /// </summary>
    protected override double SlowingBeats => 6;
    protected override float RoomSeconds => 2.4f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Studio);
        var bass = Add(Players.FingerBass(-19f, 0.1f));
        var organ = Add(Players.Organ(-24.5f));
        var piano = Add(Players.ReedPiano(-23f, -0.2f));
        var guitar = Add(Players.CleanGuitar(-25f, 0.5f));
        var reed = Add(Players.Reed(-18f));
        var voices = Add(Players.Voices(-21f, 0.35f));
        var brass = Add(Players.Brass(-23f));
        var hand = Hand("C4");
        var low = Hand("Ab3", 3);
        var chop = Hand("Eb4", 3);
        const string beat = "k:X-------o--- s:------X----- h:x-x-x-x-x-x-";

        void Band(Passage part, float strength, string fill, bool full = false)
        {
            organ.Hold(part, low, strength);
            // The organ takes strength directly, while the piano follows only a little: 0.6 gives
            // 0.64 and 1 gives 0.7. Louder sections thus grow mainly through the organ.
            piano.Comp(part, "x_o_o_x_o_o_", hand, 0.55f + 0.15f * strength, 0.004);
            bass.Bass(part, "1_____--5_a_", 0.8f);
            guitar.Comp(part, "------X_----", chop, 0.8f, 0.012);
            kit.Play(part, full ? beat + " b:------x-----" : beat, fill, crash: full);
        }

        var intro = Next("intro", "Db | Dbm6 | Ab/Eb | Eb9sus4");
        piano.Comp(intro, "x_o_o_x_o_o_", hand, 0.6f, 0.006);
        bass.Bass(intro, "1___________", 0.7f);
        reed.Tune(intro, "f3 a3 | _f3 a3 | e6 | z6 |", 0.6f, octave: -1);

        var verse = Next("verse", Verse);
        Band(verse, 0.6f, "s:--x-xX");
        // Three notes mark the chord changes: =e is the third of C7, _g the seventh of Ab7 and _f
        // the minor third of Dbm6. The second verse repeats this tune in the voices, so a change
        // here belongs there too.
        reed.Tune(verse, "c3 e3 | =e3 g3 | f4 e c | e3 _g3 | f3 a3 | _f4 d2 | e3 c3 | d3 B3 |", 0.72f, octave: -1);

        var chorus = Next("chorus", Chorus);
        Band(chorus, 0.85f, "s:x-xxxX t:------", full: true);
        reed.Tune(chorus, Song, 0.85f, octave: -1);
        voices.Tune(chorus, "f6 | e6 | e6 | c6 | d6 | B6 | c6 | c6 |", 0.7f, octave: -1);

        var second = Next("verse 2", Verse);
        Band(second, 0.7f, "s:--xxXX");
        voices.Tune(second, "c3 e3 | =e3 g3 | f4 e c | e3 _g3 | f3 a3 | _f4 d2 | e3 c3 | d3 B3 |", 0.75f);
        // Covers bars two to seven, so its first bar answers bar two of the voices. It plays in
        // the second and starts of the third, fifth and seventh bars of the verse.
        reed.Tune(second.Part(1, 6), "z3 g c' =e' | f'4 z2 | z3 _g' e' c' | a4 z2 | z3 _f' d' b | c'4 z2 |", 0.6f, octave: -1);

        var middle = Next("middle", "Fm7 | C7/E | Ab7/Eb | Dm7b5 | Db | Dbm6 | Eb9sus4 | Eb7");
        Band(middle, 0.9f, "s:xxxxXX k:X---X-", full: true);
        brass.Tune(middle, "c'6 | b6 | c'6 | a6 | a6 | a6 | b3 a3 | g6 |", 0.75f, octave: -1);
        reed.Tune(middle, "f2 a2 c'2 | b3 g3 | _g2 a2 c'2 | c'3 a3 | f2 a2 d'2 | _f'4 d'2 | e'3 d'3 | b4 g2 |", 0.85f, octave: -1);

        var last = Next("last chorus", Chorus, times: 2);
        Band(last, 1f, "s:x-xxxX", full: true);
        // Song supplies the first eight bars and the added text a higher variation for the repeat,
        // sixteen in all to match times: 2. The closing bar line of Song keeps the two halves
        // apart.
        reed.Tune(last, Song + "a4 d'2 | b4 g2 | g4 e2 | a6 | f3 a3 | g3 e3 | c6 | z6 |", 0.92f, octave: -1);
        voices.Tune(last, "f6 | e6 | e6 | c6 | d6 | B6 | c6 | c6 | f6 | g6 | e6 | c6 | d6 | e6 | c6 | c6 |", 0.85f, octave: -1);
        brass.Comp(last, "x_____x_____", low, 0.55f);

        var end = Next("end", "Db | Dbm6 | Ab | %");
        organ.Hold(end, low, 0.7f);
        piano.Comp(end, "x___________ x___________ x___________ ------------", hand, 0.65f, 0.03);
        bass.Bass(end, "1___________ 1___________ 1___________ ------------", 0.8f);
        reed.Tune(end, "f3 a3 | _f3 d3 | c6 | >4 z2 |", 0.7f, octave: -1);
        // Six beats are two bars of three, so this meets the last struck chord in bar three.
        kit.Strike(end.Start + 6, "kx", 'o');
    }
}
