/*
 * Builds the group tree and the snapshots once, in the constructor, with the groups first because
 * the snapshots refer to them. The driving snapshots share a base and add their own knobs to it.
 * Own car, traffic and ambience run into the world group, so its settings act on top of theirs: -2
 * dB on the car under -16 dB on the world makes -18 dB.
 */
using Movaria.Sound.Effects;

namespace Movaria.Sound.Mixing;

/// <summary>The mixer of the game: groups for the player's volume sliders, and one snapshot for every situation.</summary>
public sealed class GameMix
{
    public GameMix(AudioEngine audio)
    {
        Music = audio.AddGroup("Music");
        Interface = audio.AddGroup("Interface");
        // The only group here given a room, so the Reverb knob has an effect on it and none on its
        // three children.
        World = audio.AddGroup("World", room: new Reverb(decaySeconds: 1.9f, size: 1.1f));
        OwnCar = audio.AddGroup("Own car", World);
        Traffic = audio.AddGroup("Traffic", World);
        Ambience = audio.AddGroup("Ambience", World);

        // A compressor on the world keeps a crash from drowning the voice of the driving school.
        Menu = new MixSnapshot("menu").Set(World, MixParameter.Volume, -80f);
        Outside = Driving("outside").Set(Ambience, MixParameter.Volume, -6f);
        Cockpit = Driving("cockpit")
            .Set(OwnCar, MixParameter.LowPass, 2600f)
            .Set(OwnCar, MixParameter.Volume, -2f)
            .Set(Traffic, MixParameter.LowPass, 1400f)
            .Set(Traffic, MixParameter.Volume, -9f)
            .Set(Ambience, MixParameter.LowPass, 1100f)
            .Set(Ambience, MixParameter.Volume, -13f);
        // Reverb is now listed twice for the world, -26 from the base and then -7. The blender
        // keeps one blend per knob and the later entry replaces the earlier, so the order of the
        // calls matters.
        Tunnel = Driving("tunnel").Set(World, MixParameter.Reverb, -7f).Set(Ambience, MixParameter.Volume, -20f);
        Paused = new MixSnapshot("paused")
            .Set(World, MixParameter.Volume, -16f)
            .Set(World, MixParameter.LowPass, 450f)
            .Set(Music, MixParameter.Volume, -5f)
            .Set(Music, MixParameter.LowPass, 1800f);
        Results = new MixSnapshot("results")
            .Set(World, MixParameter.Volume, -22f)
            .Set(World, MixParameter.LowPass, 900f)
            .Set(Music, MixParameter.Volume, -3f);
    }

    public MixGroup Music { get; }
    public MixGroup Interface { get; }
    public MixGroup World { get; }
    public MixGroup OwnCar { get; }
    public MixGroup Traffic { get; }
    public MixGroup Ambience { get; }

    public MixSnapshot Menu { get; }
    public MixSnapshot Outside { get; }
    public MixSnapshot Cockpit { get; }
    public MixSnapshot Tunnel { get; }
    public MixSnapshot Paused { get; }
    public MixSnapshot Results { get; }

    /// <summary>
    /// Makes a new snapshot on every call, so what a caller chains on stays out of the others. A
    /// threshold below 0 is also what switches the compressor on.
    /// </summary>
    private MixSnapshot Driving(string name) =>
        new MixSnapshot(name).Set(World, MixParameter.Compressor, -14f).Set(World, MixParameter.Reverb, -26f).Set(Music, MixParameter.Volume, -8f);
}
