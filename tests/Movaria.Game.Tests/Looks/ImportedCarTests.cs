using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Driving;
using Movaria.Game.Garage;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Tests.Looks;

public sealed class ImportedCarTests
{
    [Fact]
    public void AnImportedCarIsTunedDressedAndDrivenApartFromItsModel()
    {
        using var game = new CustomizeGame();
        game.Press("PerformanceTab", "Turbo_Main_TitlePartUI", "PerformanceUpgrade");
        var saves = PersistentDataManager.Instance;
        var copy = CustomCarInstanceImporter
            .Import(
                new CustomCarInstanceImportRequest(),
                new CustomCarInstanceSnapshot
                {
                    baseCarId = "veyle",
                    lockedVariationId = "veyle",
                    sourceTuningKey = game.Car.GetTuningPresetId(),
                    sourcePerformanceKey = "veyle",
                },
                saves.GetData<OwnedCarInstancesData>(),
                saves.GetData<CarsTuningData>(),
                saves.GetData<CarsPerformanceData>()
            )
            .instanceData!;

        Select(game, copy.instanceId);
        Assert.Equal((1, 0), LevelsOf(game.Car.Object));
        game.Press("PerformanceTab", "Exhaust_Main_TitlePartUI", "PerformanceUpgrade");
        game.Press(EXTERIOR_ANCHOR, SPOILER_ANCHOR, "Spoiler_gt", "TuningButton", "TuningButton");
        Assert.True(game.Saved.CarPartCollection.ContainsById("Spoiler_gt"));

        Select(game, null);
        Assert.Equal((1, 0), LevelsOf(game.Car.Object));
        Assert.False(game.Saved.CarPartCollection.ContainsById("Spoiler_gt"));
        Assert.False(InventoryManager.Instance.HasCarPart("veyle", "Spoiler_gt"));
        Assert.True(InventoryManager.Instance.HasCarPart(copy.instanceId, "Spoiler_gt"));

        Select(game, copy.instanceId);
        game.Game.Host.Finish(new ProvingGround().Open(game.Game.Host));
        var car = LevelManager.Instance.PlayerCar!;
        Assert.Equal((1, 1), LevelsOf(car.Object));
        Assert.True(car.Engine.PeakPower > 1.1f * car.Get<CarPerformanceManager>()!.Rig.OriginalCarValues.PowerInKW);
        Assert.Equal("gt", car.Get<CarLooks>()!.Design.Parts.Spoiler);
    }

    private static (int Turbo, int Exhaust) LevelsOf(SceneObject car) =>
        car.Get<CarPerformanceManager>() is { } manager ? (manager.GetTurboChargerLevel(), manager.GetExhaustLevel()) : default;

    private static void Select(CustomizeGame game, string? instance)
    {
        PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar("veyle", instance);
        game.Game.Host.Finish(Spawn());

        static async Task Spawn() => await GarageCarSpawner.Instance.SpawnCar(LoadGarageCarStep.ResolveSelection());
    }
}
