namespace Movaria.Traffic.Trams;

/// <summary>The trams that run on every line.</summary>
public static class TramTypes
{
    /// <summary>The long one that people take to work: it stops at each shelter.</summary>
    public static readonly VehicleType City = new()
    {
        Name = "tram",
        Length = 22.5f,
        Cars = 3,
        Width = 2.4f,
        Wheelbase = 4.2f,
        FrontOverhang = 1.6f,
        TopSpeed = Tram.MaxSpeed,
        Acceleration = Tram.AccelerateSpeed,
        Braking = Tram.BrakeSpeed,
        StopsForPassengers = true,
    };

    /// <summary>An old motor car with its trailer, which shows visitors the town without a stop.</summary>
    public static readonly VehicleType Heritage = new()
    {
        Name = "heritage tram",
        Length = 17,
        Cars = 2,
        Width = 2.2f,
        Wheelbase = 4.2f,
        FrontOverhang = 2,
        TopSpeed = 20,
        Acceleration = Tram.AccelerateSpeed,
        Braking = Tram.BrakeSpeed,
    };

    public static readonly IReadOnlyList<VehicleType> All = [City, Heritage];
}
