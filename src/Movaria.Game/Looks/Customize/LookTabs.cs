/*
 * Decides which categories the exterior and the interior tab offer for the current vehicle. Each
 * tab joins fixed anchors with what PartCategories yields for its side of the car, in the order
 * written here.
 */
using Movaria.Game.Cars;
using Movaria.Game.Looks.Customize.States;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Customize;

internal sealed class ExteriorTab : CustomizeTab
{
    public override TabPlace Place => TabPlace.Exterior;

    public override string Name => EXTERIOR_ANCHOR;

    public override string TextKey => "CUSTOMIZE_EXTERIOR";

    /// <summary>
    /// Body kits come first, but only for a car that has some; otherwise an empty array is spread
    /// and leaves no gap.
    /// </summary>
    public override IEnumerable<string> CategoriesOf(TuningStateContext context) =>
        [
            .. CarsManager.Instance.HasBodyKits(context.Vehicle.VehicleId) ? [BODY_KITS_ANCHOR] : (string[])[],
            PAINT_ANCHOR,
            .. PartCategories(context, isInterior: false),
            LICENSE_PLATE_ANCHOR,
        ];
}

internal sealed class InteriorTab : CustomizeTab
{
    public override TabPlace Place => TabPlace.Interior;

    public override string Name => INTERIOR_ANCHOR;

    public override string TextKey => "CUSTOMIZE_INTERIOR";

    public override IEnumerable<string> CategoriesOf(TuningStateContext context) =>
        [LED_STRIP_ANCHOR, DASHBOARD_BUTTONS_ANCHOR, .. PartCategories(context, isInterior: true)];
}
