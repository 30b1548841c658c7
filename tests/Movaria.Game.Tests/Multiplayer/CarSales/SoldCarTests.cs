using System.Text;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Saving;
using Movaria.Game.Tests.Looks;
using Movaria.Plays.Livery;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

public sealed class SoldCarTests
{
    [Fact]
    public void ASoldCarIsTheSameInEveryPart_AndNothingForeignComesWithIt()
    {
        using var game = new CustomizeGame();
        var saves = PersistentDataManager.Instance;
        game.Press("PerformanceTab", "Turbo_Main_TitlePartUI", "PerformanceUpgrade");
        game.Press(EXTERIOR_ANCHOR, SPOILER_ANCHOR, "Spoiler_gt", "TuningButton");
        game.Press(PAINT_ANCHOR, "Swatch5", "TuningButton");
        game.Saved.PlateData.PlateString = "SOLD 1";
        saves.GetDataHandler<TuningDataHandler>().SaveSuspensionState("veyle", new SuspensionTuningState { FrontCamber = -3 });
        var liveries = game.Game.Host.Get<LiveryPersistence>();
        liveries.SaveJson("veyle", TestLivery.For(game.Game.Host, game.Car.Variation.Design, game.Car.Get<LiveryTarget>()!.Map));

        var payload = Pack(game);
        var adapter = game.Game.Host.Get<MultiplayerVehiclePurchaseImportAdapter>();
        var copy = adapter.Import(payload, offer: new SaleOffer(new SaleListing(), SeenByOthers(game))).instanceData!;

        Assert.Equal(("veyle", "veyle", "MultiplayerPurchase"), (copy.baseCarId, copy.lockedVariationId, copy.source));
        var (looks, upgrades) = (saves.GetData<CarsTuningData>(), saves.GetData<CarsPerformanceData>().Data);
        AssertSame(game.Saved.CarPartCollection, looks.Data[copy.instanceId].CarPartCollection);
        AssertSame(game.Saved.PaintData, looks.Data[copy.instanceId].PaintData);
        Assert.Equal("SOLD 1", looks.Data[copy.instanceId].PlateData.PlateString);
        AssertSame(upgrades["veyle"].PerformanceSaveData, upgrades[copy.instanceId].PerformanceSaveData);
        AssertSame(looks.SuspensionStates["veyle"], looks.SuspensionStates[copy.instanceId]);
        liveries.TryLoadJson("veyle", out string? sold);
        liveries.TryLoadJson(copy.liveryProjectId, out string? bought);
        Assert.True(sold is { Length: > 1_000 });
        Assert.Equal(sold, bought);
        Assert.DoesNotContain(looks.Data.Keys.Concat(upgrades.Keys), key => key.StartsWith("mp-purchase", StringComparison.Ordinal));

        adapter.Undo(copy);
        Assert.False(liveries.HasSave(copy.liveryProjectId) || looks.Data.ContainsKey(copy.instanceId) || upgrades.ContainsKey(copy.instanceId));
        Assert.Empty(saves.GetData<OwnedCarInstancesData>().Instances);
    }

    [Theory]
    [InlineData("baseCarId", "nothing like it", "Invalid base car 'nothing like it'.")]
    [InlineData("lockedVariationId", "pip", "Invalid variation 'pip'.")]
    [InlineData("transactionId", " ", "Purchase payload transactionId is required.")]
    [InlineData("performanceJson", "{}", "Performance payload must contain PerformanceSaveData or CarPerformanceContainer.")]
    [InlineData("performanceJson", "{\"PerformanceSaveData\":{}}", "PerformanceData payload is missing CarPerformanceContainer.")]
    [InlineData("performanceJson", "{\"CarPerformanceContainer\":1}", "CarPerformanceSaveData payload is missing CarPerformanceContainer.")]
    [InlineData("visualTuningJson", "[1]", "Failed to import multiplayer purchase payload: ")]
    [InlineData("liveryJson", "no livery", "Failed to import multiplayer purchase payload: ")]
    public void ACarThatCannotBeReadChangesNothing(string member, string text, string reason)
    {
        using var game = new CustomizeGame();
        var saves = PersistentDataManager.Instance;
        var payload = Pack(game);
        typeof(MultiplayerVehiclePurchasePayload).GetField(member)!.SetValue(payload, text);
        string before = saves.GetCloudData();

        Assert.Contains(reason, game.Game.Host.Get<MultiplayerVehiclePurchaseImportAdapter>().Import(payload).error);

        Assert.Equal(before, saves.GetCloudData());
    }

    [Fact]
    public void WhatNoCarCanHaveIsLeftOut()
    {
        using var game = new CustomizeGame();
        var payload = Pack(game);
        payload.visualTuningJson = """
            { "PaintData": { "CarPartsColors": [null, { "AnchorName": "PaintBodyAnchor", "FloatProperties": [{ "PropertyName": "_Evil", "Value": 1 }] }] },
              "CarPartCollection": { "_parts": [{ "Id": "Cannon" }, { "Id": "Spoiler_gt" }, { "Id": "Spoiler_deck" }] }, "PlateData": { "PlateString": "<b>x</b>AB" } }
            """;
        payload.performanceJson = payload.performanceJson.Replace("\"CurrentTierIndex\": 0", "\"CurrentTierIndex\": 99", StringComparison.Ordinal);

        var adapter = game.Game.Host.Get<MultiplayerVehiclePurchaseImportAdapter>();
        var copy = adapter.Import(payload).instanceData!;

        // Its parts are the buyer's once the car stays, but for this car alone.
        Assert.False(InventoryManager.Instance.HasCarPart(copy.instanceId, "Spoiler_gt"));
        adapter.Keep(copy);
        Assert.True(InventoryManager.Instance.HasCarPart(copy.instanceId, "Spoiler_gt"));
        Assert.False(InventoryManager.Instance.HasCarPart("veyle", "Spoiler_gt"));
        var look = PersistentDataManager.Instance.GetData<CarsTuningData>().Data[copy.instanceId];
        Assert.Equal(["Spoiler_gt"], look.CarPartCollection.GetCarParts().Select(part => part.Id));
        Assert.Equal("AB", look.PlateData.PlateString);
        var tiers = PersistentDataManager
            .Instance.GetData<CarsPerformanceData>()
            .Data[copy.instanceId]
            .PerformanceSaveData.CarPerformanceContainer.CarSetups.SelectMany(setup => setup.CarParts);
        Assert.All(tiers, part => Assert.Equal(3, part.CurrentTierIndex));
        Assert.Empty(game.Game.Complaints);
    }

    /// <summary>As it arrives at the buyer's.</summary>
    private static MultiplayerVehiclePurchasePayload Pack(CustomizeGame game)
    {
        var saves = PersistentDataManager.Instance;
        var packed = MultiplayerVehiclePurchasePayloadBuilder.Build(
            new()
            {
                activeVehicleRoot = game.Car.Object,
                sellerPlayerId = "1",
                buyerPlayerId = 2,
                salePrice = 5_000,
                tuningData = saves.GetData<CarsTuningData>(),
                performanceData = saves.GetData<CarsPerformanceData>(),
            }
        );
        Assert.Null(packed.error);
        Assert.True(MultiplayerVehiclePurchasePayload.TryDeserialize(packed.payload!.Serialize(), out var arrived, out _));
        return arrived!;
    }

    private static NetworkCar SeenByOthers(CustomizeGame game)
    {
        var parts = new CarPartCollection();
        game.Car.FillInstalledPartsIntoCollection(parts);
        var (paint, plate) = (game.Car.VehiclePaintController.GetCarPaintData(), game.Car.VehiclePlateController.GetCarPlateData());
        var look = CarAppearance.Read(new CarAppearance(parts, paint, plate, game.Car.Get<LiveryTarget>()!.ReadWornProject()).Write())!;
        var design = game.Game.Host.Get<VehicleTuningController>().Wearing(game.Car.Variation, look.ToTuning("veyle"));
        Assert.NotEqual(game.Car.Variation.Design.Parts.Spoiler, design.Parts.Spoiler);
        return new NetworkCar { Look = design, Livery = look.Livery };
    }

    private static void AssertSame<T>(T one, T other) =>
        Assert.Equal(Encoding.UTF8.GetString(Json.Write(one)), Encoding.UTF8.GetString(Json.Write(other)));
}
