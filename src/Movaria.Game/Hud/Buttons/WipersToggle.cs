using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Stopped, normal, fast. The wipers stop with the engine.</summary>
public sealed class WipersToggle() : CarButton(DrivingAction.Wipers, Symbol.Wiper)
{
    protected override bool IsForRoads => true;

    private static readonly string?[] Marks = [null, "1", "2"];

    protected override bool NeedsEngine => true;

    protected override void OnPressed(VehicleController car)
    {
        PlayClick();
        var wipers = StateOf(car).WipersState;
        wipers.Set((wipers.Value + 1) % Marks.Length);
    }

    protected override void Follow(VehicleController car)
    {
        var wipers = StateOf(car).WipersState;
        if (!car.Engine.Ignition && wipers.Value != 0)
            wipers.Set(0);
        View.Show(wipers.Value > 0 ? Palette.Go : null, Marks[wipers.Value]);
    }
}
