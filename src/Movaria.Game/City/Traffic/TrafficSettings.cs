namespace Movaria.Game.City.Traffic;

/// <summary>How busy a map is, and how far from the player its traffic lives.</summary>
public sealed record TrafficSettings
{
    public const string GENERAL_TRAFFIC_CONFIGURATION_PATH = "Traffic_Settings/General_Settings.asset";
    public const string GARAGE_TRAFFIC_CONFIGURATION_PATH = "Traffic_Settings/Garage_Settings.asset";

    /// <summary>At full density.</summary>
    public int NrOfVehicles { get; init; } = 1;

    /// <summary>People on foot for each vehicle.</summary>
    public float WalkersPerVehicle { get; init; } = .7f;

    public float MinDistanceToAdd { get; init; } = 100;

    public float DistanceToRemove { get; init; } = 150;

    /// <summary>In seconds; -1 leaves the junctions their own times.</summary>
    public float YellowLightTime { get; init; } = -1;

    /// <inheritdoc cref="YellowLightTime"/>
    public float GreenLightTime { get; init; } = -1;
}
