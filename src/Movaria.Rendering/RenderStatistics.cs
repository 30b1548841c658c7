namespace Movaria.Rendering;

/// <summary>What the last frame cost. Milliseconds are those of the calling thread, by the clock.</summary>
public struct RenderStatistics
{
    public int DrawCalls,
        Triangles,
        VisibleObjects;

    /// <summary>Whether the light of the sky was worked out anew.</summary>
    public bool HasNewSky;
    public double CullMilliseconds;

    /// <summary>All that follows the culling: calls into the driver, and hardly anything else.</summary>
    public double SubmitMilliseconds;
}
