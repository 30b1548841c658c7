using Movaria.Game.Options;

namespace Movaria.Game.Driving;

/// <summary>On the lowest quality the headlights reach less far, and the other lamps only glow.</summary>
public sealed class CarLightsQualityController : Component
{
    public float LowBeamRange { get; init; } = 18;

    public float HighBeamRange { get; init; } = 25;

    protected override void OnCreated()
    {
        if (LevelDetail.Current.HasAllLamps)
            return;

        var lamps = Object.GetRequired<CarLamps>();
        lamps.LowBeam.Range = LowBeamRange;
        lamps.HighBeam.Range = HighBeamRange;
        lamps.HasDecorativeLights = false;
    }
}
