using Movaria.Game.Looks;

namespace Movaria.Game.Tests.Looks;

public sealed class VehicleEngineTests
{
    [Fact]
    public void The_saved_state_of_the_engines_comes_back_as_far_as_both_sides_have_parts()
    {
        using var game = new GameHost();
        VehicleEngineController Car(params int[] parts) =>
            game
                .World.Create("Car")
                .Add(
                    new VehicleEngineController
                    {
                        Engines = new()
                        {
                            EnginesList =
                            [
                                new() { EngineParts = [.. parts.Select(value => new EngineParts { CurrentValue = value })], MiscParts = [new()] },
                            ],
                        },
                    }
                );
        var saved = new Save_CarEngineData(0, [new(Owned: true, [4, 5, 6], [7]), new(Owned: true, [], [])]);

        var car = Car(1, 2);
        car.Setup(null);
        Assert.Equal([1, 2], car.Get_Saved_CarEngineData().EnginesList[0].EngineParts);
        car.Setup(saved);
        var kept = Assert.Single(car.Get_Saved_CarEngineData().EnginesList);
        Assert.Equal((true, 7), (kept.Owned, kept.MiscParts[0]));
        Assert.Equal([4, 5], kept.EngineParts);
    }
}
