namespace Movaria.Engine.Scenes;

/// <summary>An object is on one layer; a mask is several of them joined with <c>|</c>.</summary>
[Flags]
public enum Layers : uint
{
    None = 0,
    Default = 1u << 0,
    Effects = 1u << 1,
    IgnoreRaycast = 1u << 2,
    Roads = 1u << 3,
    Water = 1u << 4,
    Interface = 1u << 5,
    Character = 1u << 6,
    Vehicle = 1u << 7,
    TrafficVehicle = 1u << 8,
    CarCollider = 1u << 9,
    CarExterior = 1u << 10,
    CarInterior = 1u << 11,
    Photo = 1u << 12,
    Livery = 1u << 13,
    Windshield = 1u << 14,
    Props = 1u << 15,
    All = uint.MaxValue,
}

/// <summary>What an object is to the rules of the game; an object has one tag.</summary>
public enum Tag : byte
{
    None,
    Player,
    Vehicle,
    TrafficVehicle,
    Pedestrian,
    MainCamera,
    SpawnPoint,
    IgnoreRules,
    Road,
    Trailer,
    TopCamera,
    TrafficLightsRed,
    Body,
}
