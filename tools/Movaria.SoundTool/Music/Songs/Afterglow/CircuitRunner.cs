/*
 * Writes a fast E minor piece as a chain of passages, taken from Next in playing order: intro,
 * verse, chorus, tunnel, second verse, doubled chorus and ending. Compose adds the players and
 * picks the chord hands first, then gives each passage to the players that sound in it. Step
 * strings hold sixteen characters a bar, while tunes count eighths, eight to a bar. A tune has to
 * fill the same number of bars as the passage it is played over, so change the two together.
 */
using Movaria.SoundTool.Music.Arranging;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>For the fast lane: sixteenths from the bass, a dark half-step, and a chorus that looks up.</summary>
public sealed class CircuitRunner() : BandSong("Circuit Runner", "Em", 138)
{
    private const string Verse = "Em | % | F/E | Em | Em | % | Cmaj7 | B7";
    private const string Chorus = "Em | G | A | C B7 | Em | G | A | Am B7";
    /// <summary>
    /// Eight bars that end on a bar line, so Call + Call joins cleanly into sixteen. The closing ^d
    /// is written out because E minor has a plain D, and the B7 beneath needs D sharp.
    /// </summary>
    private const string Call = "b4 g2 e2 | d4 g4 | ^c3 d e2 a2 | g4 f4 | b4 g2 e2 | d4 b4 | a3 g e2 ^c2 | e4 ^d4 |";

    protected override Tonality Tonality => Tonality.Electronic;
    protected override float RoomSeconds => 2f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Arena);
        var bass = Add(Players.AnalogueBass(-17.5f, 0.5f, 1900f));
        var pad = Add(Players.Pad(-25f, 3000f, 0.2f, 0.5f));
        var pulse = Add(Players.Pluck(-24f, -0.2f));
        var lead = Add(Players.Synth(-18f, 0f, 4200f));
        var dark = Add(Players.Synth(-21f, -0.15f, 1500f, 0.4f));
        var guitars = Add(Players.DrivenGuitars(-22f, 12f));
        var hand = Hand("B3");
        var power = Hand("E3", 2);
        var high = Hand("E4", 3);
        // One bar of sixteenths without a rest. The 8s land on beats two and four, where the verse
        // snare also hits, and the 7 on the last step leads into the next bar.
        const string engine = "1111811111118117";

        var intro = Next("intro", "Em | % | F/E | Em");
        bass.Bass(intro, engine, 0.7f);
        kit.Play(intro.Part(2, 2), "k:X---X---X---X---", Fills.Roll);
        dark.Tune(intro, "z8 | z8 | E,6 F, A, | E,8 |", 0.6f, octave: 1);

        var verse = Next("verse", Verse);
        bass.Bass(verse, engine);
        pulse.Arpeggio(verse, "--1---2---1---3-", high, 0.7f);
        dark.Tune(verse, "E3 E G2 A2 | B4 G4 | A3 A =F2 A2 | G2 E6 | E3 E G2 A2 | B4 e4 | d3 B G2 E2 | F4 ^D4 |", 0.8f);
        kit.Play(verse, "k:X---X---X---X-x- s:----X-------X--- h:x-x-x-x-x-x-x-xx", Fills.Toms, crash: true);

        var chorus = Next("chorus", Chorus);
        bass.Bass(chorus, "1-111-811-111-87");
        pad.Hold(chorus, hand, 0.9f);
        guitars.Comp(chorus, "X______X_______x", power, 0.8f);
        pulse.Arpeggio(chorus, "1232 1242 1232 1252", high, 0.75f);
        lead.Tune(chorus, Call, 0.88f);
        kit.Play(chorus, "k:X---X---X---X-x- s:----X-------X--- h:x-oox-oox-oox-oo o:--x---x---x---x-", Fills.Stop, crash: true);

        var tunnel = Next("tunnel", "Cmaj7 | % | Am9 | % | F/E | % | B7sus4 | B7");
        pad.Hold(tunnel, hand, 0.75f);
        pulse.Arpeggio(tunnel, "1---2---3---4---", high, 0.65f, 0.9);
        lead.Tune(tunnel, "e6 d2 | B8 | c6 B2 | e8 | =f6 e2 | c4 A4 | B4 e4 | ^d6 z2 |", 0.6f);
        // Part takes a first bar counted from zero and a length, so the rise covers bars five to
        // eight. The drums split the same stretch in two, which lets the kick go from four to six
        // hits a bar for the last two.
        kit.Rise(tunnel.Part(4, 4), 0.9f);
        kit.Play(tunnel.Part(4, 2), "k:X---X---X---X---");
        kit.Play(tunnel.Part(6, 2), "k:X---X---X-X-X-X- s:o---o---o-o-x-x-", Fills.Roll);

        var second = Next("verse 2", Verse);
        bass.Bass(second, engine);
        guitars.Comp(second, "X-x--x-x-X-x--x-", power, 0.7f);
        dark.Tune(second, "E3 E G2 A2 | B4 G4 | A3 A =F2 A2 | G2 E6 | e3 e d2 B2 | d4 e4 | d3 B G2 E2 | F4 ^D4 |", 0.88f);
        kit.Play(second, "k:X-x-X---X-x-X--- s:----X--g-g--X--- h:x-x-x-x-x-x-x-xx", Fills.LongToms, crash: true);

        var last = Next("last chorus", Chorus, times: 2);
        bass.Bass(last, "1-111-811-111-87");
        pad.Hold(last, hand, 0.95f);
        guitars.Comp(last, "X______X_______x", power, 0.85f);
        pulse.Arpeggio(last, "1232 1242 1232 1252", high, 0.8f);
        lead.Tune(last, Call + Call, 0.92f);
        // Starts at the ninth of sixteen bars, so the low answer is new when the chorus comes
        // round again.
        dark.Tune(last.Part(8, 8), "E8 | G8 | A4 ^c4 | e4 ^d4 | E8 | B8 | A4 ^c4 | c4 B4 |", 0.85f, octave: 1);
        kit.Play(last, "k:X---X---X---X-x- s:----X-------X--- h:x-oox-oox-oox-oo o:--x---x---x---x-", Fills.Stumble, crash: true);

        var end = Next("end", "Em | %");
        bass.Bass(end.Part(0, 1), "1111111111111111", 0.9f);
        // Start counts beats, so adding 4 reaches the second bar, just where the one-bar run above
        // stops.
        bass.Note(end.Start + 4, "E1", 2, 1f);
        guitars.Comp(end, "X_______________ X_______--------", power, 0.9f);
        pad.Hold(end, hand, 0.8f);
        kit.Strike(end.Start, "kx");
        kit.Strike(end.Start + 4, "ksx");
    }
}
