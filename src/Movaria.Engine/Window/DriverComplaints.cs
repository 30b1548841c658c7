using System.Diagnostics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Movaria.Engine.Window;

/// <summary>
/// Logs OpenGL errors: OpenGL itself doesn't report them, and the player would see a black window. In plays the
/// driver's debug output names each failed call; otherwise errors are polled now and then.
/// </summary>
internal sealed unsafe class DriverComplaints
{
    /// <summary>Errors wait until they are asked for, and asking stops some drivers for a moment.</summary>
    private const int FramesBetweenQuestions = 60;

    private readonly GL _gl;
    private readonly Log _log;
    private readonly bool _isWatched;
    private readonly HashSet<string> _told = [];

    // The driver keeps only its address, so it must be kept here.
    private readonly DebugProc _hear;
    private int _frame;

    public DriverComplaints(GL gl, Log log, bool isWatched)
    {
        (_gl, _log, _isWatched, _hear) = (gl, log, isWatched, Hear);
        if (!isWatched || !gl.IsExtensionPresent("GL_KHR_debug"))
            return;

        gl.Enable(EnableCap.DebugOutput);
        gl.Enable(EnableCap.DebugOutputSynchronous);
        gl.DebugMessageCallback(_hear, null);
    }

    public void EndFrame()
    {
        if (_isWatched || _frame++ % FramesBetweenQuestions == 0)
            Ask("a picture");
    }

    /// <summary>Asks for errors since the last question. Works on every thread that has a context.</summary>
    public void Ask(string since)
    {
        // Without a context it may answer with errors for ever.
        for (int i = 0; i < 10 && _gl.GetError() is var error && error != GLEnum.NoError; i++)
            Tell($"The graphics driver has refused a call during {since}: {error}");
    }

    private void Hear(GLEnum source, GLEnum type, int id, GLEnum severity, int length, nint message, nint user)
    {
        if (type is not (GLEnum.DebugTypeError or GLEnum.DebugTypeUndefinedBehavior))
            return;

        // It calls back from within the call that has failed.
        var ours = new StackTrace(1)
            .GetFrames()
            .Select(frame => frame.GetMethod())
            .FirstOrDefault(method => method?.DeclaringType?.Namespace?.StartsWith("Movaria") == true);
        Tell($"The graphics driver refuses a call in {ours?.DeclaringType?.Name}.{ours?.Name}: {Marshal.PtrToStringUTF8(message, length)}");
    }

    private void Tell(string complaint)
    {
        lock (_told)
        {
            if (!_told.Add(complaint))
                return;
        }

        _log.Warning(complaint);
    }
}
