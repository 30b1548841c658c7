using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Buttons;

namespace Movaria.Game.Parking;

/// <summary>Switches the parking sensors off and on.</summary>
public sealed class ParkingButton() : CarButton(DrivingAction.ParkingSensors, Symbol.SignalDistanceVariant)
{
    protected override void OnPressed(VehicleController car)
    {
        PlayClick();
        Object.GetRequired<ParkingSensorUI>().ToggleUseParkingSensor();
    }

    protected override void Follow(VehicleController car) => View.Show(Object.GetRequired<ParkingSensorUI>().IsWanted ? Palette.Go : null);
}

internal sealed class ParkingAnswer() : KeyAnswer(game => game.World.Find<ParkingSensorsSystem>() is not null, DrivingAction.ParkingSensors);
