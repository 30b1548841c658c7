using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Garage;

namespace Movaria.Game.Tests.Garage;

public sealed class GarageDuplicateTests
{
    private readonly OwnedCarInstancesData _owned = new();

    [Fact]
    public void EachCopyHasItsNumberAndAnIdThatCanNameAFile()
    {
        var car = new GarageCarEntry
        {
            entryId = "my car/2",
            baseCarId = "my car/2",
            displayName = "My car",
        };
        OwnedCarInstanceData first = Copy(car).instanceData!,
            second = Copy(car).instanceData!;

        Assert.Equal(("My car Copy 1", "My car Copy 2"), (first.displayName, second.displayName));
        Assert.Matches("^garage-editor-duplicate-my-car-2-[0-9a-f]{32}$", first.instanceId);
        Assert.Equal(($"livery-{first.instanceId}", "my car/2", 7), (first.liveryProjectId, first.lockedVariationId, first.acquiredAt));

        var record = GarageDuplicate.BuildDuplicateOwnedCarInstance(car, "kit", [first, null], 7, "own")!;
        Assert.Equal(("own", "kit", "My car Copy 2"), (record.instanceId, record.lockedVariationId, record.displayName));
    }

    [Fact]
    public void ACopyIsNeverCopied()
    {
        var copy = new GarageCarEntry
        {
            entryId = "copy",
            baseCarId = "veyle",
            displayName = "Veyle Copy 1",
            instanceId = "copy",
            isCustomInstance = true,
        };
        Assert.Equal("Garage duplicate source must be a normal/base garage entry.", Copy(copy).error);
        Assert.Empty(_owned.Instances);
    }

    private CustomCarInstanceImportResult Copy(GarageCarEntry entry) =>
        GarageDuplicate.ImportDuplicateOwnedCarInstance(entry, null, null, null, _owned, new CarsTuningData(), new CarsPerformanceData(), 7);
}
