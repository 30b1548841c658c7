/*
 * Fills the list of choices when a category opens. The factory picks a strategy by anchor, and its
 * Display reads the car from the context and puts either a row of tiles or a single editor into
 * the view's parts list, replacing what was there. The strategies hold no state, so a new one is
 * made for each request. CustomizeScreen calls Display before it starts the category's tuning
 * state, because that state works on what the list has chosen.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Looks.Customize.Panels;
using Movaria.Game.Looks.Customize.States;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Options;
using Movaria.Game.Texts;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Customize.Lists;

/// <summary>Fills the list for one kind of category.</summary>
public interface IAnchorDisplayStrategy
{
    void Display(string anchorId, TuningStateContext context);
}

public static class AnchorDisplayStrategyFactory
{
    public static IAnchorDisplayStrategy GetStrategy(string anchorId) =>
        anchorId switch
        {
            PAINT_ANCHOR => new DisplayPaintStrategy(),
            LICENSE_PLATE_ANCHOR => new DisplayLicensePlateStrategy(),
            LED_STRIP_ANCHOR or DASHBOARD_BUTTONS_ANCHOR => new DisplayHDRColorSelectorStrategy(),
            BODY_KITS_ANCHOR => new DisplayBodyKitsStrategy(),
            _ => new DisplayPartsStrategy(),
        };
}

/// <summary>
/// GroupsOn drops parts whose tile id is not their own, then puts parts that share a tile id once
/// painted into one group. A group is priced by its first part, and groups of equal currency and
/// price keep the repository's order. CustomizeTab.PartCategories also counts these groups and
/// offers a category only if there is more than one.
/// </summary>
public sealed class DisplayPartsStrategy : IAnchorDisplayStrategy
{
    /// <summary>Money before coins, the cheapest first. What the car has anyway is there once, as its stock part.</summary>
    public static List<CarPartGroup> GroupsOn(string anchorId, TuningStateContext context) =>
        [
            .. context
                .TuningController.Repository.GetFilteredPartsByAnchorId(anchorId, context.Vehicle.CompatiblePartsIds)
                .Where(part => context.TileIdOf(part) == part.Id)
                .GroupBy(part => context.TileIdOf(part.Painted()), (_, parts) => new CarPartGroup([.. parts]))
                .OrderBy(group => PriceOf(group).CurrencyType)
                .ThenBy(group => PriceOf(group).Price),
        ];

    public void Display(string anchorId, TuningStateContext context)
    {
        var groups = GroupsOn(anchorId, context);
        // Asked for before the tiles are spawned, since spawning refreshes them and Refresh looks
        // up their pictures. Every part of a group is included because the tile may show any of
        // them.
        context.Icons.AskForParts(context.Vehicle.Variation, [.. groups.SelectMany(group => group.CarParts)]);
        context.View.Parts.SpawnMultipleParts(groups.Select(group => new UIMiniVisualTuning(new CarPartDataUI(group), context)));
    }

    private static ItemPriceData PriceOf(CarPartGroup group) => GameEconomyManager.Instance.GetPriceData(group.CarParts[0].Id);
}

internal sealed class DisplayPaintStrategy : IAnchorDisplayStrategy
{
    public void Display(string anchorId, TuningStateContext context)
    {
        var list = context.View.Parts;
        var surfaces = context.Vehicle.VehiclePaintController.ColoredBodyParts.Where(surface => !IsInteriorAnchor(surface.Anchor));
        // The buttons are made lazily, inside SpawnMultipleParts and after it has ended the old
        // subscriptions on Bus. Made beforehand, they would lose any subscription from their
        // constructors.
        list.SpawnMultipleParts(surfaces.Select(surface => new BodyPaintButton(surface, list.Bus)));
        // The body starts as the chosen surface. Its button must already be in the list, so this
        // follows the spawning, and the car must have that surface.
        list.Find<BodyPaintButton>(PAINT_BODY_ANCHOR)!.OnSelect();
    }
}

internal sealed class DisplayBodyKitsStrategy : IAnchorDisplayStrategy
{
    public void Display(string anchorId, TuningStateContext context)
    {
        var variations = CarsManager.Instance.GetCarVariations(context.Vehicle.VehicleId)!;
        var selected = OwnedCarInstanceResolver.Instance.ResolveSelectedCar();
        var ids = LockedBodykitRules.ResolveVisibleBodyKitIds(selected, variations.Stock.CarName, variations.BodyKits.Select(kit => kit.CarName));
        CarVariation[] all = [.. ids.Select(id => CarsManager.Instance.GetVariation(id)!)];
        context.Icons.AskForKits(context.Vehicle.Variation, all);
        // Read-only kits are still listed, but all their buttons are disabled.
        bool isReadOnly = LockedBodykitRules.IsLockedBodyKitReadOnly(selected);
        context.View.Parts.SpawnMultipleParts(all.Select(variation => new BodyKitButton(variation, context).Disabled(isReadOnly)));
    }
}

internal sealed class DisplayLicensePlateStrategy : IAnchorDisplayStrategy
{
    public void Display(string anchorId, TuningStateContext context)
    {
        var field = new LicensePlateText(
            context.Vehicle.VehiclePlateController.GetCarPlateData().PlateString,
            SpeedConverter.IsMetric() ? LicensePlateText.KilometreLimit : LicensePlateText.MileLimit
        );
        field.Edited += text => context.Messenger.Publish(Topics.Customization.LICENSE_PLATE_TEXT_EDITED, text);
        context.View.Parts.SpawnSinglePart(
            new Column(12) { field, Localized.Label("PLATE_HINT", TypeScale.Small, Palette.Mist) }.Packs(Align.Center)
        );
        // An editor leaves the list without tiles, so the focus goes to the first control in it;
        // the editor must therefore be added first.
        context.View.Parts.FocusChosen();
    }
}

internal sealed class DisplayHDRColorSelectorStrategy : IAnchorDisplayStrategy
{
    public void Display(string anchorId, TuningStateContext context) =>
        context.View.Parts.SpawnSinglePart(
            new HDRColorSelector(context.Vehicle.VehiclePaintController.GetBodyPart(anchorId)!, context.View.Parts.Bus)
        );
}
