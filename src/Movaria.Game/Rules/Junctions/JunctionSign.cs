using Movaria.Game.Driving;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Junctions;

/// <summary>
/// A sign or light at the end of a road. It is found by being there, and active while the car is close to its line, on
/// which its object stands. The junction behind it asks it when the driver comes in, and once more when he leaves.
/// </summary>
public abstract class JunctionSign : TrafficRule
{
    public Junction Junction { get; internal set; } = null!;

    public Arm Arm { get; internal set; } = null!;

    /// <summary>The mistake of a driver who doesn't heed it.</summary>
    public abstract Verdict Offence { get; }

    /// <summary>Metres before the line from which on it watches the car.</summary>
    public virtual float Approach => 10;

    public abstract bool StandsAt(Arm arm);

    public virtual bool MayEnter() => true;

    /// <param name="road">By which the driver leaves the junction.</param>
    public virtual bool MayTake(Arm road) => true;

    protected override bool Concerns(VehicleController car) => Facing(car) > 0.5f;
}
