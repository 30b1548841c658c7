namespace Movaria.Engine.Host;

/// <summary>
/// Plugs a subsystem (window, physics, camera, renderer, interface, sound) into the frame. The members are listed
/// in the order of the frame; override those you need. Modules are called in the order of their registration.
/// </summary>
public abstract class FrameModule
{
    /// <summary>First of all: window events and input.</summary>
    protected internal virtual void BeginFrame() { }

    /// <summary>Before the first <c>OnFixedStep</c> of a frame: puts moving bodies where the last step left them.</summary>
    protected internal virtual void BeforeFixedSteps() { }

    /// <summary>After each <c>OnFixedStep</c>: moves the bodies and calls back about touches.</summary>
    protected internal virtual void FixedStep(float seconds) { }

    /// <summary>Before <c>OnFrame</c>: shows moving bodies between their last two steps (0 to 1).</summary>
    protected internal virtual void Interpolate(float fraction) { }

    /// <summary>After <c>OnLateFrame</c>: everything stands where it will be drawn.</summary>
    protected internal virtual void PlaceCameras() { }

    protected internal virtual void Render() { }

    /// <summary>Last of all, when destroyed objects are gone: show the picture, free what is no longer used.</summary>
    protected internal virtual void EndFrame() { }
}
