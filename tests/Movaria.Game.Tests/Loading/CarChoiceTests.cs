using Movaria.Game.Cars.Ownership;
using Movaria.Game.Garage;
using Movaria.Game.Loading.Steps.PlayerCar;

namespace Movaria.Game.Tests.Loading;

public sealed class CarChoiceTests
{
    [Theory]
    [InlineData("owned", "owned_kit", null, false, "owned_kit", "owned")]
    [InlineData("unowned", "unowned_kit", null, false, "unowned", "unowned")]
    [InlineData("unowned", "unowned_kit", "bought-used", false, "unowned_kit", "bought-used")]
    [InlineData("bus", null, null, false, "bus", "bus")]
    [InlineData("bus", null, null, true, "owned_saved_kit", "owned")]
    [InlineData(null, null, null, true, "default", "default")]
    public void TheGarageShowsWhatThePlayerMayHave(string? car, string? variation, string? instance, bool carsOnly, string shown, string key)
    {
        var context = new SelectedCarContext
        {
            baseCarId = car,
            variationId = variation,
            instanceId = instance,
            isCustomInstance = instance is not null,
        };

        var selection = LoadGarageCarStep.ResolveOwnershipAwareGarageSpawnSelection(
            context,
            "default",
            carsOnly,
            ["bus", "owned", "unowned"],
            id => id != "bus",
            id => id != "unowned",
            id => id + "_saved_kit"
        );

        Assert.Equal(new GarageSpawnSelection(shown, key), selection);
    }

    [Theory]
    [InlineData("", "saved_kit")]
    [InlineData("saved", "saved_kit")]
    [InlineData("other", "other")]
    public void ALevelGetsTheSavedCarWithItsKit_UnlessItAsksForAnother(string asked, string spawned) =>
        Assert.Equal(
            spawned,
            LoadCarStep.ResolveGameplaySpawnVariation(new SelectedCarContext { baseCarId = "saved", variationId = "saved_kit" }, asked)
        );
}
