namespace Movaria.Rendering.Meshes;

/// <summary>An uploaded mesh with its levels of detail; made by <see cref="Renderer"/>.</summary>
public sealed class Model
{
    internal GpuMesh[] Levels { get; init; } = [];

    /// <summary>Distance, in object radii, up to which each level is drawn.</summary>
    internal float[] LevelReach { get; init; } = [];
    internal int FirstBatch { get; set; }
    internal int FirstMaterial { get; init; }
    internal long Bytes => Levels.Sum(l => (long)l.Bytes);

    /// <summary>Names of the material slots, in slot order.</summary>
    public IReadOnlyList<string> Slots { get; internal init; } = [];
    public Vector3 Centre { get; internal init; }
    public float Radius { get; internal init; }

    /// <summary>Half the size of the box around it.</summary>
    internal Vector3 Half { get; init; }

    /// <summary>As <see cref="PackedModel.GroundShade"/>.</summary>
    internal GroundShade? GroundShade { get; init; }
}
