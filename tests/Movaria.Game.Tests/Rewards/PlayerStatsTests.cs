using Movaria.Game.Driving;
using Movaria.Game.Rewards.Statistics;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Rewards;

public sealed class PlayerStatsTests : IDrivingInput
{
    public float Steering() => 0;

    public float Throttle() => 0.6f;

    public float Brakes() => 0;

    [Fact]
    public void A_drive_is_counted_without_garbage()
    {
        const int Frames = 600;
        using var game = new StartedGame(new ProvingGround());
        LevelManager.Instance.PlayerCar!.InputSource = this;
        game.Host.StepFor(10);
        var car = PlayerStatsManager.Instance.GetFavoriteCarData()!;
        var (seconds, speed) = (car.FavouriteCarTimeDriven, car.FavouriteCarHighestSpeed);

        int littering = 0;
        for (int frame = 0; frame < Frames; frame++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            game.Host.Step();
            littering += Math.Sign(GC.GetAllocatedBytesForCurrentThread() - before);
        }

        // A hint that comes up, and a sign of life for the server, leave a little.
        Assert.InRange(littering, 0, Frames / 50);
        Assert.Equal(Frames / 60, car.FavouriteCarTimeDriven - seconds, 0.1);
        Assert.True(car.FavouriteCarHighestSpeed > speed);
        Assert.Equal(LevelManager.Instance.PlayerCar!.Speed, car.FavouriteCarHighestSpeed, 0.1f);
    }
}
