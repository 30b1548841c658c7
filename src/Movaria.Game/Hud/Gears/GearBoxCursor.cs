using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;

namespace Movaria.Game.Hud.Gears;

/// <summary>Shows the automatic's selector.</summary>
public sealed class GearBoxCursor(GearSelector selector) : HudPart
{
    public GearBox GearBox { get; } = new(selector);

    public GearBoxElement CurrentGearBoxElement => GearBox[selector.Slot];

    protected override void OnCreated() => Hud.Layout.Gears.Add(GearBox);

    protected override void OnFrame(VehicleController car) => GearBox.ShowReach(selector.IsCarMoving);
}
