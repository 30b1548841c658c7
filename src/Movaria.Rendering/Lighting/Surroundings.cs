using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>Image-based light from the sky or a room: a cube map blurred for each roughness, and once more for diffuse surfaces.</summary>
internal sealed class Surroundings(GL gl, ShaderProgram filter, int size) : IDisposable
{
    private const int Roughnesses = 6;

    private readonly LightCube _specular = new(gl, size, Roughnesses),
        _diffuse = new(gl, 8);

    public void Darken()
    {
        gl.ClearColor(0, 0, 0, 0);
        foreach (var cube in (ReadOnlySpan<LightCube>)[_specular, _diffuse])
        {
            for (var face = 0; face < LightCube.Faces; face++)
            for (var level = 0; level < cube.Levels; level++)
            {
                cube.Begin(face, level);
                gl.Clear(ClearBufferMask.ColorBufferBit);
            }
        }
    }

    /// <summary>Needs a vertex array, and no blending or culling.</summary>
    public void Blur(LightCube source, int face)
    {
        source.Bind(Units.Specular);
        filter.Use();
        filter.Set("uFace", LightCube.TurnOf(face));
        filter.Set("uFiner", MathF.Log2(source.Size / 64f));
        Draw(_diffuse, face, 0, roughness: -1);
        for (var level = 0; level < Roughnesses; level++)
            Draw(_specular, face, level, level / (Roughnesses - 1f));
    }

    public void Bind()
    {
        _specular.Bind(Units.Specular);
        _diffuse.Bind(Units.Diffuse);
    }

    public byte[] Read()
    {
        var pixels = new byte[_specular.ByteCount + _diffuse.ByteCount];
        _specular.Read(pixels);
        _diffuse.Read(pixels.AsSpan(_specular.ByteCount));
        return pixels;
    }

    /// <returns>False if these are no pixels of such a picture.</returns>
    public bool TryWrite(ReadOnlySpan<byte> pixels)
    {
        if (pixels.Length != _specular.ByteCount + _diffuse.ByteCount)
            return false;

        _specular.Write(pixels);
        _diffuse.Write(pixels[_specular.ByteCount..]);
        return true;
    }

    public void Dispose()
    {
        _specular.Dispose();
        _diffuse.Dispose();
    }

    private void Draw(LightCube target, int face, int level, float roughness)
    {
        filter.Set("uRoughness", roughness);
        target.Begin(face, level);
        gl.CoverTarget();
    }
}
