using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

/// <summary>A map as the menus offer it.</summary>
public sealed record UIMapCardData
{
    /// <summary>The map's id, which is also its scene.</summary>
    public required string MapName { get; init; }

    /// <summary>The key of its name; with "_NOTE" that of a sentence about it.</summary>
    public required string LocalizedStringMapName { get; init; }

    /// <summary>False shows it as coming soon.</summary>
    public bool Available { get; init; } = true;

    public string Thumbnail => PictureAt(DayTime.Day);

    public string PictureAt(DayTime dayTime) => $"menus/maps/{MapName}-{dayTime}";
}
