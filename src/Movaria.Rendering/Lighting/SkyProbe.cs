using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>Renders the sky into small cube maps whenever time or weather change: one without clouds for the background, and its light.</summary>
internal sealed class SkyProbe(GL gl, ShaderLibrary shaders, ShaderProgram filter) : IDisposable
{
    private const int CloudySize = 64;

    private readonly ShaderProgram _program = shaders.Add("fullscreen.vert", "probe_sky.frag").WithSamplers(("uNoise", Units.Noise));
    private readonly LightCube _cloudy = new(gl, CloudySize, levels: 6);
    private (float TimeOfDay, float CloudCover, float Rain)? _shown;

    public LightCube Clear { get; } = new(gl, 96);
    public Surroundings Light { get; } = new(gl, filter, CloudySize);

    /// <summary>Changes with the sky.</summary>
    public int Version { get; private set; }

    /// <summary>Tells whether the sky is a new one. Needs the frame block, the noise and a vertex array.</summary>
    public bool Update(LightingEnvironment environment)
    {
        var wanted = (environment.TimeOfDay, environment.CloudCover, environment.Rain);
        // Indoors there is no sun to draw it with.
        if (environment.Room is not null || _shown == wanted)
            return false;

        _shown = wanted;
        Version++;
        gl.PaintOver();
        Draw(Clear, withClouds: false);
        Draw(_cloudy, withClouds: true);
        _cloudy.Shrink();
        for (var face = 0; face < LightCube.Faces; face++)
            Light.Blur(_cloudy, face);
        return true;
    }

    public void Dispose()
    {
        _cloudy.Dispose();
        Clear.Dispose();
        Light.Dispose();
    }

    private void Draw(LightCube target, bool withClouds)
    {
        _program.Use();
        _program.Set("uWithClouds", withClouds ? 1f : 0);
        for (var face = 0; face < LightCube.Faces; face++)
        {
            _program.Set("uFace", LightCube.TurnOf(face));
            target.Begin(face);
            gl.CoverTarget();
        }
    }
}
