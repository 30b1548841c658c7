namespace Movaria.Game.Looks.Paint;

/// <summary>
/// How smooth a surface of a car is and what colour it has, on the road and in the garage. A part of a
/// <see cref="VehicleMaterialSetupHolder"/>.
/// </summary>
public record VehicleMaterialSetup
{
    public float GameplaySmoothness { get; init; }

    public float GarageSmoothness { get; init; }

    public Vector3 GameplayColor { get; init; }

    public Vector3 GarageColor { get; init; }

    public float SetSmoothness(bool isGameplay) => isGameplay ? GameplaySmoothness : GarageSmoothness;

    public Vector3 SetColor(bool isGameplay) => isGameplay ? GameplayColor : GarageColor;
}

/// <summary>The cabin also has a colour of its reflections.</summary>
public sealed record VehicleInteriorMaterialSetup : VehicleMaterialSetup
{
    public Vector3 GameplaySpecular { get; init; }

    public Vector3 GarageSpecular { get; init; }

    public Vector3 SetSpecular(bool isGameplay) => isGameplay ? GameplaySpecular : GarageSpecular;
}

/// <summary>
/// What one kind of surface looks like in each light and weather. The cars of the game need none, since the renderer
/// lights their materials; it is for a car whose materials are made for one light only.
/// </summary>
public sealed record VehicleMaterialSetupHolder
{
    public required VehicleMaterialSetup DayClear { get; init; }

    public required VehicleMaterialSetup NightClear { get; init; }

    public required VehicleMaterialSetup DayRainy { get; init; }

    public required VehicleMaterialSetup NightRainy { get; init; }

    public required VehicleInteriorMaterialSetup InteriorDayClear { get; init; }

    public required VehicleInteriorMaterialSetup InteriorNightClear { get; init; }

    public bool IsGlass { get; init; }

    public VehicleMaterialSetup GetMaterialSetup(bool day, bool clear) =>
        (day, clear) switch
        {
            (true, true) => DayClear,
            (true, false) => DayRainy,
            (false, true) => NightClear,
            _ => NightRainy,
        };

    public VehicleInteriorMaterialSetup GetInteriorMaterialSetup(bool day) => day ? InteriorDayClear : InteriorNightClear;
}
