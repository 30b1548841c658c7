namespace Movaria.Physics.Vehicles;

/// <summary>How the car answers its driver.</summary>
/// <param name="PedalCurve">Above 1 the throttle starts gently.</param>
/// <param name="ReversePedalCurve">The same in reverse, where nobody wants a sporty start.</param>
/// <param name="Sportiness">0 shifts early, 1 keeps the revs up.</param>
/// <param name="TractionSlip">Use of grip the driven wheels may reach; 0 switches traction control off.</param>
/// <param name="Stability">0 off, 1 catches every slide.</param>
/// <param name="Damping">Firmness of the dampers against the car's record.</param>
/// <param name="SteeringSpeed">Speed of the steering against the car's record.</param>
public sealed record DriveMode(
    string Name,
    float PedalCurve,
    float ReversePedalCurve,
    float Sportiness,
    float TractionSlip,
    float Stability,
    bool Abs,
    float Damping,
    float SteeringSpeed
)
{
    public static readonly DriveMode Normal = new("Normal", 1.15f, 1.15f, 0.1f, 0.97f, 1, true, 1, 1);
    public static readonly DriveMode Sport = new("Sport", 1, 1.15f, 0.5f, 1, 0.9f, true, 1.2f, 1.1f);
    public static readonly DriveMode SportPlus = new("SportPlus", 0.9f, 1.1f, 1, 1.25f, 0.35f, true, 1.4f, 1.2f);
}
