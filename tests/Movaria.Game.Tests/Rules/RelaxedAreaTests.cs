using Movaria.City.Plan;
using Movaria.Game.City;
using Movaria.Game.Rules;
using Movaria.Roads.Description;

namespace Movaria.Game.Tests.Rules;

public sealed class RelaxedAreaTests
{
    [Fact]
    public void TheMapsLayThemOut()
    {
        using var game = StartedGame.InFreeRide();
        var assets = game.Host.Get<Assets>();
        var penalties = assets.AddressesIn("maps").SelectMany(map => assets.Read<MapDescription>(map).Relaxed).SelectMany(place => place.Penalties);
        Assert.All(penalties, key => Assert.NotEqual(-1, RewardPenaltyManager.GetKey(key)));

        // The first city has one over its drag strips, and none of its streets lies in it.
        Assert.All(CityMap.Instance.Places.Strips, strip =>
            Assert.True(HasNoLimit(strip.Frame.At(0, 0, 0)) && HasNoLimit(strip.Frame.At(0, 0, DragStrip.Length)))
        );
        Assert.DoesNotContain(CityMap.Instance.Network.Lanes, lane => HasNoLimit(lane.Curve.At(lane.Length / 2)));

        static bool HasNoLimit(Vector3 place) => RelaxedAreasManager.IsPenaltyRelaxed("speedLimitPenalty", place);
    }
}
