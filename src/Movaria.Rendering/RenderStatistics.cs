namespace Movaria.Rendering;

/// <summary>What the last frame cost. Milliseconds are CPU time of the calling thread.</summary>
public struct RenderStatistics
{
    public int DrawCalls,
        Triangles,
        VisibleObjects,
        Lights;
    public double CullMilliseconds;

    /// <summary>Issuing the draw calls of all passes, without clears and full-screen passes.</summary>
    public double SubmitMilliseconds;
}
