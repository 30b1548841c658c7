using Movaria.Physics.Bodies;
using Movaria.Physics.Meshes;

namespace Movaria.Physics.Contacts;

public enum CollisionPhase
{
    Enter,
    Stay,
    Exit,
}

/// <summary>What one body felt from another, or from a static mesh, during the latest step.</summary>
/// <param name="Impulse">Summed over the whole step, in N s. Divide by the body's mass for its change of speed.</param>
/// <param name="Point">Where the strongest contact was.</param>
/// <param name="Normal">Points from the other towards the body that gets the report.</param>
/// <param name="RelativeVelocity">With which the two met.</param>
public readonly record struct CollisionReport(
    CollisionPhase Phase,
    PhysicsBody Body,
    PhysicsBody? Other,
    StaticMesh? Mesh,
    float Impulse,
    Vector3 Point,
    Vector3 Normal,
    Vector3 RelativeVelocity
);
