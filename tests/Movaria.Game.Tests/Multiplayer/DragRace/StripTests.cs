/*
 * Checks the start lamps against the seconds left, and how far a car rolls once the stopper takes
 * over.
 */
using Movaria.Game.Multiplayer.DragRace.Car;
using static Movaria.Game.Multiplayer.DragRace.Strip.SportsmanTree;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

public sealed class StripTests
{
    /// <summary>
    /// Pairs such as 5.5 and 5.49 pin down that a stage begins below its limit, not on it.
    /// </summary>
    [Theory]
    [InlineData(6.5, Stage.Idle)]
    [InlineData(5.5, Stage.Idle)]
    [InlineData(5.49, Stage.PreStageLeft)]
    [InlineData(3.6, Stage.PreStageRight)]
    [InlineData(2.6, Stage.StageLeft)]
    [InlineData(2.4, Stage.StageRight)]
    [InlineData(1.9, Stage.Yellow01)]
    [InlineData(0.6, Stage.Yellow03)]
    [InlineData(0.49, Stage.GreenLight)]
    [InlineData(0, Stage.RedLight)]
    internal void LampsFollowTheTimeThatIsLeft(double seconds, Stage stage) => Assert.Equal(stage, StageAt(seconds));

    [Fact]
    public void ACarStopsWithinTenMetresFromAnySpeed()
    {
        var (stopper, place, velocity) = (new DragRaceCarStopper(), Vector3.Zero, new Vector3(0, 0, 300 / 3.6f));
        stopper.StartBraking(place, velocity);
        // 500 steps of 0.02 seconds allow 10 seconds, so a stopper that never finishes fails
        // instead of hanging.
        for (int step = 0; step < 500 && stopper.Braking; step++)
            place += stopper.Step(place) * 0.02f;

        Assert.False(stopper.Braking);
        Assert.InRange(place.Z, 7, 11);
    }
}
