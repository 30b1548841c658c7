/*
 * Imports a copy of the player's car, then paints, tunes and drives the copy and returns to the
 * first car to see that it is unchanged. Looks are compared as the strings that Customize makes,
 * and engines by power and turbo level. The helpers ask for the current vehicle, so what they
 * return depends on which car is on the stand or the road at that moment. Tuning goes by focus
 * alone: each control is reached step by step and then pressed.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Saving;
using Movaria.Game.Tuning.Performance;
using Movaria.Plays.Driving;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.Looks;

/// <summary>
/// A copy of the player's car is found in the garage, painted, tuned by keys and gamepad alone, and driven; the car that
/// it was copied from stays as it was.
/// </summary>
internal sealed class ImportedCar : Play
{
    public override float TimeLimit => 300;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<CustomizeOpening>();
        GameEconomyManager.Instance.AddMoney(500_000);
        // Used twice: the painted copy must differ from it, and the first car must still equal it
        // at the end.
        string original = Customize.LookOf(player.Game);
        Import(Car(player));

        await player.Click("Back");
        await player.Click("Garage");
        await player.Click("FilterCustom");
        // The first car's key is "veyle", so any other key with the spawner idle means that the
        // stand has changed cars.
        await player.Until("the copy stands there", () => GarageCarSpawner.Instance is { IsBusy: false, CurrentSelectionKey: not "veyle" });
        await player.Wait(1.2f);
        await player.Picture("garage");
        await player.Click("GarageMain");
        await player.Click("Garage");

        await player.Click(nameof(CustomizeScreen.Action.Customize));
        await player.Click(PAINT_ANCHOR);
        await player.Click("Swatch5");
        await Customize.Buy(player, PAINT_BODY_ANCHOR, () => player.Click("TuningButton"));
        await player.Wait(1.2f);
        await player.Picture("paint");
        string painted = Customize.LookOf(player.Game);
        player.Check("the copy has a colour of its own", painted != original);

        await player.Click("Back");
        await TuneWithoutMouse(player);
        // Read after tuning, so it includes the turbo, the pipes and the engine. Along with the
        // look it identifies the copy on the proving ground.
        float power = Manager(player).Rig.ShownHorsePower;
        await player.Open<ProvingGround>();
        player.Check("it is the copy that is driven", (Customize.LookOf(player.Game), Manager(player).Rig.ShownHorsePower) == (painted, power));
        await player.GetReadyToDrive();
        player.Work(steering: 0, throttle: 1, brake: 0);
        await player.Wait(2);
        await player.Picture("driving");

        // This opening selects "veyle" again, which brings the first car back to the stand for the
        // last two checks.
        await player.Open<CustomizeOpening>();
        player.Check("the first car has kept its looks", Customize.LookOf(player.Game) == original);
        // The copy got turbo level 1, so a level of 0 here shows that the two cars don't share
        // their upgrades.
        player.Check("and its engine", Manager(player).GetTurboChargerLevel() == 0);
    }

    private static async Task TuneWithoutMouse(Player player)
    {
        var manager = Manager(player);
        // The tab is made here and given the car's manager directly, without a way through the
        // menus; it is therefore closed here too.
        var tab = player.Game.World.Create("Tab").Add(new UIPerformanceTab { CarPerformanceManager = manager });
        tab.Open();
        await player.Wait(1);
        await Reach(player, "Turbo_Main_TitlePartUI", byPad: false);
        await player.Press(Key.Enter);
        await Reach(player, "PerformanceUpgrade", byPad: false);
        await player.Press(Key.Enter);
        await player.Picture("parts");
        player.Check("a turbo is bought by keys", manager.GetTurboChargerLevel() == 1);

        await Reach(player, "Exhaust_Main_TitlePartUI", byPad: true);
        await player.Press(PadButton.South);
        await Reach(player, "PerformanceUpgrade", byPad: true);
        await player.Press(PadButton.South);
        player.Check("pipes are bought by gamepad", manager.GetExhaustLevel() == 1);

        await Reach(player, "EngineToggle", byPad: true);
        await player.Press(PadButton.South);
        await player.Wait(0.5f);
        await Reach(player, "NextOption", byPad: true);
        await player.Press(PadButton.South);
        await Reach(player, "EngineSwap", byPad: true);
        await player.Press(PadButton.South);
        await player.Wait(0.5f);
        await player.Picture("engines");
        // An engine that is owned but not the default one can't have come with the car.
        player.Check("an engine is bought by gamepad", manager.Rig.Engines.Any(pair => pair.Engine is { IsDefault: false, Owned: true }));
        tab.Close();
        await player.Wait(0.5f);
    }

    /// <summary>Goes towards it step by step, as a player does who sees it.</summary>
    private static async Task Reach(Player player, string name, bool byPad)
    {
        var focus = player.Game.Get<UiRoot>().Focus;
        for (int i = 0; i < 12 && focus.Current?.Name != name; i++)
        {
            // The way from the focused control to the wanted one, in pixels. Without a focus it is
            // measured from the corner at zero.
            var way = player.PlaceIn(player.Find(name)!) - (focus.Current is { } at ? player.PlaceIn(at) : default);
            // Goes along the longer axis, but on every third step along the other, to get round a
            // control that holds the focus fast. For a way of (200, 50), steps 0 and 1 go right
            // and step 2 goes down.
            bool isAcross = MathF.Abs(way.X) > MathF.Abs(way.Y) ^ i % 3 == 2;
            await (
                (isAcross, isAcross ? way.X > 0 : way.Y > 0, byPad) switch
                {
                    (true, true, false) => player.Press(Key.Right),
                    (true, false, false) => player.Press(Key.Left),
                    (false, true, false) => player.Press(Key.Down),
                    (false, false, false) => player.Press(Key.Up),
                    (true, true, true) => player.Press(PadButton.Right),
                    (true, false, true) => player.Press(PadButton.Left),
                    (false, true, true) => player.Press(PadButton.Down),
                    (false, false, true) => player.Press(PadButton.Up),
                }
            );
        }
        // Fails by name if twelve steps weren't enough, before the caller presses anything on the
        // wrong control.
        player.Check($"{name} is reached by {(byPad ? "gamepad" : "keys")}", focus.Current?.Name == name);
    }

    /// <summary>
    /// The tuning is looked up by the car's preset id, the performance by its vehicle id. The
    /// importer gets the saved data for owned cars, tuning and performance to work with.
    /// </summary>
    private static void Import(BaseCustomizableVehicle car)
    {
        var saves = PersistentDataManager.Instance;
        CustomCarInstanceImporter.Import(
            new CustomCarInstanceImportRequest(),
            new CustomCarInstanceSnapshot
            {
                baseCarId = car.VehicleId,
                lockedVariationId = car.VehicleId,
                sourceTuningKey = car.GetTuningPresetId(),
                sourcePerformanceKey = car.VehicleId,
            },
            saves.GetData<OwnedCarInstancesData>(),
            saves.GetData<CarsTuningData>(),
            saves.GetData<CarsPerformanceData>()
        );
    }

    private static BaseCustomizableVehicle Car(Player player) => player.Game.Get<VehicleTuningController>().CurrentVehicle!;

    /// <summary>
    /// Asked anew after each change of car, since a manager kept from before would belong to the
    /// earlier one.
    /// </summary>
    private static CarPerformanceManager Manager(Player player) => Car(player).Get<CarPerformanceManager>()!;
}
