/*
 * Arranges a bright A major song whose last chorus and ending are raised by two semitones. Compose
 * builds the players and hands, then takes passages from Next in playing order; the local Refrain
 * plays the chorus backing and hook for both choruses. The raise belongs to the passage, so chords
 * and tunes stay written in A and the same strings serve in both keys. Verses, middle and ending
 * are arranged directly because their players change.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>The bright one: a verse on a bass that steps down, a chorus that climbs, and a last one a tone higher.</summary>
public sealed class PostcardSky() : BandSong("Postcard Sky", "A", 114)
{
    /// <summary>
    /// The lowest notes go down by semitones through six bars: A, G sharp, G, F sharp, F, E. The
    /// slash chords are what keep that line unbroken, so a plain E or D would make the bass leap.
    /// </summary>
    private const string Verse = "Aadd9 | E/G# | Gmaj7 | D/F# | Fmaj7 | Em7 | Bm7 | E9sus4";
    private const string Chorus = "Dmaj7 | E/D | C#m7 | F#m7 | Bm7 | C#m7 | Dmaj7 | Esus4 E";
    private const string Hook = "f2 a2 f2 e2 | e4 B4 | e2 g2 e2 c2 | c6 z2 | d2 f2 d2 c2 | e4 c2 B2 | a3 f d2 f2 | e6 z2 |";

    protected override Tonality Tonality => Tonality.Pop;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Arena);
        var bass = Add(Players.AnalogueBass(-18.5f, 0.35f));
        var guitar = Add(Players.CleanGuitar(-23f, -0.5f));
        var pad = Add(Players.Pad(-25f, 3200f, 0.25f, 0.4f));
        var pluck = Add(Players.Pluck(-25f, 0.25f));
        var lead = Add(Players.Synth(-18f, 0f, 3600f));
        var voices = Add(Players.Voices(-22.5f, 0.15f));
        var bells = Add(Players.Mallet("bells", Mallets.Glockenspiel, -27f, 0.4f, 0.3f));
        var hand = Hand("C#4");
        var high = Hand("E4", 3);
        const string drive = "k:X-----X-X-----x- s:----X-------X--- h:x-o-x-o-x-o-x-o-";

        // Takes the passage ready-made, so the caller decides on the raise and can add voices over
        // it afterwards. Fill and strength are passed in to let the second chorus outdo the first.
        void Refrain(Passage part, string fill, float strength)
        {
            pad.Hold(part, hand, 0.9f);
            bass.Bass(part, "1-1-1-1-1-1-1-8-", 0.9f);
            pluck.Arpeggio(part, "1-3-2-3-4-3-2-3-", high, 0.8f);
            guitar.Comp(part, "x--x--x-x--x--x-", high, 0.65f, 0.006);
            lead.Tune(part, Hook, strength, push: true);
            kit.Play(part, "k:X---X---X---X-x- s:----X-------X--- h:x-oox-oox-oox-oo b:--x---x---x---x-", fill, crash: true);
        }

        var intro = Next("intro", "Aadd9 | % | Dmaj7 | E9sus4");
        guitar.Arpeggio(intro, "1-3-2-4-3-2-3-2-", high, 0.75f, 0.7);
        bells.Tune(intro, "z4 e'4 | z4 c'4 | z4 a4 | b8 |", 0.55f);
        kit.Play(intro.Part(2, 2), "h:x-o-x-o-x-o-x-o-", Fills.Snare);

        var verse = Next("verse", Verse);
        guitar.Arpeggio(verse, "1-3-2-4-3-2-3-2-", high, 0.75f, 0.7);
        bass.Bass(verse, "1-1-1-1-1-1-1-1-", 0.75f);
        lead.Tune(verse, "c4 e3 d | B6 z2 | d4 f3 e | A6 z2 | =c4 e3 d | B6 z2 | d3 c B2 A2 | B4 e4 |", 0.68f, push: true);
        kit.Play(verse, drive, Fills.Toms, crash: true);

        Refrain(Next("chorus", Chorus), Fills.Short, 0.85f);

        var second = Next("verse 2", Verse);
        guitar.Arpeggio(second, "1-3-2-4-3-2-3-2-", high, 0.75f, 0.7);
        bass.Bass(second, "1-1-1-1-1-1-1-1-", 0.8f);
        pad.Hold(second, hand, 0.6f);
        lead.Tune(second, "c4 e3 d | e2 B6 | d4 f3 e | d2 A6 | =c4 e3 =g | e2 B6 | d3 c B2 d2 | e2 f2 g4 |", 0.74f, push: true);
        // Bells play in bars two, four and six, beneath the lead's long notes. The =g is needed
        // over Em7, because A major would otherwise make it G sharp.
        bells.Tune(second, "z8 | z4 g2 b2 | z8 | z4 f2 a2 | z8 | z4 =g2 b2 | z8 | z8 |", 0.6f);
        kit.Play(second, drive, Fills.LongToms);

        // F#9sus4 in the last bar prepares the key change: F sharp is the fifth of B, which is
        // where A lands when raised by two. The E9sus4 before it would point back to A.
        var middle = Next("middle", "F#m7 | % | Dmaj7 | % | Bm7 | % | E9sus4 | F#9sus4");
        pad.Hold(middle, hand, 0.8f);
        voices.Tune(middle, "c4 e4 | f6 z2 | f4 a4 | e6 z2 | d4 f4 | a6 z2 | b4 a4 | b6 z2 |", 0.8f, octave: -1);
        pluck.Arpeggio(middle, "1---2---3---2---", high, 0.65f);
        kit.Rise(middle.Part(6, 2));
        kit.Play(middle.Part(4, 4), "k:X---X---X---X--- s:--------------o-", Fills.Roll);

        var last = Next("last chorus", Chorus, raise: 2);
        Refrain(last, Fills.Toms, 0.92f);
        voices.Tune(last, "A8 | B8 | G8 | A8 | F8 | G8 | A8 | B4 G4 |", 0.85f);

        // Needs its own raise, since that is given per passage; without it the ending would drop
        // back to A after the chorus in B.
        var end = Next("end", "Dmaj7 | Esus4 E | Aadd9 | %", raise: 2);
        pad.Hold(end, hand, 0.8f);
        guitar.Arpeggio(end.Part(0, 3), "1-3-2-4-3-2-3-2-", high, 0.7f, 0.7);
        bass.Bass(end.Part(0, 2), "1-1-1-1-1-1-1-1-", 0.8f);
        bass.Bass(end.Part(2, 1), "1_______________", 0.85f);
        lead.Tune(end, "a3 f d2 f2 | e4 g4 | a8 | >4 z4 |", 0.85f, push: true);
        kit.Play(end.Part(0, 2), drive, Fills.Snare, crash: true);
        // Lands on bar three, the home chord, where the drum pattern has stopped and the bass
        // changes from eighths to one long note.
        kit.Strike(end.Start + 8, "kx");
    }
}
