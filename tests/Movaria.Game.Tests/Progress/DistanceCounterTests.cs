using Movaria.Game.Progress;
using Movaria.Game.Saving;

namespace Movaria.Game.Tests.Progress;

public class DistanceCounterTests
{
    [Fact]
    public void DrivingCountsAndBeingPutElsewhereDoesNot()
    {
        using var game = StartedGame.InGarage();
        var car = game.Host.World.Create("Car").Add(new DistanceCounter()).Transform;
        List<float> published = [];
        game.Host.Get<Messenger>().Subscribe(Topics.Car.DISTANCE_DRIVEN_CHANGED, published.Add);

        foreach (float metres in (float[])[0.5f, 0.5f, 0.5f, 50, 2])
        {
            car.Position += Vector3.UnitZ * metres;
            game.Host.Step(0.02f);
        }

        Assert.Equal([1.5f, 2], published);
        Assert.Equal(0.0035, PersistentDataManager.Instance.GetData<LeaderboardData>().distanceDriven, 6);
    }
}
