/*
 * Adds a gate built around the given lever to the layout's gear area once, then hands it the car's
 * forward gear count each frame the player is driving.
 */
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;

namespace Movaria.Game.Hud.Gears;

/// <summary>Shows the lever of a gearbox with a clutch pedal.</summary>
public sealed class UIManualGearbox(GearLever lever) : HudPart
{
    public GearGate Gate { get; } = new(lever);

    public static string GetGearText(int gear, bool isElectric = false) => Figures.OfGear(gear, isElectric);

    protected override void OnCreated() => Hud.Layout.Gears.Add(Gate);

    protected override void OnFrame(VehicleController car) => Gate.Show(car.Transmission.ForwardGearCount);
}
