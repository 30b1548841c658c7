using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Normal, sport and sport plus. A car with one mode has no such button.</summary>
public sealed class DriveModeButton() : CarButton(DrivingAction.DriveMode, Symbol.FlagCheckered)
{
    public int CurrentDriveModeIndex => Hud.Vehicle?.DriveModes.Index ?? 0;

    /// <summary>The key of the mode's name; normal reads "sport" too, with its lamp off.</summary>
    public string TextKey => CurrentDriveModeIndex >= 2 ? "SPORT_PLUS" : "SPORT";

    public bool IsNormalMode() => CurrentDriveModeIndex == 0;

    protected override void Follow(VehicleController car)
    {
        View.Visible = car.DriveModes.Names.Count > 1;
        View.Show(IsNormalMode() ? null : Palette.Go, CurrentDriveModeIndex >= 2 ? "+" : null);
    }
}
