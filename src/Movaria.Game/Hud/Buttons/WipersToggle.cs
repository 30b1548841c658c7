using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Stopped, normal, fast.</summary>
public sealed class WipersToggle() : CarButton(DrivingAction.Wipers, Symbol.Wiper)
{
    private static readonly string?[] Marks = [null, "1", "2"];

    protected override bool IsForRoads => true;

    protected override void Follow(VehicleController car)
    {
        int speed = StateOf(car).WipersState.Value;
        View.Show(speed > 0 ? Palette.Go : null, Marks[speed]);
    }
}
