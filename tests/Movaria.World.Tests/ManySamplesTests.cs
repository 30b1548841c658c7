/*
 * Runs the renderer on a fake driver to see how many samples its views get. The driver promises
 * four, and in one case it then reports a framebuffer as unsupported after a multisampled texture
 * was made. View and renderer have to agree on the number from the first view on.
 */
using System.Runtime.InteropServices;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Silk.NET.OpenGL;

namespace Movaria.World.Tests;

public sealed unsafe class ManySamplesTests
{
    /// <summary>
    /// The native callbacks have no object to keep state in, and per thread the flag can't be
    /// disturbed by a test on another one.
    /// </summary>
    [ThreadStatic]
    private static bool _hasManySamples;

    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 1)]
    public void ADriverThatRefusesManySamplesGetsOne(bool refuses, int samples)
    {
        var gl = GL.GetApi(name =>
            name switch
            {
                "glGetIntegerv" => (nint)(delegate* unmanaged<GLEnum, int*, void>)&PromiseFour,
                "glTexImage2DMultisample" => (nint)(delegate* unmanaged<void>)&TakeManySamples,
                "glCheckFramebufferStatus" when refuses => (nint)(delegate* unmanaged<GLEnum>)&RefuseManySamples,
                _ => BlindGl.FindFunction(name),
            }
        );
        using var renderer = new Renderer(gl, (_, _, _) => Stream.Null, hasCard: true);
        for (int i = 0; i < 2; i++)
        {
            using var view = renderer.CreateView(64, 64);
            // The game makes a new view as soon as the two differ.
            Assert.Equal((samples, samples), (view.Samples, renderer.Samples));
        }
    }

    [UnmanagedCallersOnly]
    private static void PromiseFour(GLEnum question, int* answer) => *answer = 4;

    [UnmanagedCallersOnly]
    private static void TakeManySamples() => _hasManySamples = true;

    [UnmanagedCallersOnly]
    private static GLEnum RefuseManySamples()
    {
        // Reading the flag also clears it, so a later framebuffer without a multisampled texture
        // counts as complete.
        bool refused = _hasManySamples;
        _hasManySamples = false;
        return refused ? GLEnum.FramebufferUnsupported : GLEnum.FramebufferComplete;
    }
}
