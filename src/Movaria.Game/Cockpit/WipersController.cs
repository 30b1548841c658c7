/*
 * Advances one Wiper by the switch and the frame time, then sets both arms to its angle, so they
 * move in step.
 */
using Movaria.Cars;
using Movaria.Game.Audio;
using Movaria.Game.Driving;

namespace Movaria.Game.Cockpit;

/// <summary>Sweeps the car's wipers as its switch says.</summary>
public sealed class WipersController : Component
{
    private static readonly AudioElement Sweep = new(AudioCategoryID.InteractionSFX, "car/wiper");

    private CarLooks _looks = null!;
    private CarState _carState = null!;

    public Wiper Wiper { get; } = new() { MaxRotationAngle = 84 };

    protected override void OnCreated()
    {
        _looks = Object.GetInParents<CarLooks>()!;
        _carState = _looks.Object.GetRequired<CarContainer>().CarState;
    }

    protected override void OnFrame()
    {
        // Advance must stay first in the condition: it moves the wipers, also when the view is
        // outside and the sound of a new sweep is left out.
        if (Wiper.Advance(_carState.WipersState.Value, Time.Delta) && _carState.IsInterior.Value)
            AudioManager.InstanceOrNull?.Play(Sweep);
        _looks.Shown.Open(Slot.WiperLeft, Wiper.Angle);
        _looks.Shown.Open(Slot.WiperRight, Wiper.Angle);
    }
}
