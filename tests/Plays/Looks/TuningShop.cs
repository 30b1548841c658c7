/*
 * Plays one long visit to the tuning stand: buys upgrades and an engine, lowers the car, imports a
 * copy of it, compares the result with a second game and then drives. The steps share one purse,
 * and their order counts: BuyTiers fits the turbo that SwapTheEngine expects to find again, and
 * ImportACopy changes and saves the car before SetupOf takes it down. SetupOf turns upgrades and
 * suspension into text, which stands for the car in the comparisons. DriveElectric comes last, as
 * it puts another engine in.
 */
using System.Text.Json;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Cars.Suspension;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Looks;
using Movaria.Game.Saving;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;
using Movaria.Plays.Saving;

namespace Movaria.Plays.Looks;

/// <summary>Upgrades, another engine and a lower car, by mouse, keys and gamepad; all of it is there after a restart.</summary>
internal sealed class TuningShop : Play
{
    public override float TimeLimit => 400;

    /// <summary>
    /// Looked up at each use and not kept, so the lambda that runs in the second game asks for the
    /// instance of that moment.
    /// </summary>
    private static GameEconomyManager Economy => GameEconomyManager.Instance;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<CustomizeOpening>();
        Economy.AddMoney(200_000);
        Economy.AddCoins(200);
        // BuyTiers pays for the exhaust with these and then expects a count of 0, so the number
        // added has to equal the price.
        for (int i = 0; i < 3; i++)
            Economy.AddVoucher();

        await BuyTiers(player);
        await SwapTheEngine(player);
        await LowerTheCar(player);

        ImportACopy(player);

        // Taken after ImportACopy, which raises an engine part and saves; a text from before would
        // lack that upgrade and differ from the second game's.
        string car = SetupOf(player.Game);
        int money = Economy.GetMoney();
        player.Check(
            "a second game has the same car and the same money",
            await player.InSecondGame(game => (SetupOf(game), Economy.GetMoney())) == (car, money)
        );

        await player.Open<ProvingGround>();
        await player.GetReadyToDrive();
        player.Check("the car on the road is the one from the stand", SetupOf(player.Game) == car);
        player.Work(steering: 0, throttle: 1, brake: 0);
        await player.Wait(3);
        await player.Picture("driving");
        await DriveElectric(player);
    }

    private static async Task DriveElectric(Player player)
    {
        var motor = Rig(player).Engines.First(pair => pair.Engine.IsElectric).Engine;
        motor.Owned = true;
        Manager(player).Equip(motor);
        await player.Open<ProvingGround>();
        await player.GetReadyToDrive();
        player.Work(steering: 0, throttle: 1, brake: 0);
        await player.Wait(3);
        await player.Picture("electric");
        // All three must hold after three seconds of full throttle. The speed in the message is
        // rounded, so 50.4 passes though it reads 50, while exactly 50 fails.
        player.Check(
            $"an electric car pulls away in its one gear, to {player.Car.SpeedKmh:0} km/h",
            player.Car is { Spec.Engine.IsElectric: true, Transmission.Gear: 1, SpeedKmh: > 50 }
        );
        await player.ChangeView(CameraMode.Interior);
        await player.Picture("electric-cockpit");
        await player.Press(DrivingAction.Service);
        await player.Wait(0.5f);
        await player.Picture("electric-service");
        player.Check("it is charged, not fuelled", player.Sees("Charge") && !player.Sees("Refuel"));
    }

    private static async Task BuyTiers(Player player)
    {
        await player.Click("PerformanceTab");
        await Show(player, "engines");
        float power = Rig(player).ShownHorsePower;
        await player.Click("Turbo_Main_TitlePartUI");
        await Show(player, "turbo");
        await Buy(player, "a turbo", () => player.Click("PerformanceUpgrade"));
        player.Check($"the power grows at once, from {power} to {Rig(player).ShownHorsePower}", Rig(player).ShownHorsePower > power);

        // The tab opened anew begins on the engines. The tile beside them is chosen, then its price, and then it is bought.
        foreach (var key in (Key[])[Key.Q, Key.E, Key.Right, Key.Enter, Key.Enter])
            await player.Press(key);
        // This Enter is kept out of the loop because Buy has to read the balance just before the
        // press that pays.
        await Buy(player, "a tier by keys", () => player.Press(Key.Enter));

        var (money, coins) = (Economy.GetMoney(), Economy.GetCoins());
        await player.Click("Exhaust_Main_TitlePartUI");
        await player.Click("Voucher");
        player.Check(
            "three vouchers pay for pipes",
            Manager(player).GetExhaustLevel() == 1 && Economy.GetVoucherCount() == 0 && (money, coins) == (Economy.GetMoney(), Economy.GetCoins())
        );
        await Show(player, "exhaust");
    }

    private static async Task SwapTheEngine(Player player)
    {
        await player.Click("EngineSwapTile");
        // Goes on until the title reads V12; it also stops when no such label is found, as null
        // doesn't match the pattern.
        while (player.Find("PartTitle") is Label { Text: not "V12" })
            await player.Click("NextEngine");
        int coins = Economy.GetCoins();
        await player.Press(PadButton.Down);
        await player.Press(PadButton.South);
        player.Check("an engine that is bought is in the car", Rig(player).InstalledEngine.Name == "EngineV12" && Economy.GetCoins() < coins);
        await Show(player, "v12");
        // Two steps on from the V12 have to show the default engine, so the count depends on the
        // order of the engines.
        await player.Click("NextEngine");
        await player.Click("NextEngine");
        await player.Click("EngineSwap");
        player.Check("the old one goes back in with its turbo", Rig(player).InstalledEngine.IsDefault && Manager(player).GetTurboChargerLevel() == 1);
    }

    private static async Task LowerTheCar(Player player)
    {
        await player.Click("SuspensionTab");
        await Show(player, "suspension");
        float height = Looks(player).BodyShell.Transform.Position.Y;
        await player.Click(player.PlaceIn(player.Find("TRAVEL")!, 0.02f));
        await player.Click(player.PlaceIn(player.Find("CAMBER")!, 0.3f));
        await Show(player, "low-front");
        // No save has happened yet, so the clicks alone have to move the body by more than 0.015:
        // from 0.500, say, to below 0.485.
        player.Check("the body comes down at once", Looks(player).BodyShell.Transform.Position.Y < height - 0.015f);
        await player.Click("PerformanceTab");
        // Compared exactly: the height has to be the very same as before the clicks, not one close
        // to it.
        player.Check("what isn't saved goes with the tab", Looks(player).BodyShell.Transform.Position.Y == height);

        // Leaving the tab dropped the front's values, so they are set again before the rear's, and
        // one save takes both.
        await player.Click("SuspensionTab");
        await player.Click(player.PlaceIn(player.Find("TRAVEL")!, 0.02f));
        await player.Click(player.PlaceIn(player.Find("CAMBER")!, 0.3f));
        await player.Click("SuspensionRear");
        await player.Click(player.PlaceIn(player.Find("TRAVEL")!, 0.02f));
        await player.Click(player.PlaceIn(player.Find("CAMBER")!, 0.3f));
        await player.Click(player.PlaceIn(player.Find("OFFSET")!, 0.9f));
        await player.Click("SuspensionSave");
        // The button must still be on the screen, only disabled; if Find returned null, this would
        // throw.
        player.Check("then nothing is left to save", !player.Find("SuspensionSave")!.Enabled);
        await Show(player, "low");
        await player.Click("SuspensionExtra");
        await Show(player, "balance");
    }

    /// <summary>An imported copy keeps upgrades of its own.</summary>
    private static void ImportACopy(Player player)
    {
        var saves = PersistentDataManager.Instance;
        var result = CustomCarInstanceImporter.Import(
            new CustomCarInstanceImportRequest(),
            new CustomCarInstanceSnapshot
            {
                baseCarId = "veyle",
                lockedVariationId = "veyle",
                sourcePerformanceKey = "veyle",
                sourceSuspensionKey = "veyle",
            },
            saves.GetData<OwnedCarInstancesData>(),
            saves.GetData<CarsTuningData>(),
            saves.GetData<CarsPerformanceData>()
        );
        // Both rigs are built from this one design, so a difference in power comes from what is
        // saved under each id.
        var (rigs, design) = (player.Game.Get<CarRigs>(), Manager(player).Get<VehicleController>()!.Design);
        // Upgraded after the import, so a copy that shared the car's upgrades would gain power too
        // and fail the check.
        Manager(player).UpgradeEnginePart("Engine_Main_Title", 3);
        Manager(player).ApplyCarUpgrades();
        Manager(player).SavePerformanceData();
        saves.SaveData();
        var (own, copy) = (rigs.BuildSaved(design, "veyle"), rigs.BuildSaved(design, result.instanceData!.instanceId));
        player.Check(
            $"a copy keeps its own upgrades: {copy.ShownHorsePower} and {own.ShownHorsePower} hp",
            result.success && copy.ShownHorsePower < own.ShownHorsePower
        );
    }

    /// <summary>
    /// Takes a function and not a task, so that the balance is read before the press begins. Only a
    /// drop in money counts; a price in coins would fail.
    /// </summary>
    private static async Task Buy(Player player, string what, Func<Task> press)
    {
        int before = Economy.GetMoney();
        await press();
        player.Check($"{what} is paid for", Economy.GetMoney() < before);
    }

    private static CarPerformanceManager Manager(Player player) =>
        player.Game.Get<VehicleTuningController>().CurrentVehicle!.Get<CarPerformanceManager>()!;

    private static CarRig Rig(Player player) => Manager(player).Rig;

    private static CarLooks Looks(Player player) => player.Game.Get<VehicleTuningController>().CurrentVehicle!.Looks;

    private static string SetupOf(GameHost game)
    {
        var car = game.Get<VehicleTuningController>().CurrentVehicle!;
        object[] setup =
        [
            new CarPerformanceSaveData(car.Get<CarPerformanceManager>()!.Rig.AvailableSetups),
            game.Get<SuspensionRuntimeApplier>().ResolveState(car.Get<CarSuspension>()!),
        ];
        // The serializer leaves out public fields by default; without this option, values kept in
        // fields would be missing and different setups could look the same.
        return JsonSerializer.Serialize(setup, new JsonSerializerOptions { IncludeFields = true });
    }

    private static async Task Show(Player player, string picture)
    {
        await player.Wait(1.2f);
        await player.Picture(picture);
    }
}
