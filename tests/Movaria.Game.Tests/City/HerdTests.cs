using Movaria.Game.City.Ambient;
using Movaria.Game.City.Herds;
using Movaria.Game.Options;
using Movaria.People.Animals;
using Movaria.Physics.Bodies;
using Movaria.Rendering;

namespace Movaria.Game.Tests.City;

public class HerdTests
{
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 3, 5)]
    [InlineData(2, 8, 10)]
    [InlineData(3, 8, 10)]
    public void TheQualityDecidesHowManyAnimalsThereAre(int quality, float least, float most) =>
        Assert.Equal(new Vector2(least, most), new LevelDetail(quality).Herd);

    [Fact]
    public void WhatIsFarOffRests()
    {
        using var street = new Street();
        var home = street.Host.World.Create("Mill", at: street.Car.Transform.Pose);
        var wheel = home.AddChild("Wheel");
        var animator = wheel.Add(new Turning());
        wheel.Add(new AnimatorActivatorTarget { Animator = animator });
        int plays = 0;
        var hum = wheel.Add(new Voice());
        wheel.Add(new AudioSourceActivatorTarget { Audio = hum, Play = _ => plays++ });
        // The activator comes last, when the targets below it are already in place. No step runs
        // until the mill has been moved away from the car.
        home.Add(new DistanceBasedActivator());

        // The limit lies between 49 and 50.5 m. Coming within it must switch both targets on and
        // call Play once, not repeatedly over the five seconds.
        home.Transform.Position = street.Car.Transform.Position + Vector3.UnitX * 50.5f;
        street.Host.StepFor(2.5f);
        Assert.Equal((false, false, 0), (animator.Enabled, hum.Enabled, plays));
        home.Transform.Position = street.Car.Transform.Position + Vector3.UnitX * 49;
        street.Host.StepFor(5);
        Assert.Equal((true, true, 1), (animator.Enabled, hum.Enabled, plays));
    }

    [Fact]
    public void AHerdGoesWhereThereIsRoomAndRunsWhenScared()
    {
        using var street = new Street();
        var home = street.Host.World.Create("Herd", at: street.Car.Transform.Pose);
        var herd = home.Add(new HerdController { Holder = home });
        var animals = Enumerable.Range(0, 10).Select(i => home.AddChild($"{i}").Add(new Calf())).ToList();
        animals.ForEach(herd.AddToHerd);

        // The area is too small for ten animals, so at least one must be left without a
        // destination.
        var room = home.Add(new PositionFinder { AreaCollider = new BoxCollider(new Vector3(2, 2, 3)) });
        herd.MoveTowardsDestination(room, new Vector2(1.6f, 1.9f));
        int moved = animals.Count(animal => animal.IsWalking);
        Assert.InRange(moved, 1, 9);
        // The speed goes only to those that found room; the others must not be given one from this
        // range.
        Assert.Equal(moved, animals.Count(animal => animal.Speed is >= 1.6f and <= 1.9f));

        // Scaring reaches the whole herd, including the animals that stood still.
        herd.Scare(3.7f, 4.4f);
        Assert.All(animals, animal => Assert.InRange(animal.Speed, 3.7f, 4.4f));
    }

    [Fact]
    public void AnAnimalStopsBeforeACarButWalksOnWhenOneTouchesItsSide()
    {
        using var street = new Street();
        street.TakeAwayTheTraffic();
        var renderer = street.Host.Get<Renderer>();
        // The models have to be defined with the renderer before one is asked for.
        AnimalModel.Define(renderer);
        var model = AnimalModel.Of(Species.All["sheep"]);
        var look = renderer.AddModel(model.Looks[0]);
        var herd = street.Host.World.Create("Herd").Add(new HerdController { Holder = street.Host.World.Create("Animals") });
        // The road is closed to all who aren't on it yet.
        herd.HoldsBack = _ => true;
        var car = street.Car;
        float nose = car.Design.Size.NoseZ;
        // Both places are in the car's own coordinates. One sheep starts 0.4 m beyond the nose and
        // already within the car's width, the other 4 m to the side, level with the car's middle.
        var (touched, before) = (Send(new(-0.5f, 0, nose + 0.4f)), Send(new(-4, 0, 0)));

        street.Host.StepFor(12);
        // The first must have crossed to about x = 6. The second has the same goal but the car in
        // between, so it must still be on its own side.
        Assert.InRange(car.Transform.ToLocal(touched.Position).X, 5, 7);
        Assert.InRange(car.Transform.ToLocal(before.Position).X, -5, -1.5f);

        HerdAnimal Send(Vector3 place)
        {
            var home = herd.Holder.AddChild("Sheep", at: new Pose(car.Transform.ToWorld(place), Quaternion.Identity));
            var animal = HerdAnimal.AddTo(home, herd, model, look);
            // Only X changes, so the way leads straight across the car's width.
            animal.SetDestination(car.Transform.ToWorld(place with { X = 6 }));
            return animal;
        }
    }

    private sealed class Calf : Component, IHerdAnimal
    {
        /// <summary>
        /// Front and back legs share one point, so a calf has no length when room is sought for it.
        /// </summary>
        public Vector3 FrontLegsPosition => Position;

        public Vector3 BackLegsPosition => Position;

        public Vector3 Position => Transform.Position;

        public bool IsWalking { get; private set; }

        public float Speed { get; private set; }

        public void SetDestination(Vector3 destination) => IsWalking = true;

        public void SetXRotation(float xRotation) { }

        public void SetSpeed(float speed) => Speed = speed;
    }

    private sealed class Turning : Component;
}
