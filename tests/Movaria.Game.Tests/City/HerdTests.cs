using Movaria.Game.City.Ambient;
using Movaria.Game.City.Herds;

namespace Movaria.Game.Tests.City;

public class HerdTests
{
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 3, 5)]
    [InlineData(2, 8, 10)]
    [InlineData(3, 8, 10)]
    public void TheQualityDecidesHowManyAnimalsThereAre(int quality, float least, float most) =>
        Assert.Equal(new Vector2(least, most), HerdSpawner.SizeAt(quality));

    [Fact]
    public void WhatIsFarOffRests()
    {
        using var street = new Street();
        var home = street.Host.World.Create("Mill", at: street.Car.Transform.Pose);
        var wheel = home.AddChild("Wheel");
        var animator = wheel.Add(new Turning());
        wheel.Add(new AnimatorActivatorTarget { Animator = animator });
        home.Add(new DistanceBasedActivator());

        home.Transform.Position = street.Car.Transform.Position + Vector3.UnitX * 50.5f;
        street.Host.StepFor(2.5f);
        Assert.False(animator.Enabled);
        home.Transform.Position = street.Car.Transform.Position + Vector3.UnitX * 49;
        street.Host.StepFor(2.5f);
        Assert.True(animator.Enabled);
    }

    private sealed class Turning : Component;
}
