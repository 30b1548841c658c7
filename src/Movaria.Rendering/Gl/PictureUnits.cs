using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>Binds the pictures that objects bring along, each only when it changes.</summary>
/// <param name="black">Stands in for the picture that is being drawn: a mirror may have itself in view.</param>
internal sealed class PictureUnits(GL gl, GpuTexture black)
{
    private readonly uint[] _bound = new uint[DrawnObject.MostPictures];

    /// <summary>The texture that is drawn into. What a shader reads from it meanwhile is left to chance.</summary>
    public uint Target { get; set; }

    /// <summary>Others may have bound theirs since.</summary>
    public void Forget() => Array.Clear(_bound);

    public void Bind(GpuTexture[]? pictures)
    {
        // The others get one, too: a software driver compiles a shader anew for each kind of texture that it finds bound.
        for (var i = 0; i < _bound.Length; i++)
        {
            var id = i < pictures?.Length && pictures[i].Id != Target ? pictures[i].Id : black.Id;
            if (_bound[i] != id)
                gl.Bind(TextureTarget.Texture2D, Units.Custom + i, _bound[i] = id);
        }
    }
}
