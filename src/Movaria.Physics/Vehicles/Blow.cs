using Movaria.Physics.Contacts;

namespace Movaria.Physics.Vehicles;

/// <summary>A knock that a vehicle took.</summary>
/// <param name="SpeedChange">In m/s: 0.3 scratches, 3 dents, 10 wrecks.</param>
/// <param name="Normal">Points from the other thing towards the vehicle.</param>
/// <param name="Other">The owner of what was hit, if it has one.</param>
public readonly record struct Blow(float SpeedChange, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity, object? Other)
{
    /// <summary>Null for a touch that nobody would notice.</summary>
    public static Blow? From(in CollisionReport report)
    {
        float change = report.Impulse / report.Body.Mass;
        return change < (report.Phase == CollisionPhase.Enter ? 0.15f : 1)
            ? null
            : new Blow(change, report.Point, report.Normal, report.RelativeVelocity, report.Other?.Owner ?? report.Mesh?.Owner);
    }
}
