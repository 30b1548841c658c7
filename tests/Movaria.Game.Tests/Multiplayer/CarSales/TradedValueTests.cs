using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Resale;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Parts;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Selling;
using Movaria.Game.Saving;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

/// <summary>
/// Two players sell each other cars of one model and buy it again from the garage: nobody gets anything for nothing, and the
/// cars that stay lose nothing.
/// </summary>
public sealed class TradedValueTests
{
    private const string Model = "veyle",
        Kit = "veyle_Bodykit_1",
        Livery = """{"v": "2.1", "l": [{"s": "Number_Roundel"}]}""";

    /// <summary>What somebody may have of a model, once from the garage and twice from another player; null for none.</summary>
    private static readonly string?[] Forms = [null, Model, Kit];

    [Fact]
    public void WhateverIsSoldAndBoughtAgain_MoneyAndWorthNeverRise()
    {
        using StartedGame first = StartedGame.InGarage(),
            second = StartedGame.InGarage();
        var (ann, ben) = (new Trader(first.Host), new Trader(second.Host));
        List<string> faults = [];
        foreach (string? bought in Forms)
        foreach (string? copy in Forms)
        foreach (string? secondCopy in Forms)
        {
            string owned = $"from the garage: {bought ?? "none"}, from others: {copy ?? "none"} and {secondCopy ?? "none"}";
            for (int sold = 0; sold < Forms.Length; sold++)
            {
                ann.Clear();
                ben.Clear();
                foreach (string form in new[] { copy, secondCopy }.OfType<string>())
                {
                    ben.Buy(form);
                    ben.Tune(0);
                    ben.Sell(0, ann);
                }

                if (bought is not null)
                    ann.Buy(bought);
                for (int car = 0; car < ann.Cars; car++)
                    ann.Tune(car);
                if (sold >= ann.Cars)
                    break;

                double before = ann.Wealth + ben.Wealth;
                var others = ann.Worths;
                others.RemoveAt(sold);
                Judge("has sold", () => ann.Sell(sold, ben));
                if (!ann.Worths.SequenceEqual(others))
                    faults.Add($"{owned}; with car {sold}, something of the others has gone");
                Judge("has bought it again from the garage", () => ann.Buy(Model));
                Judge("has got it back", () => ben.Sell(0, ann));
                Judge("has sold all", () =>
                {
                    while (ann.Cars > 0)
                        ann.Sell(0, ben);
                });
                Judge("begins anew", () => ann.Buy(Kit));

                void Judge(string what, Action trade)
                {
                    trade();
                    double after = ann.Wealth + ben.Wealth;
                    if (after > before + 0.5)
                        faults.Add($"{owned}; {what} car {sold}: {after - before} from nothing");
                    before = after;
                }
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private sealed class Trader
    {
        private readonly GameHost _game;
        private readonly PersistentDataManager _saves;
        private readonly LiveryPersistence _liveries;

        /// <summary>For the first cars that a player buys, milestones pay him something.</summary>
        private int _rewards;

        public Trader(GameHost game)
        {
            (_game, _saves, _liveries) = (game, game.Get<PersistentDataManager>(), game.Get<LiveryPersistence>());
            game.Get<Messenger>().Subscribe(Topics.Economy.SOFT_CURRENCY_EARNED, money => _rewards += money);
        }

        /// <summary>Those of the model.</summary>
        public int Cars => In(Owned).Count;

        /// <summary>Of each of them, with what is on it or could be put on it without paying.</summary>
        public List<double> Worths => In(() => Owned().ConvertAll(WorthOf));

        /// <summary>Money, cars, and all that is on them or could be put on them without paying.</summary>
        public double Wealth =>
            In(() =>
            {
                var inventory = InventoryManager.Instance;
                var cars = Owned();
                var spareKits = inventory
                    .GetOwnedCars()
                    .Where(CarsManager.IsBodyKit)
                    .Except(cars.Where(car => !car.isCustomInstance).Select(car => car.variationId));
                return GameEconomyManager.Instance.GetMoney() - _rewards + cars.Sum(WorthOf) + spareKits.Sum(PriceOf!);
            });

        public void Buy(string vehicle) =>
            In(() =>
            {
                string[] missing = [.. new[] { Model, vehicle }.Where(id => !InventoryManager.Instance.HasCar(id)).Distinct()];
                return missing.All(CarPurchase.TryBuy);
            });

        /// <summary>Pays for whatever it makes the car worth more.</summary>
        public void Tune(int index) =>
            In(() =>
            {
                var car = Owned()[index];
                double before = WorthOf(car);
                var (design, looks) = (_game.Get<CarsDatabase>().FindVariation(Model)!.Design, _saves.GetDataHandler<TuningDataHandler>());
                string key = car.GetTuningKey()!;
                var look = looks.Data.Data.GetValueOrDefault(key) ?? FactoryCarParts.GetData(design);
                look.CarPartCollection.GetCarParts().Find(part => part.Id.StartsWith("Spoiler", StringComparison.Ordinal))!.Id = "Spoiler_gt";
                looks.SaveData(key, look);
                // One that he wears, and one that he has taken off again.
                foreach (string part in (string[])["Spoiler_gt", "Spoiler_deck"])
                    InventoryManager.Instance.AddCarPartToInventory(PartsKeyOf(car), part);
                var rig = _game.Get<CarRigs>().BuildSaved(design, car.GetPerformanceKey());
                foreach (var part in rig.InstalledParts)
                    part.Upgrade(1);
                string upgrades = car.GetPerformanceKey()!;
                _saves
                    .GetDataHandler<PerformanceDataHandler>()
                    .SaveData(upgrades, new PerformanceData(upgrades) { PerformanceSaveData = rig.ToRecord() });
                _liveries.SaveJson(LiveryOf(car), Livery);
                GameEconomyManager.Instance.RemoveMoney((int)Math.Ceiling(WorthOf(car) - before));
                return true;
            });

        /// <summary>As the two games do it when a sale succeeds.</summary>
        public void Sell(int index, Trader buyer)
        {
            const int price = 10_000;
            var (sold, livery, payload) = In(() =>
            {
                var car = Owned()[index];
                var root = _game.World.Create("Sold car");
                OwnedVehicleInstanceContext.AttachOrUpdate(root, car);
                var packed = MultiplayerVehiclePurchasePayloadBuilder.Build(
                    new()
                    {
                        activeVehicleRoot = root,
                        sellerPlayerId = "1",
                        salePrice = price,
                        tuningData = _saves.GetData<CarsTuningData>(),
                        performanceData = _saves.GetData<CarsPerformanceData>(),
                    }
                );
                root.Destroy();
                packed.payload!.liveryJson = StoredLiveryOf(car) ?? "";
                return (MultiplayerCarSaleTransferPlanner.IdentifySoldVehicle(car, Model, null), LiveryOf(car), packed.payload);
            });
            buyer.Take(payload, price);
            In(() => Lose(sold, livery, price));
        }

        /// <summary>Without any car of the model, and with enough money for more.</summary>
        public void Clear() =>
            In(() =>
            {
                foreach (var car in Owned())
                    Lose(MultiplayerCarSaleTransferPlanner.IdentifySoldVehicle(car, Model, null), LiveryOf(car), 0);
                GameEconomyManager.Instance.SetMoney(10_000_000);
                return true;
            });

        private static string PartsKeyOf(SelectedCarContext car) => car.GetPartsKey()!;

        private static string LiveryOf(SelectedCarContext car) => car.GetLiveryProjectId()!;

        private static double PriceOf(string id) => GameEconomyManager.Instance.GetPriceData(id).Price;

        private void Take(MultiplayerVehiclePurchasePayload payload, int price) =>
            In(() =>
            {
                GameEconomyManager.Instance.RemoveMoney(price);
                var adapter = _game.Get<MultiplayerVehiclePurchaseImportAdapter>();
                adapter.Keep(adapter.Import(payload).instanceData!);
                return true;
            });

        private bool Lose(MultiplayerCarSaleVehicleIdentity car, string livery, int price)
        {
            bool isWritten = false;
            _game.Get<OpenSales>().Finish("", car, livery, price);
            _rewards -= price;
            _saves.SaveData(() => isWritten = true);
            return _game.StepUntil(() => isWritten);
        }

        private string? StoredLiveryOf(SelectedCarContext car) => _liveries.TryLoadJson(LiveryOf(car), out string? json) ? json : null;

        private double WorthOf(SelectedCarContext car)
        {
            var looks = _game.Get<VehicleTuningController>();
            string[] worn =
            [
                .. CustomizationPrices
                    .Extract(
                        Model,
                        Model,
                        car.variationId,
                        looks.GetTuningPreset(car.GetTuningKey()!),
                        looks.GetFactoryTuningData(Model),
                        null,
                        StoredLiveryOf(car),
                        _saves.GetData<CarsPerformanceData>().Data.GetValueOrDefault(car.GetPerformanceKey()!),
                        _game.Log
                    )
                    .Where(candidate => candidate.HasPriceData)
                    .Select(candidate => candidate.Id),
            ];
            var spare = _game
                .Get<CarPartRespository>()
                .GetAllParts()
                .Where(part => !part.IsStock && InventoryManager.Instance.HasCarPart(PartsKeyOf(car), part.Id))
                .Select(part => part.Id);
            return PriceOf(Model) + worn.Concat(spare.Except(worn)).Sum(PriceOf);
        }

        /// <summary>The one from the garage first.</summary>
        private List<SelectedCarContext> Owned()
        {
            IEnumerable<string?> copies = _saves.GetData<OwnedCarInstancesData>().Instances.Keys;
            var cars = InventoryManager.Instance.HasCar(Model) ? copies.Prepend(null) : copies;
            return [.. cars.Select(id => _game.Get<OwnedCarInstanceResolver>().Resolve(Model, id))];
        }

        private T In<T>(Func<T> act)
        {
            _game.Step(0);
            return act();
        }
    }
}
