namespace Movaria.Game.Cars;

/// <summary>How a car's suspension differs from the factory's.</summary>
public sealed class SuspensionTuningState
{
    public float FrontSpringLength;
    public float RearSpringLength;
    public float FrontForceScale = 1;
    public float RearForceScale = 1;
    public float FrontCamber;
    public float RearCamber;
    public float FrontOffset;
    public float RearOffset;
    public float ForwardGripScale = 1;
    public float SideGripScale = 1;
    public float CenterOfMassY;
    public float CenterOfMassZ;

    public SuspensionTuningState Clone() => (SuspensionTuningState)MemberwiseClone();
}
