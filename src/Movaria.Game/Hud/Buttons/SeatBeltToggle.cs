using Movaria.Game.Audio;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>The seat belt. In lessons it pulses while the engine runs without it.</summary>
public sealed class SeatBeltToggle() : CarButton(DrivingAction.SeatBelt, Symbol.Seatbelt)
{
    public bool IsReminding => View.AsksForAttention;

    protected override void OnCreated() => Hud.Driver.BeltMoved += PlaySound;

    protected override void Follow(VehicleController car)
    {
        View.AsksForAttention = Hud.Driver.MissesBelt;
        View.Show(
            UIInGameBase.VehicleManager.SeatbeltOn ? Palette.Go
            : IsReminding ? Palette.Brake
            : null
        );
    }

    private static void PlaySound(bool isOn) =>
        AudioManager.InstanceOrNull?.Play(isOn ? AudioElementID.UI_Seatbelts_ON : AudioElementID.UI_Seatbelts_OFF);
}
