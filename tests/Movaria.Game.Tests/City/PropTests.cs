/*
 * Drives the player's car into street furniture and parked cars and checks which give way, vanish
 * or come back to their places. Ram picks a prop that stands alone beside a road, throws the car
 * at it through Street and lets 1.2 seconds pass; Moved then measures how far the prop shown is
 * from its home. The test runner builds the class anew for each test, so every test has its own
 * Street, and the constructor empties it of traffic so that no other vehicle does the pushing.
 */
using Movaria.City.Drawing;
using Movaria.Game.City.Effects;
using Movaria.Game.City.Props;

namespace Movaria.Game.Tests.City;

public sealed class PropTests : IDisposable
{
    private readonly Street _street = new();

    public PropTests() => _street.TakeAwayTheTraffic();

    public void Dispose() => _street.Dispose();

    [Fact]
    public void OnlyWhatIsLightOrHitHardGivesWay()
    {
        foreach (var (model, speed, givesWay) in new[] { ("Tree0", 14, false), ("Lamp", 3, false), ("Lamp", 14, true), ("Mailbox", 4, true) })
        {
            var prop = Ram(candidate => candidate.Model == model, speed);
            // Seen from the car, the prop's home is less than 1.8 ahead of its origin, or already
            // behind it: the car has got through to where the prop stood.
            bool isPassed = _street.Car.Transform.ToLocal(prop.Home.Translation).Z < 1.8f;
            // Model and speed stand on both sides only so that a failure names the case it comes
            // from.
            Assert.Equal((model, speed, givesWay, givesWay), (model, speed, Moved(prop) > .3f, isPassed));
        }
    }

    [Fact]
    public void WhatWasHitVanishesAndIsBackWhenThePlayerReturns()
    {
        var lamp = Ram(candidate => candidate.Model == "Lamp", 14);
        Assert.Equal(1, _street.Host.World.Find<PropDebris>()!.InUse);
        _street.Host.StepFor(10);
        Assert.False(lamp.Shown.Visible);

        var far = _street.Map.Places.CarStands.MaxBy(stand => Vector3.Distance(stand.Position, lamp.Home.Translation));
        _street.Throw(far.Position, far.Position + far.Heading, 10);
        _street.Host.StepFor(2);
        Assert.Equal((true, 0), (lamp.Shown.Visible, Moved(lamp)));
    }

    [Fact]
    public void AParkedCarIsShovedAndStandsAgainAfterARestart()
    {
        // Counted before the crash and again after the restart, so that the shoved car neither
        // stays behind as an extra obstacle nor goes missing from the traffic.
        int others = Obstacles();
        var parked = Ram(candidate => candidate.IsCar, 12);
        Assert.InRange(Moved(parked), .3f, 8);
        DynamicLoadrixManager.Instance.PutEverythingBack();
        Assert.Equal(0, Moved(parked));
        Assert.Equal(others, Obstacles());

        int Obstacles() => _street.Map.Traffic.Obstacles.Count(obstacle => !obstacle.IsPlayer);
    }

    [Fact]
    public void APropThatGetsAnotherPlaceStandsThereOnceItIsPutBack()
    {
        var mailbox = Ram(candidate => candidate.Model == "Mailbox", 4);
        var (body, place) = (_street.Host.World.FindAll<DynamicObject>().Single(body => body.Prop == mailbox), mailbox.Shown.Transform.Translation);
        var home = mailbox.Home.Translation + Vector3.UnitX;
        body.UpdateOriginalPositionAndRotation(home, Quaternion.Identity);
        // A new home alone doesn't move the mailbox, which stays where the crash has left it until
        // everything is put back.
        Assert.Equal(place, mailbox.Shown.Transform.Translation);
        DynamicLoadrixManager.Instance.PutEverythingBack();
        Assert.Equal(home, mailbox.Shown.Transform.Translation);
    }

    [Fact]
    public void NothingStirsByItself()
    {
        foreach (var stand in _street.Map.Places.CarStands.Where((_, index) => index % 5 == 0))
        {
            _street.Throw(stand.Position, stand.Position + stand.Heading, 8);
            _street.Host.StepFor(.2f);
            Assert.Empty(
                _street
                    .Host.World.FindAll<DynamicObject>()
                    .Where(body => body.IsLoose)
                    .Select(body => $"{body.Prop!.Model} at {body.Transform.Position}")
            );
        }
    }

    /// <summary>
    /// Measures a point one unit up the prop's own axis, so that tipping over counts as well as
    /// sliding. A lamp that falls flat without leaving its base has moved by about 1.41.
    /// </summary>
    private static float Moved(PlacedProp prop) =>
        Vector3.Distance(Vector3.Transform(Vector3.UnitY, prop.Shown.Transform), Vector3.Transform(Vector3.UnitY, prop.Home));

    /// <summary>From the road, at one that has nothing else around it.</summary>
    private PlacedProp Ram(Func<PlacedProp, bool> fits, float speed)
    {
        var (props, lanes) = (_street.Map.Scene.Props, _street.Map.Network.Index);
        var prop = props.First(candidate =>
            fits(candidate)
            && lanes.Nearest(candidate.Home.Translation, 7) is { Lane.Road.Kind.IsMotorway: false }
            && !props.Any(other =>
                other != candidate && other.Model != "TreeGrate" && Vector3.Distance(other.Home.Translation, candidate.Home.Translation) < 3f
            )
        );
        // Starts 3.8 from the prop, on the side of the nearest lane, and aims at its home, so that
        // the car comes from the road and not through a house.
        var target = prop.Home.Translation;
        var (lane, along, _) = lanes.Nearest(target, 7)!.Value;
        _street.Throw(target + Vector3.Normalize(lane.Curve.At(along) - target) * 3.8f, target, speed);
        _street.Host.StepFor(1.2f);
        return prop;
    }
}
