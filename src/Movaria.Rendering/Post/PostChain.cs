using Movaria.Rendering.Gl;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Post;

/// <summary>From linear light to the finished picture: occlusion, bloom, exposure, film curve, grading, edge smoothing.</summary>
internal sealed class PostChain
{
    private readonly GL _gl;
    private readonly ShaderProgram _occlusion,
        _down,
        _up,
        _grade,
        _smooth;
    private readonly uint _white;

    public PostChain(GL gl, ShaderLibrary shaders, uint white)
    {
        _gl = gl;
        _white = white;
        _occlusion = shaders.Add("fullscreen.vert", "ao.frag").WithSamplers(("uDepth", 0));
        _down = shaders.Add("fullscreen.vert", "bloom_down.frag").WithSamplers(("uSource", 0));
        _up = shaders.Add("fullscreen.vert", "bloom_up.frag").WithSamplers(("uSource", 0));
        _grade = shaders.Add("fullscreen.vert", "grade.frag").WithSamplers(("uScene", 0), ("uBloom", 1), ("uOcclusion", 2), ("uSmallest", 3));
        _smooth = shaders.Add("fullscreen.vert", "fxaa.frag").WithSamplers(("uSource", 0));
    }

    public void Run(CameraView view, in Camera camera, LightingEnvironment sky, PictureOptions options)
    {
        _gl.Disable(EnableCap.DepthTest);
        _gl.Disable(EnableCap.Blend);
        _gl.Disable(EnableCap.CullFace);
        bool occludes = !view.Plain && options.Occlusion,
            blooms = !view.Plain && options.Bloom;
        if (occludes)
            Occlude(view, camera);
        // The eye adapts to the smallest of these pictures, with or without bloom.
        if (!view.Plain)
            Shrink(view);
        if (blooms)
            Bloom(view);

        view.Graded.Begin();
        _grade.Use();
        var (contrast, saturation, tint) = options.Grading
            ? (.22f, sky.Saturation, Vector3.Lerp(new Vector3(1.015f, 1, .985f), new Vector3(.97f, 1, 1.05f), sky.Night))
            : (0, 1, Vector3.One);
        // A mirror's picture gets the player's look once, as a part of the main view.
        if (!view.Plain)
            (contrast, saturation) = (contrast + options.Contrast, saturation * options.Saturation);
        _grade.Set("uGrade", new Vector4(sky.SceneExposure, blooms ? .035f + .05f * sky.Night : 0, contrast, saturation));
        _grade.Set("uTint", tint);
        _grade.Set("uTexels", new Vector4(2f / view.Width, 2f / view.Height, view.Plain || sky.Room != null ? 0 : 2.4f - 1.1f * sky.Night, 0));
        Texture(0, view.Resolved.Colour);
        Texture(1, view.Plain ? view.Resolved.Colour : view.Bloom[0].Colour);
        Texture(2, occludes ? view.Occlusion!.Colour : _white);
        Texture(3, view.Plain ? _white : view.Bloom[^1].Colour);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);

        view.Output.Begin();
        _smooth.Use();
        _smooth.Set("uTexel", new Vector2(1f / view.Width, 1f / view.Height));
        Texture(0, view.Graded.Colour);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        if (!view.Plain)
            return;
        Texture(0, view.Output.Colour);
        _gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    private void Occlude(CameraView view, in Camera camera)
    {
        view.Occlusion!.Begin();
        _occlusion.Use();
        _occlusion.Set("uLens", new Vector4(camera.TanHalf * view.Width / view.Height, camera.TanHalf, camera.Near, camera.Far));
        Texture(0, view.Resolved.Depth);
        _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    private void Shrink(CameraView view)
    {
        _down.Use();
        var source = view.Resolved;
        foreach (var level in view.Bloom)
        {
            level.Begin();
            _down.Set("uTexel", new Vector2(1f / source.Width, 1f / source.Height));
            _down.Set("uFirstPass", source == view.Resolved ? .08f : 0);
            Texture(0, source.Colour);
            _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
            source = level;
        }
    }

    private void Bloom(CameraView view)
    {
        _up.Use();
        _gl.Enable(EnableCap.Blend);
        _gl.BlendColor(.55f, .55f, .55f, 1);
        _gl.BlendFunc(BlendingFactor.ConstantColor, BlendingFactor.OneMinusConstantColor);
        for (var i = view.Bloom.Length - 1; i > 0; i--)
        {
            view.Bloom[i - 1].Begin();
            _up.Set("uTexel", new Vector2(1f / view.Bloom[i].Width, 1f / view.Bloom[i].Height));
            Texture(0, view.Bloom[i].Colour);
            _gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        }
        _gl.Disable(EnableCap.Blend);
    }

    private void Texture(int unit, uint texture)
    {
        _gl.ActiveTexture(TextureUnit.Texture0 + unit);
        _gl.BindTexture(TextureTarget.Texture2D, texture);
    }
}
