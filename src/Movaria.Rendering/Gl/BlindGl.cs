using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Gl;

/// <summary>
/// An OpenGL that accepts everything and draws nothing. With it tests run the real renderer, many side by side and
/// without a driver, and game code never has to ask whether there is one.
/// </summary>
public static unsafe class BlindGl
{
    private static ReadOnlySpan<byte> Name => "Software, blind\0"u8;

    public static GL Create() => GL.GetApi(FindFunction);

    internal static nint FindFunction(string name) =>
        name switch
        {
            "glGetShaderiv" or "glGetProgramiv" => (nint)(delegate* unmanaged<uint, GLEnum, int*, void>)&ReportSuccess,
            "glCheckFramebufferStatus" => (nint)(delegate* unmanaged<GLEnum>)&ReportComplete,
            "glGetString" => (nint)(delegate* unmanaged<byte*>)&ReportName,
            // On 64-bit systems the caller clears the arguments away, so one function stands for all.
            _ => (nint)(delegate* unmanaged<nint>)&DoNothing,
        };

    internal static bool Is(GL gl) => gl.GetStringS(StringName.Renderer).EndsWith("blind", StringComparison.Ordinal);

    [UnmanagedCallersOnly]
    private static void ReportSuccess(uint name, GLEnum question, int* answer) => *answer = question == GLEnum.InfoLogLength ? 0 : 1;

    [UnmanagedCallersOnly]
    private static GLEnum ReportComplete() => GLEnum.FramebufferComplete;

    [UnmanagedCallersOnly]
    private static byte* ReportName()
    {
        // Literals lie in the program's image and never move.
        fixed (byte* name = Name)
            return name;
    }

    [UnmanagedCallersOnly]
    private static nint DoNothing() => 0;
}
