/*
 * Rolls the player's car head-on into two trams and checks that they react differently. The
 * sightseeing tram, which doesn't stop for passengers, is held for a while and then drives on; the
 * passenger tram stops for an accident and ends up idle. RollInto does the ramming for both and
 * reports whether the tram reacted as its caller asked.
 */
using Movaria.Game.City;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Traffic.Trams;

namespace Movaria.Game.Tests.City;

public class TramAccidentTests
{
    [Fact]
    public void ATramThatIsTouchedWaitsAndOneThatIsHitStaysWhereItIs()
    {
        using var game = new StartedGame(new FreeRideOpening { Map = "Madrid" });
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        // Vehicles that aren't trams give null here, and OfType drops those.
        var trams = CityMap.Instance.Traffic.Vehicles.Select(vehicle => vehicle.Tram).OfType<Tram>().ToList();
        var start = car.Transform.Pose;

        var sightseeing = trams.Find(tram => !tram.Vehicle.Type.StopsForPassengers)!;
        Assert.True(RollInto(sightseeing, () => sightseeing.Vehicle.IsHeld));
        // The car is taken away at once, yet the tram is still held half a second later: it waits
        // for a time and not just until the way is free.
        car.Teleport(start);
        host.StepFor(.5f);
        Assert.True(sightseeing.Vehicle.IsHeld);
        Assert.True(host.StepUntil(() => sightseeing.Vehicle is { IsHeld: false, Speed: > 1 }, atMost: 120));
        Assert.Equal(Tram.TramState.Moving, sightseeing.State);

        var hit = trams.Find(tram => tram.Vehicle.Type.StopsForPassengers)!;
        Assert.True(RollInto(hit, () => hit.Purpose == Tram.StoppingPurpose.Accident));
        Assert.True(host.StepUntil(() => hit.State == Tram.TramState.Idle, atMost: 120));

        // Beside a bend it misses, and tries again. It comes from where the tram is left in the traffic.
        bool RollInto(Tram tram, Func<bool> isTouched)
        {
            for (int attempt = 0; attempt < 15; attempt++)
            {
                var front = tram.PoseOf(0);
                // Half a tram car plus the player's nose is the distance at which the two touch.
                // The 18 added to it take 1.5 seconds at speed 12, well within the 3 allowed.
                float nose = tram.Vehicle.Type.CarLength / 2 + car.Design.Size.NoseZ;
                car.Teleport(Pose.Facing(front.Position + front.Heading * (nose + 18), -front.Heading), speed: 12);
                if (host.StepUntil(isTouched, atMost: 3))
                    return true;
            }

            return false;
        }
    }
}
