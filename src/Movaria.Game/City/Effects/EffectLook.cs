using Movaria.Game.Audio;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.City.Effects;

/// <summary>A burst of small pieces, such as drops or leaves, that are thrown and fall.</summary>
public sealed record EffectLook(MeshData Piece)
{
    public required int Pieces { get; init; }

    public float TimeTillReturned { get; init; } = 3;

    /// <summary>Half the size of the box in which the pieces begin.</summary>
    public Vector3 Room { get; init; }

    /// <summary>By how many m/s the pieces' speeds differ.</summary>
    public float Scatter { get; init; }

    /// <summary>The share of its speed that a piece loses to the air in a second; light things sink slowly with more.</summary>
    public float Drag { get; init; } = .6f;

    /// <summary>How many times its size a piece is at the end.</summary>
    public float Growth { get; init; } = 1;

    /// <summary>Radians a second.</summary>
    public float Spin { get; init; }

    public AudioElement? Sound { get; init; }
}
