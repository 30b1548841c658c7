using Movaria.Rendering.Gl;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Plain;

/// <summary>
/// The background. A software driver runs the whole of a shader for every pixel, and hills, stars, lightning, rain and fog
/// make up half of this one. So a fair sky by day has its own, from the top of the picture down to the highest hills.
/// </summary>
internal sealed class PlainSky(GL gl, ShaderLibrary shaders)
{
    /// <summary>How steeply one looks up at the highest crest, if ridges have their full height. As in sky.frag.</summary>
    private const float HighestCrest = .1f;

    /// <summary>The line between the two shaders is found to so many rows.</summary>
    private const int Step = 8;

    private readonly ShaderProgram _whole = Add(shaders, "PLAIN"),
        _fair = Add(shaders, "PLAIN", "FAIR");

    /// <summary>Always uses both shaders: a driver compiles one when it first draws with it, which would stall the frame.</summary>
    public void Draw(in Camera camera, int width, int height, LightingEnvironment environment, float exposure)
    {
        var isFair = environment is { Night: 0, Rain: 0, Flash: 0, BoltBearing: null, FogEnd: <= 0 };
        var rows = isFair ? RowsWithHills(camera, width, height, HighestCrest * environment.Ridges.X) : height;
        gl.Disable(EnableCap.CullFace);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(0, 0, (uint)width, (uint)rows);
        Draw(_whole, environment, exposure);
        gl.Scissor(0, rows, (uint)width, (uint)(height - rows));
        Draw(_fair, environment, exposure);
        gl.Disable(EnableCap.ScissorTest);
    }

    /// <summary>Above these rows, counted from below, every ray climbs more steeply.</summary>
    internal static int RowsWithHills(in Camera camera, int width, int height, float climb)
    {
        var right = Vector3.Normalize(Vector3.Cross(camera.Up, camera.Forward));
        var aside = right * camera.TanHalf * width / height;
        var upwards = Vector3.Cross(camera.Forward, right) * camera.TanHalf;
        var rows = height;
        for (; rows > 0; rows -= Step)
        {
            var middle = camera.Forward + upwards * (2f * Math.Max(rows - Step, 0) / height - 1);
            Vector3 left = middle - aside,
                other = middle + aside;
            if (MathF.Min(left.Y, other.Y) < climb * MathF.Max(left.Length(), other.Length()))
                return rows;
        }
        return 0;
    }

    private static ShaderProgram Add(ShaderLibrary shaders, params string[] defines) =>
        shaders.Add("fullscreen.vert", "sky.frag", defines).WithSamplers(("uNoise", Units.Noise), ("uClearSky", Units.Custom));

    private void Draw(ShaderProgram program, LightingEnvironment environment, float exposure)
    {
        program.Use();
        program.Set("uExposure", exposure);
        program.Set("uRidges", environment.Ridges);
        gl.CoverTarget();
    }
}
