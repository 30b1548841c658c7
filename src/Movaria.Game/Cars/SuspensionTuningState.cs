/*
 * Holds one car's suspension changes as plain numbers: lengths, offsets, camber and centre of mass
 * start at 0 and scales at 1, so a new instance stands for the factory setup. The Range attributes
 * only declare limits; setting a field doesn't check them.
 */
using System.ComponentModel.DataAnnotations;

namespace Movaria.Game.Cars;

/// <summary>How a car's suspension differs from the factory's.</summary>
public sealed class SuspensionTuningState
{
    [Range(-1d, 1)]
    public float FrontSpringLength;

    [Range(-1d, 1)]
    public float RearSpringLength;

    [Range(0.1, 10)]
    public float FrontForceScale = 1;

    [Range(0.1, 10)]
    public float RearForceScale = 1;

    [Range(-45d, 45)]
    public float FrontCamber;

    [Range(-45d, 45)]
    public float RearCamber;

    [Range(-1d, 1)]
    public float FrontOffset;

    [Range(-1d, 1)]
    public float RearOffset;

    [Range(0.1, 10)]
    public float ForwardGripScale = 1;

    [Range(0.1, 10)]
    public float SideGripScale = 1;

    [Range(-2d, 2)]
    public float CenterOfMassY;

    [Range(-2d, 2)]
    public float CenterOfMassZ;

    /// <summary>
    /// A shallow copy is independent because all the fields are floats; a reference field added
    /// later would be shared.
    /// </summary>
    public SuspensionTuningState Clone() => (SuspensionTuningState)MemberwiseClone();
}
