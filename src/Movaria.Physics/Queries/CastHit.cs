using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Meshes;

namespace Movaria.Physics.Queries;

/// <summary>What a ray or sphere met first: a body or a static mesh.</summary>
/// <param name="Surface">The surface number of the mesh triangle; 0 for anything else.</param>
/// <param name="Part">The same for its number in <see cref="StaticMeshDefinition.Parts"/>.</param>
public readonly record struct CastHit(Vector3 Point, Vector3 Normal, float Distance, byte Surface, ushort Part, PhysicsBody? Body, StaticMesh? Mesh)
{
    public object? Owner => Body?.Owner ?? Mesh?.Owner;
}

/// <param name="MeshesOnly">Leaves out all bodies: for callers that know from <see cref="PhysicsQueries.HasBodiesIn"/> that there are none.</param>
/// <param name="Unless">Leaves out each body for which it is true. Keep the delegate, so that casts allocate nothing.</param>
public readonly record struct CastFilter(
    LayerMask Layers,
    PhysicsBody? Ignore = null,
    bool MeshesOnly = false,
    Predicate<PhysicsBody>? Unless = null
);
