using Movaria.Game.Audio;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Steps to the next station and says which it is.</summary>
public sealed class RadioButton() : CarButton(DrivingAction.Radio, Symbol.Radio)
{
    private Element? _announcement;

    protected override void OnPressed(VehicleController car)
    {
        if (RadioManager.InstanceOrNull is not { } radio)
            return;
        radio.NextStation();
        _announcement?.RemoveFromParent();
        _announcement = Get<UINotification>()?.Show(radio.CurrentStationName, isPositive: true);
    }

    protected override void Follow(VehicleController car) => View.Show(null);
}
