using Movaria.Physics.Meshes;

namespace Movaria.Engine.Bodies;

/// <summary>Ground or walls that never move, in world space, solid while the object is active.</summary>
public sealed class SolidMesh : Component
{
    [Inject]
    private PhysicsModule _physics;
    private StaticMesh _mesh = null!;

    /// <summary>Layer and owner come from the object.</summary>
    public required StaticMeshDefinition Definition { get; init; }

    protected override void OnEnabled() => _mesh = _physics.World.AddStaticMesh(Definition with { Layer = Object.Layer.Number, Owner = Object });

    protected override void OnDisabled() => _physics.World.Remove(_mesh);
}
