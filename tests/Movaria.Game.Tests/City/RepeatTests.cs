namespace Movaria.Game.Tests.City;

public sealed class RepeatTests
{
    [Fact]
    public void ADriveTakesTheSameCourseWhetherOrNotAnotherHasComeFirst() => Assert.Equal(Drive(), Drive());

    /// <summary>Through whatever stands at the kerb, so that collisions have their say.</summary>
    private static (long Frame, Pose Car, Vector3 Traffic) Drive()
    {
        using var street = new Street();
        var car = street.Car.Transform;
        street.Throw(car.Position, car.Position + car.Forward + car.Right / 3, 20);
        street.Host.StepFor(4);
        return (street.Host.Time.Frame, car.Pose, street.Map.Traffic.Vehicles[^1].Pose.Position);
    }
}
