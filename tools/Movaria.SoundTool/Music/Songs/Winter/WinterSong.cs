using Movaria.SoundTool.Music.Arranging;
using Movaria.SoundTool.Music.Instruments;

namespace Movaria.SoundTool.Music.Songs.Winter;

/// <summary>
/// The band of the winter season: piano, strings, bells and a sleigh's jingle. A piece brings a verse and a refrain
/// of eight bars each; it loops, so that it serves menus and radio alike.
/// </summary>
public abstract class WinterSong(string title, string key, double tempo) : BandSong(title, key, tempo)
{
    public override bool Loops => true;
    protected override Tonality Tonality => Tonality.Warm;
    protected override float RoomSeconds => 2.3f;

    protected abstract (string Chords, string Tune) Verse { get; }
    protected abstract (string Chords, string Tune) Refrain { get; }

    /// <summary>Whether the sleigh trots or glides.</summary>
    protected virtual bool Trots => false;

    protected override void Compose()
    {
        var kit = AddKit(KitSound.Lounge);
        var bass = Add(Players.UprightBass(-19f));
        var piano = Add(Players.Piano(-21.5f, -0.15f));
        var strings = Add(Players.Strings(-24f));
        var bells = Add(Players.Mallet("bells", Mallets.Glockenspiel, -22f, 0.3f));
        var flute = Add(Players.Flute());
        var choir = Add(Players.Voices(-20f, 0.6f));
        var hand = Hand("D4");
        var bow = Hand("A4", 3);

        Passage Band(string name, string chords)
        {
            var part = Next(name, chords);
            piano.Comp(part, Trots ? "--x---x---x---x-" : "x_______x___o___", hand, 0.6f, 0.008);
            bass.Bass(part, Trots ? "1__-5__-1__-5__-" : "1_______5_____a_", 0.82f);
            kit.Play(part, Trots ? "b:X-x-X-x-X-x-X-x- v:x-o-x-o-x-o-x-o- k:x-------x-------" : "b:x---o---x---o--- z:----x-------x---");
            return part;
        }

        bells.Tune(Band("bells", Verse.Chords), Verse.Tune, 0.7f);
        var refrain = Band("refrain", Refrain.Chords);
        flute.Tune(refrain, Refrain.Tune, 0.75f);
        strings.Hold(refrain, bow, 0.6f);
        choir.Tune(Band("choir", Verse.Chords), Verse.Tune, 0.75f, octave: -1);
        var all = Band("all", Refrain.Chords);
        choir.Tune(all, Refrain.Tune, 0.85f, octave: -1);
        bells.Tune(all, Refrain.Tune, 0.65f);
        strings.Hold(all, bow, 0.85f);
    }
}
