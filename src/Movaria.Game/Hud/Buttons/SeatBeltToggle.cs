using Movaria.Game.Audio;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>The seat belt. In lessons it pulses while the engine runs without it, and chimes once the car rolls.</summary>
public sealed class SeatBeltToggle() : CarButton(DrivingAction.SeatBelt, Symbol.Seatbelt)
{
    private const float MIN_SPEED_START_SOUND = 0.3f;

    private bool _chimes;

    public bool IsReminding => View.AsksForAttention;

    protected override void OnPressed(VehicleController car)
    {
        bool isOn = UIInGameBase.VehicleManager.SeatbeltOn ^= true;
        AudioManager.InstanceOrNull?.Play(isOn ? AudioElementID.UI_Seatbelts_ON : AudioElementID.UI_Seatbelts_OFF);
    }

    protected override void Follow(VehicleController car)
    {
        bool isOn = UIInGameBase.VehicleManager.SeatbeltOn;
        View.AsksForAttention = !isOn && car.Engine.Ignition && UIInGameBase.Mode.JudgesDriving;
        View.Show(
            isOn ? Palette.Go
            : IsReminding ? Palette.Brake
            : null
        );

        bool chimes = IsReminding && MathF.Abs(car.Speed) > MIN_SPEED_START_SOUND;
        if (chimes != _chimes)
            Publish(chimes ? Topics.Controls.SEATBELT_OFF_ENGINE_ON : Topics.Controls.SEATBELT_ON_ENGINE_OFF);
        _chimes = chimes;
    }
}
