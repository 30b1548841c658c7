namespace Movaria.SoundTool;

/// <summary>A named sound that code can render at any time, always with the same result.</summary>
/// <param name="Loops">The sound repeats without a seam.</param>
/// <param name="Quality">Of the Ogg file, 0 to 1.</param>
public sealed record SoundRecipe(string Name, Func<StereoBuffer> Render, bool Loops = false, float Quality = 0.5f);
