using Movaria.Rendering.Gl;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Post;

/// <summary>From linear light to the finished picture: occlusion, focus, bloom, exposure, film curve, grading, edge smoothing.</summary>
internal sealed class PostChain(GL gl, ShaderLibrary shaders, uint white)
{
    private const float SecondsToAdapt = .7f;

    private readonly ShaderProgram _occlusion = shaders.Add("fullscreen.vert", "occlusion.frag"),
        _down = shaders.Add("fullscreen.vert", "bloom_down.frag"),
        _focus = shaders.Add("fullscreen.vert", "focus.frag").WithSamplers(("uScene", 0), ("uDepth", 1), ("uOcclusion", 2)),
        _up = shaders.Add("fullscreen.vert", "bloom_up.frag"),
        _adaptation = shaders.Add("fullscreen.vert", "adaptation.frag"),
        _grade = shaders
            .Add("fullscreen.vert", "grade.frag")
            .WithSamplers(("uScene", 0), ("uBloom", 1), ("uOcclusion", 2), ("uAdaptation", 3), ("uDepth", 4)),
        _smooth = shaders.Add("fullscreen.vert", "fxaa.frag").WithSamplers(("uSource", 0), ("uDepth", 4));

    public void Run(RenderTarget scene, PostTargets targets, in Camera camera, LightingEnvironment sky, PictureOptions options, PictureSteps steps)
    {
        gl.PaintOver();
        if (options.Occlusion && (steps & PictureSteps.Occlusion) != 0)
            Occlude(scene, targets.Occlusion, camera);
        if (options.DepthOfField is { } lens && (steps & PictureSteps.Focus) != 0)
            Focus(scene, targets, camera, lens, options);
        var light = options.DepthOfField is null ? scene : targets.Focused;
        if ((steps & PictureSteps.Bloom) != 0)
        {
            // The eye adapts to the smallest of these pictures, with or without bloom.
            Shrink(light, targets.Bloom);
            Adapt(targets, sky);
            if (options.Bloom)
                Spread(targets.Bloom);
            gl.Disable(EnableCap.Blend);
        }
        gl.Bind(TextureTarget.Texture2D, 4, scene.Depth);
        if ((steps & PictureSteps.Grade) != 0)
            Grade(light, targets, camera, sky, options);
        if ((steps & PictureSteps.Smooth) == 0)
            return;
        _smooth.Use();
        Filter(_smooth, targets.Graded, targets.Output);
    }

    private void Occlude(RenderTarget scene, RenderTarget target, in Camera camera)
    {
        _occlusion.Use();
        _occlusion.Set("uLens", new Vector4(camera.TanHalf * scene.Width / scene.Height, camera.TanHalf, camera.Near, camera.Far));
        Draw(scene.Depth, target);
    }

    private void Focus(RenderTarget scene, PostTargets targets, in Camera camera, DepthOfField lens, PictureOptions options)
    {
        // Made before the pictures are bound: making it would take a unit from them.
        var focused = targets.Focused;
        _focus.Use();
        _focus.Set("uLens", new Vector4(lens.FocusDistance, lens.FarBlur, camera.Near, camera.Far));
        gl.Bind(TextureTarget.Texture2D, 1, scene.Depth);
        gl.Bind(TextureTarget.Texture2D, 2, options.Occlusion ? targets.Occlusion.Colour : white);
        Draw(scene.Colour, focused);
    }

    private void Shrink(RenderTarget scene, RenderTarget[] levels)
    {
        _down.Use();
        for (var i = 0; i < levels.Length; i++)
        {
            _down.Set("uTaming", i == 0 ? .08f : 0);
            Filter(_down, i == 0 ? scene : levels[i - 1], levels[i]);
        }
    }

    private void Adapt(PostTargets targets, LightingEnvironment sky)
    {
        if (sky.Room is not null)
        {
            targets.AdaptedAt = null;
            return;
        }

        if (sky.Seconds - targets.AdaptedAt is >= 0 and var passed)
            gl.BlendIn(1 - MathF.Exp(-passed / SecondsToAdapt));
        targets.AdaptedAt = sky.Seconds;
        _adaptation.Use();
        _adaptation.Set("uWidest", float.Lerp(2.4f, 1.2f, sky.LampsLit));
        Draw(targets.Bloom[^1].Colour, targets.Adaptation);
    }

    private void Spread(RenderTarget[] levels)
    {
        _up.Use();
        gl.BlendIn(.55f);
        for (var i = levels.Length - 1; i > 0; i--)
            Filter(_up, levels[i], levels[i - 1]);
    }

    private void Grade(RenderTarget scene, PostTargets targets, in Camera camera, LightingEnvironment sky, PictureOptions options)
    {
        var (contrast, saturation, tint) = options.Grading
            ? (.22f, sky.Saturation, Vector3.Lerp(new Vector3(1.015f, 1, .985f), new Vector3(.97f, 1, 1.05f), sky.Night))
            : (0, 1, Vector3.One);
        _grade.Use();
        _grade.Set("uBloomShare", options.Bloom ? MathF.Min((.035f + .05f * sky.Night) * options.BloomStrength, .6f) : 0);
        _grade.Set("uContrast", contrast + options.Contrast);
        _grade.Set("uSaturation", saturation * options.Saturation);
        _grade.Set("uTint", tint);
        _grade.Set("uSoftens", options.DepthOfField is null ? 0f : 1);
        _grade.Set("uGrain", options.Grain);
        _grade.Set("uEdge", new Vector4(options.Vignette?.Colour ?? default, options.Vignette?.Intensity ?? 0));
        _grade.Set("uEdgeSoftness", options.Vignette?.Smoothness ?? 1);
        _grade.Set("uHeat", new Vector3(sky.Room is null ? sky.Heat : 0, camera.Near, camera.Far));
        gl.Bind(TextureTarget.Texture2D, 1, targets.Bloom[0].Colour);
        gl.Bind(TextureTarget.Texture2D, 2, options.Occlusion && options.DepthOfField is null ? targets.Occlusion.Colour : white);
        gl.Bind(TextureTarget.Texture2D, 3, sky.Room is null ? targets.Adaptation.Colour : white);
        Draw(scene.Colour, targets.Graded);
    }

    private void Filter(ShaderProgram program, RenderTarget source, RenderTarget target)
    {
        program.Set("uTexel", new Vector2(1f / source.Width, 1f / source.Height));
        Draw(source.Colour, target);
    }

    // Unit 0 is what a sampler reads unless it is told otherwise.
    private void Draw(uint source, RenderTarget target)
    {
        gl.Bind(TextureTarget.Texture2D, 0, source);
        target.Begin();
        gl.CoverTarget();
    }
}
