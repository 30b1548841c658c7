using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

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
