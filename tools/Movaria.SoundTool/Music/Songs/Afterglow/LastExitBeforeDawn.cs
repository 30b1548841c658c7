/*
 * Plays a slow, swung G minor piece through intro, two verses, bridge and a shortened last verse.
 * Compose sets up the players once, and the arrangement then grows by adding them: keys, pad and
 * bells alone, then bass, reed and drums, then guitar. The last verse takes them away again by
 * giving players shorter parts of the same passage. Passages follow one another in the order Next
 * is called, and step strings run at sixteen steps a bar.
 */
using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Afterglow;

/// <summary>Empty motorway at four in the morning: a lonely reed, an electric piano, a beat at half speed.</summary>
public sealed class LastExitBeforeDawn() : BandSong("Last Exit Before Dawn", "Gm", 76)
{
    private const string Verse = "Gm9 | Ebmaj9 | Cm9 | D7#9 | Gm9 | Bbmaj7/F | Ebmaj7 Am7b5 | D7b9";
    private const string Bridge = "Ebmaj9 | Dm7 | Cm9 | Bbmaj9 | Abmaj9 | Gm7 | Am7b5 | D7sus4 D7b9";

    protected override Tonality Tonality => Tonality.Warm;
    protected override double Swing => 0.12;
    protected override float RoomSeconds => 3.4f;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Arena);
        var bass = Add(Players.SubBass(-19.5f, 0.3f));
        var keys = Add(Players.ElectricPiano(-21f));
        var pad = Add(Players.Pad(-25.5f, 1500f, 1f));
        var reed = Add(Players.Reed(-18f));
        var bells = Add(Players.Mallet("bells", Mallets.Glockenspiel, -28f, -0.4f, 0.45f));
        var guitar = Add(Players.CleanGuitar(-23f, 0.5f));
        var hand = Hand("D4");
        var wide = Hand("G3", 4, open: true);
        // The snare has one hit, on step nine of sixteen, which is beat three. That makes the beat
        // feel half as fast, though the tempo is unchanged.
        const string slow = "k:X-----x-----x--- s:--------X------- h:x-o-x-o-x-o-x-oo";

        var intro = Next("intro", "Gm9 | Ebmaj9 | Cm9 | D7#9");
        keys.Comp(intro, "x_______--o_x___", hand, 0.55f, 0.025);
        pad.Hold(intro, wide, 0.5f);
        bells.Tune(intro, "z4 d'4 | z4 b4 | z4 g4 | ^f8 |", 0.5f);

        var verse = Next("verse", Verse);
        keys.Comp(verse, "x_______--o_x___", hand, 0.62f, 0.02);
        pad.Hold(verse, wide, 0.6f);
        bass.Bass(verse, "1_______--1_5___", 0.85f);
        reed.Tune(verse, "z2 d2 g3 f | d4 B4 | z2 c2 e3 d | c2 A2 ^F4 | G3 A B2 d2 | f4 d2 c2 | B3 G c3 A | ^F6 z2 |", 0.7f);
        // The fill is written out here as a snare pattern of eight steps, half a bar, in place of
        // a ready-made one from Fills.
        kit.Play(verse, slow, "s:----x-xX", crash: true);

        var second = Next("verse 2", Verse);
        keys.Comp(second, "x___--o___x_--o_", hand, 0.64f, 0.015);
        pad.Hold(second, wide, 0.7f);
        bass.Bass(second, "1_____1_--8_5_a_", 0.88f);
        reed.Tune(second, "z2 d f g2 a2 | b4 g2 f2 | e3 d c2 e2 | d2 c2 ^F4 | G2 B2 d3 f | a4 f2 d2 | g3 f e3 c | d6 z2 |", 0.82f);
        guitar.Tune(second, "z8 | z4 z2 B d | z8 | z4 z2 =f d | z8 | z4 z2 B d | z8 | z2 A2 ^F4 |", 0.6f);
        // The space at the front of the added text keeps the j lane apart from the h lane that
        // ends slow.
        kit.Play(second, slow + " j:xoxoxoxoxoxoxoxo", Fills.Toms);

        var bridge = Next("bridge", Bridge);
        pad.Hold(bridge, wide, 0.95f);
        keys.Comp(bridge, "X_____x_____x___", hand, 0.7f, 0.012);
        bass.Bass(bridge, "1_____1_____5_8_", 0.92f);
        guitar.Tune(bridge, "d3 B d2 g2 | f4 d4 | e3 c e2 g2 | f6 z2 | e3 c e2 _a2 | g4 d4 | c3 A e2 d2 | d4 ^f4 |", 0.8f);
        // Snare on beats two and four doubles the backbeat of the verses, so the bridge seems to
        // move faster at the same tempo.
        kit.Play(bridge, "k:X-----X-----X--- s:----X-------X--- h:x-x-x-x-x-x-x-x- o:--------------x-", Fills.Stop, crash: true);

        var last = Next("last verse", "Gm9 | Ebmaj9 | Cm9 | D7b9 | Gm9 | %");
        keys.Comp(last.Part(0, 4), "x_______--o_x___", hand, 0.55f, 0.025);
        // This pattern is two bars long: one chord held through bar five, then silence in bar six.
        // The four bars before it use the verse figure, so the two parts must add up to the
        // passage's six bars.
        keys.Comp(last.Part(4, 2), "x_______________ ----------------", hand, 0.5f, 0.05);
        pad.Hold(last, wide, 0.55f);
        // Stops after five bars, leaving the sixth to the pad, reed and bells.
        bass.Bass(last.Part(0, 5), "1_______________", 0.75f);
        reed.Tune(last, "z2 d2 g3 f | d4 B4 | z2 c2 e3 d | ^f4 A4 | g8 | >6 z2 |", 0.62f);
        bells.Tune(last, "z8 | z8 | z8 | z8 | z4 d'2 a'2 | d''8 |", 0.5f);
    }
}
