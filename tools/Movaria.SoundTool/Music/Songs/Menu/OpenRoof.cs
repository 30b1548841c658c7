/*
 * Composes a looping electronic tune of four eight-bar passages. The local function Air writes
 * pad, plucked arpeggio and bass at a given strength, and the first three passages grow by raising
 * it and adding parts. The fourth does without Air: pad, pluck and guitar play without bass, and
 * the drums come back only halfway. Its closing E9sus4 hands over to Dmaj9 at the loop point.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Menu;

/// <summary>Lobby and friends: soft electronics with the sun on them.</summary>
public sealed class OpenRoof() : BandSong("Open Roof", "A", 96)
{
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Pop;
    protected override float RoomSeconds => 2.2f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Machine);
        var bass = Add(Players.SubBass(-20f, 0.35f));
        var pad = Add(Players.Pad(-24f, 1800f, 0.6f, 0.35f));
        // The function ignores its argument and gives 3800 every time, so the value stays the same
        // from note to note.
        var pluck = Add(Players.Pluck(-23f, -0.1f, 0.25f, _ => 3800f));
        var guitar = Add(Players.CleanGuitar(-23f, 0.45f, 1.1f));
        var voices = Add(Players.Voices(-20.5f, 0.75f));
        var lead = Add(Players.Synth(-20f, 0f, 1900f));
        var hand = Hand("C#4");
        var high = Hand("E4", 3);
        const string a = "Dmaj9 | C#m7 | Bm9 | F#m7 | Dmaj9 | E/D | Aadd9 | E9sus4";
        const string b = "Bm9 | C#m7 | Dmaj9 | E9sus4 | Bm9 | C#m7 | F#m9 | E9sus4";
        const string soft = "k:X------x--x----- q:----x-------x--- h:x-ox-ox-x-ox-oxo";

        void Air(Passage part, float strength)
        {
            pad.Hold(part, hand, strength);
            pluck.Arpeggio(part, "1--2--3-1--2-4--", high, 0.7f);
            bass.Bass(part, "1_____1_--1_5___", 0.85f);
        }

        var first = Next("first", a);
        Air(first, 0.65f);
        kit.Play(first, soft);
        lead.Tune(first, "f4 e2 c2 | e4 B4 | d4 c2 A2 | c6 z2 | f4 a2 f2 | g4 e4 | e4 c4 | B6 z2 |", 0.68f, push: true);

        var second = Next("second", a);
        Air(second, 0.7f);
        guitar.Arpeggio(second, "----1-2-3---2---", high, 0.7f, 1);
        kit.Play(second, soft + " j:xoxoxoxoxoxoxoxo", "q:--xx c:---x");
        // The same notes as the lead in the first passage, an octave lower. The string is written
        // out twice, so a change to the tune has to be made in both places.
        voices.Tune(second, "f4 e2 c2 | e4 B4 | d4 c2 A2 | c6 z2 | f4 a2 f2 | g4 e4 | e4 c4 | B6 z2 |", 0.75f, octave: -1, push: true);

        var third = Next("third", b);
        Air(third, 0.85f);
        // The k lane now strikes on each of the four beats and the h lane between them, in place
        // of the broken rhythm in soft.
        kit.Play(third, "k:X---X---X---X--- q:----x-------x--- h:--x---x---x---x- j:xoxoxoxoxoxoxoxo");
        voices.Tune(third, "d4 f4 | e6 z2 | f4 a4 | b6 z2 | a4 f4 | g4 e4 | c'4 a4 | b6 z2 |", 0.8f, octave: -1, push: true);
        // Plays only in the second half of the even bars, so it answers the voices instead of
        // doubling them.
        guitar.Tune(third, "z8 | z4 g2 b2 | z8 | z4 a2 e2 | z8 | z4 g2 b2 | z8 | z4 f2 e2 |", 0.7f);

        var rest = Next("rest", "Dmaj9 | % | E/D | % | Dmaj9 | % | E9sus4 | %");
        pad.Hold(rest, hand, 0.7f);
        pluck.Arpeggio(rest, "1--2--3-1--2-4--", high, 0.6f);
        guitar.Tune(rest, "a4 f4 | e8 | b4 g4 | e8 | a4 c'4 | e'8 | b4 a4 | f8 |", 0.7f);
        // Bars five to eight of the passage. The last argument is a fill of eight steps, half a
        // bar, which leads back into the start of the loop.
        kit.Play(rest.Part(4, 4), "h:x-ox-ox-x-ox-oxo q:----x-------x---", "k:X--X--X- q:--x---xx");
    }
}
