using Movaria.Cars.Design;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Startup;
using Movaria.Game.Tests.Driving;
using Movaria.Physics.Vehicles;

namespace Movaria.Game.Tests.Cars;

public sealed class PerformanceTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();

    private CarRigs Rigs => _game.Get<CarRigs>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ShownAndDrivenPowerGrowTogether()
    {
        var rig = RigOf("tumble");
        var (stock, turbo, pipes) = (rig.OriginalCarValues, rig.InstalledEngine.EngineUpgrades[1], rig.InstalledEngine.EngineUpgrades[2]);
        Assert.Equal((int)CarsDatabase.ToHorsePower(stock.PowerInKW), rig.ShownHorsePower);

        turbo.Upgrade(1);
        pipes.Upgrade(2);
        rig.ApplyCarUpgrades();
        Assert.Equal(1.175f, rig.PowerFactor, 1e-4f);
        Assert.Equal(rig.PowerFactor * CarsDatabase.ToHorsePower(stock.PowerInKW), rig.ShownHorsePower, 1f);

        foreach (var part in rig.InstalledEngine.EngineUpgrades)
            part.Upgrade(9);
        rig.ApplyCarUpgrades();
        Assert.Equal(2, rig.PowerFactor, 1e-4f);
        Assert.Equal((int)(2 * CarsDatabase.ToHorsePower(stock.PowerInKW)), rig.Installed.Figures().Power);
        Assert.Equal(stock.Weight - 80, rig.CurrentCarValues.Weight, 0.01f);
    }

    /// <summary>Also those of the body, which are paid for like the others.</summary>
    [Fact]
    public void EachTierOfEachPartShowsWhatItGives()
    {
        var rig = RigOf("sarissa");
        foreach (var part in rig.InstalledParts)
        {
            for (int tier = 1; tier <= part.MaxTier; tier++)
            {
                var (before, promised) = (rig.Installed.Figures(), rig.Installed.Figures(part));
                part.Upgrade(1);
                Assert.Equal(promised, rig.Installed.Figures());
                Assert.True(promised.Power > before.Power, $"{part.ObjectName} {tier}: {before}, then {promised}");
                // A turbo makes no car lighter.
                Assert.Equal(part.MainCategory != "Turbo_Main_Title", promised.Weight < before.Weight);
            }
        }

        var most = rig.Installed.MostFigures();
        Assert.Equal((most.Power, most.Torque), (rig.Installed.Figures().Power, rig.Installed.Figures().Torque));
    }

    [Fact]
    public void ARecordComesBackAsItWasAndAnImpossibleOneWithinTheCarsLimits()
    {
        var rig = RigOf("pip");
        var v8 = rig.Engines.First(pair => pair.Engine.Name == "EngineV8").Engine;
        v8.Owned = true;
        rig.Equip(v8);
        v8.EngineUpgrades[0].Upgrade(2);
        var record = new CarPerformanceSaveData(rig.AvailableSetups).CarPerformanceContainer;

        var again = RigOf("pip");
        again.ApplyData(record);
        Assert.Equal(("EngineV8", 2), (again.InstalledEngine.Name, again.InstalledEngine.EngineUpgrades[0].CurrentTierIndex));
        Assert.Equal(rig.ApplyCarUpgrades(), again.ApplyCarUpgrades());

        record.InstalledSetupType = CarSetupType.Electric;
        record.CarSetups[0].Engines[0].EngineUpgrades = null!;
        record.CarSetups[0].Engines[0].Owned = false;
        record.CarSetups[0].Engines.Find(engine => engine.Name == "EngineV8")!.Owned = false;
        record.CarSetups[0].CarParts =
        [
            new SaveCarPart { Name = "Wings", CurrentTierIndex = 2 },
            new SaveCarPart { Name = "Gearbox_Main_Title", CurrentTierIndex = 99 },
        ];
        record.CarSetups.Add(null!);
        var damaged = RigOf("pip");
        damaged.ApplyData(record);
        Assert.True(damaged.InstalledEngine is { IsDefault: true, Owned: true, Equipped: true });
        Assert.Equal([3, 0], damaged.InstalledCarSetup.InstalledCarParts.Select(part => part.CurrentTierIndex));
        damaged.ApplyData((SaveCarPerformanceContainer?)null);
        Assert.Equal(1.04f, damaged.ApplyCarUpgrades().PowerInKW / damaged.OriginalCarValues.PowerInKW, 1e-4f);
    }

    [Fact]
    public void ACarMayComeWithAllPartsOfItsEngineBeforeItStandsAnywhere()
    {
        var design = _game.Get<CarDesigns>().Get("pip-61");
        Rigs.UpgradeToMax(design);
        var rig = Rigs.BuildSaved(design, key: null);
        Assert.True(rig.InstalledEngine.IsFullyUpgraded);
        Assert.All(rig.InstalledCarSetup.InstalledCarParts, part => Assert.Equal(0, part.CurrentTierIndex));
    }

    [Fact]
    public void EveryPartAndEngineOfEveryCarHasAPriceAndItsTexts()
    {
        var (prices, strings) = (_game.Get<ItemPriceRepo>(), _game.Get<Strings>());
        var missing = new HashSet<string>();
        foreach (var rig in _game.Get<CarDesigns>().All.Select(Rigs.Build))
        {
            foreach (var (setup, engine) in rig.Engines)
            {
                if (!engine.IsDefault && !prices.HasItemPrice(engine.Name))
                    missing.Add(engine.Name);
                missing.UnionWith(
                    ((string[])[engine.Name, engine.IsDefault ? engine.Name : engine.Description]).Where(key =>
                        strings.Get(key) == key && key != "V12"
                    )
                );
                foreach (var part in setup.InstalledCarParts.Concat(engine.EngineUpgrades))
                {
                    missing.UnionWith(
                        part.DataCollection.SelectMany(tier => (string[])[part.MainCategory, tier.Title, tier.Description])
                            .Where(key => strings.Get(key) == key)
                    );
                    for (int tier = 0; tier < part.MaxTier; tier++)
                    {
                        if (prices.GetItemPrice(rig.PriceIdOf(engine, part, tier)).Price < 1)
                            missing.Add(rig.PriceIdOf(engine, part, tier));
                    }
                }
            }
        }

        Assert.Empty(missing);
    }

    /// <summary>Whoever balances the parts reads these figures.</summary>
    [Fact]
    public void TheReportsSayWhatThePartsGive()
    {
        var rig = RigOf("tumble");
        var engine = rig.InstalledEngine;
        Assert.Equal(100, engine.GetMaxInstalledEnginePartsPercent().Sum(part => part.Percent), 1e-3f);
        Assert.Equal(
            rig.Installed.MostFigures().Torque,
            engine.BaseCarValues.Torque * (1 + engine.GetMaxInstalledEnginePartsTorque().Sum(part => part.Percent) / 100),
            1f
        );
        Assert.Equal(0, rig.InstalledCarSetup.GetInstalledCarPartsMaxTorque().Sum(part => part.Percent));
        Assert.Equal(8, rig.InstalledCarSetup.GetInstalledCarPartsMaxPercent().Sum(part => part.Percent), 1e-4f);

        string report = PerformanceReports.CalculatePercentOfEngineParts(rig, upgradeIndex: 0);
        var (turbo, name) = (engine.EngineUpgrades[1], engine.EngineUpgrades[1].ObjectName);
        Assert.Contains(FormattableString.Invariant($"        {name} {turbo.GetPercentModifier(0)}%"), report, StringComparison.Ordinal);
        Assert.Equal(rig.AvailableSetups.Sum(setup => setup.AvailableEngines.Count), report.Split("Total").Length - 1);
        Assert.Equal(rig.AvailableSetups.Count, PerformanceReports.CalculatePercentOfInstalledParts(rig, 0).Split("Total").Length - 1);

        turbo.Upgrade(1);
        Assert.Equal(turbo.GetPercentModifier(1), rig.GetNextPowerUpgradePercent(turbo), 1e-4f);
        Assert.Equal(
            turbo.DataCollection[0].TorqueModifier + engine.EngineUpgrades[2].DataCollection[0].TorqueModifier,
            rig.GetNextTorqueUpgradePercent(engine.EngineUpgrades[2]),
            1e-4f
        );

        var combustion = Assert.IsType<CombustionSetup>(rig.AvailableSetups[0]);
        combustion.SwapEngine("EngineV8");
        Assert.Equal("EngineV8", combustion.InstalledEngine.Name);
    }

    [Theory]
    [InlineData("tumble")]
    [InlineData("parcel")]
    public void AnyEngineDrivesAnyCar(string car)
    {
        var stock = _game.Get<CarFactory>().SpecOf(_game.Get<CarDesigns>().Get(car));
        foreach (var engine in Rigs.Table.Engines)
        {
            using var track = new Track(stock.WithEngine(stock, engine.Engine));
            float seconds = track.Run(20, new VehicleInput { Throttle = 1 }, until: () => track.Car.State.SpeedKmh >= 100);
            track.Run(3, new VehicleInput { Throttle = 0.5f, Steer = 1 });
            track.Run(12, new VehicleInput { Brake = 1 }, until: () => track.Car.State.SpeedKmh < 1);
            float slide = track.WorstSlide;
            track.Run(3, new VehicleInput { Throttle = 0.5f, Gear = -1 });
            Assert.True(
                seconds is > 2 and < 9 && slide < 30 && track.WorstTilt < 12 && track.Car.State.Speed < -1,
                $"{engine.Name}: 100 km/h after {seconds:0.0} s, slides {slide:0} degrees, backwards at {track.Car.State.Speed:0.0} m/s"
            );
        }
    }

    private CarRig RigOf(string car) => Rigs.Build(_game.Get<CarDesigns>().Get(car));
}
