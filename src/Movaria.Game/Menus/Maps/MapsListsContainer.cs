using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

/// <summary>Which maps each game mode has, in the order of their cards; damaged ones are left out.</summary>
public sealed record MapsListsContainer
{
    public required UIMapCardData[] Maps { get; init; }

    public required Dictionary<GameStateID, string[]> MappedMaps { get; init; }

    public static MapsListsContainer From(Assets assets)
    {
        var lists = assets.Get<MapsListsContainer>("menus/maps");
        var sound = Array.FindAll(lists.Maps, map => !assets.LeftOut.ContainsKey($"maps/{map.MapName}"));
        // Without any map the choice stays as it is: loading one says what is wrong.
        return sound.Length == 0 ? lists : lists with { Maps = sound };
    }

    public UIMapCardData? GetMapData(string mapName) => Array.Find(Maps, map => map.MapName == mapName);

    public IReadOnlyList<UIMapCardData> GetMapsList(GameStateID mode) =>
        [.. MappedMaps.GetValueOrDefault(mode, []).Select(GetMapData).OfType<UIMapCardData>()];
}
