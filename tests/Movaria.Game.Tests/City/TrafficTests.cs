/*
 * Checks how many vehicles are loaded, how spawn places are weighed, and what becomes of a vehicle
 * that is rammed or locked. The first three tests call plain calculations. The other two run a
 * Street: one strips the traffic down to a single victim and hits it, the other waits for a moving
 * car to enter a trigger zone and then holds and frees it.
 */
using Movaria.Game.City.Traffic;
using Movaria.Game.Loading.Steps.Map;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Tests.City;

public class TrafficTests
{
    /// <summary>
    /// A fifth is fixed and the density scales the rest: of 10 vehicles, .5 gives 2 + 8 × .5 = 6. A
    /// density of 3 counts as 1, so the setting is never exceeded.
    /// </summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(.5f, 6)]
    [InlineData(1, 10)]
    [InlineData(3, 10)]
    public void AnyDensityKeepsAFifthOfTheTraffic(float density, int count) =>
        Assert.Equal(count, LoadTrafficStep.GetNrOfVehicles(new TrafficSettings { NrOfVehicles = 10 }, density));

    /// <summary>
    /// In the garage the middle quality halves the setting and drops the fraction, so 7 becomes 3.
    /// The first drive ignores the setting and rises by two per quality; both stop rising at 2.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 2)]
    [InlineData(1, 3, 4)]
    [InlineData(2, 7, 6)]
    [InlineData(3, 7, 6)]
    public void GarageAndFirstDriveHaveTrafficByTheQuality(int quality, int garage, int tutorial) =>
        Assert.Equal(
            (garage, tutorial),
            (
                LoadTrafficStep.GetNrOfVehiclesGarage(new TrafficSettings { NrOfVehicles = 7 }, quality),
                LoadTrafficStep.GetNrOfVehiclesTutorial(quality)
            )
        );

    /// <summary>
    /// The weight is a hundredth of the distance up to a limit that lies between 127 and 130.
    /// Beyond it the weight is 0, so such a place isn't chosen.
    /// </summary>
    [Theory]
    [InlineData(50, .5f)]
    [InlineData(127, 1.27f)]
    [InlineData(130, 0)]
    public void FarPlacesWeighMoreUnlessTheCarWouldSoonBeRemoved(float distance, float weight) =>
        Assert.Equal(weight, TrafficDelegates.WeightOf(distance, new TrafficSettings()), 3);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ARammedCarLeavesTheTrafficAndBlocksItsLaneUntilItIsClearedOrTowedAway(bool isCleared)
    {
        using var street = new Street();
        var traffic = street.Map.Traffic;
        street.Host.StepFor(1);
        // The victim needs road behind it for the run-up of 20 and some ahead to be pushed along.
        // It is under 5 long, and its length later tells its wreck from other obstacles.
        var victim = traffic.Vehicles.First(vehicle => vehicle is { Lane.Road.Kind.IsMotorway: false, Along: > 35, Remaining: > 30, Length: < 5 });
        // Held for five seconds so that it has come to rest before its place is taken as the
        // target.
        victim.IsHeld = true;
        street.Host.StepFor(5);
        // The wanted number is set to the present one, so that no vehicle is added while the scene
        // is prepared.
        traffic.Options.VehicleCount = traffic.Vehicles.Count;
        var (place, heading) = victim.Pose;
        // Arrive first: a leap from far away brings new traffic.
        street.Throw(place - heading * 20, place, 0);
        street.Host.StepFor(.2f);
        // Copied to a list first, because removing a vehicle changes the collection that is being
        // read.
        foreach (var other in traffic.Vehicles.Where(other => other != victim).ToList())
            traffic.Remove(other);
        traffic.Options.VehicleCount = 1;

        Tag? hit = null;
        // Keeps the first tag that a collision brings; later bumps against kerbs or walls don't
        // overwrite it.
        street.Car.Collided += collision => hit ??= collision.Other?.Tag;
        street.Throw(place - heading * 20, place, 20);
        street.Host.StepFor(4);
        Assert.Equal(Tag.TrafficVehicle, hit);
        Assert.DoesNotContain(victim, traffic.Vehicles);
        Assert.InRange(Vector3.Distance(Assert.Single(traffic.Obstacles, obstacle => obstacle.Length == victim.Length).Position, place), .5f, 35);
        // Above .95 the wreck leans by less than about 18 degrees.
        Assert.True(
            street.Host.World.FindAll<TrafficBody>().Single(body => body.IsWreck).Transform.Up.Y > .95f,
            "It has been lifted off its wheels."
        );

        // The wreck goes either at once, when the area is cleared, or by itself within 35 more
        // seconds.
        if (isCleared)
            TrafficManager.Instance.ClearTrafficOnArea(place, 50);
        else
            street.Host.StepFor(35);
        Assert.DoesNotContain(traffic.Obstacles, obstacle => obstacle.Length == victim.Length);
        Assert.DoesNotContain(street.Host.World.FindAll<TrafficBody>(), body => body.IsWreck);
    }

    [Fact]
    public void AZoneNoticesTrafficAndCanLockIt()
    {
        using var street = new Street();
        var zone = street
            .Host.World.Create("Zone", at: street.Car.Transform.Pose)
            .Add(new TriggerZone { Shape = new SphereCollider(40), Notices = Layers.TrafficVehicle });
        Assert.True(street.Host.StepUntil(() => zone.Inside.Any(IsDriving), 120));
        var body = zone.Inside.First(IsDriving).GetRequired<TrafficBody>();
        // The lock must bring the car to a stop within six seconds, and taking it off must let it
        // drive on, which may take longer if others stand in front.
        body.Lock();
        street.Host.StepFor(6);
        Assert.Equal(0, body.Vehicle.Speed, 1);
        body.RemoveTheLock();
        Assert.True(street.Host.StepUntil(() => body.Vehicle.Speed > 1, 90));

        // An object without a traffic body gives null here, and null > 4 is false, so it is passed
        // over.
        static bool IsDriving(SceneObject car) => car.Get<TrafficBody>()?.Vehicle.Speed > 4;
    }
}
