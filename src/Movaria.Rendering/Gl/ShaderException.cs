namespace Movaria.Rendering.Gl;

/// <summary>The driver can't compile one of the game's shaders.</summary>
/// <param name="complaints">The driver's own words, which may be many lines.</param>
public sealed class ShaderException(string shader, string complaints)
    : Exception($"The graphics driver can't use the shader \"{shader}\". A newer driver may help.", new InvalidOperationException(complaints));
