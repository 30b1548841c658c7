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

/// <summary>Which maps each game mode has, in the order of their cards.</summary>
public sealed record MapsListsContainer
{
    public required UIMapCardData[] Maps { get; init; }

    public required Dictionary<GameStateID, string[]> MappedMaps { get; init; }

    public static MapsListsContainer From(Assets assets) => assets.Get<MapsListsContainer>("menus/maps");

    public UIMapCardData? GetMapData(string mapName) => Array.Find(Maps, map => map.MapName == mapName);

    public IReadOnlyList<UIMapCardData> GetMapsList(GameStateID mode) =>
        [.. MappedMaps.GetValueOrDefault(mode, []).Select(GetMapData).OfType<UIMapCardData>()];
}
