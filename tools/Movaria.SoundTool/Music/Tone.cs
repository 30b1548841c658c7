namespace Movaria.SoundTool.Music;

/// <summary>One note as an instrument gets it.</summary>
/// <param name="Seconds">How long the key is held; the sound may ring on.</param>
/// <param name="Velocity">0 to 1; should change the colour, not only the level.</param>
/// <param name="Seed">Different for every note, so that no two are quite the same.</param>
public readonly record struct Tone(float Hertz, float Seconds, float Velocity, uint Seed);

/// <summary>Renders one note as a mono layer.</summary>
public delegate float[] Instrument(in Tone tone);
