/*
 * Joins a list read from the assets with marks kept in the preferences: the list says which maps
 * and cars count as new, and a stored mark takes the label away again. The Set methods write under
 * the same keys that the Display methods read. A vehicle type needs no list: it is new until its
 * mark is set.
 */
using System.Text.Json.Serialization;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Maps;

/// <summary>Which maps and kinds of vehicle carry a "new" mark, until they have been played.</summary>
public sealed class NewItemsHolder(Assets assets, Preferences preferences)
{
    public IReadOnlyList<string> NewCarsIds => Items.NewCarsIds;

    private NewItems Items => assets.Get<NewItems>("menus/new-items");

    /// <summary>
    /// The preferences keep marks under this text: in another form it would miss those already
    /// stored, and played maps would look new again.
    /// </summary>
    public static string GetMapKey(GameStateID gameMode, VehicleType vehicleType, string mapId) => $"MapPlayed_{gameMode}_{vehicleType}_{mapId}";

    public static string GetVehicleTypeKey(GameStateID gameMode, VehicleType vehicleCategory) => $"{gameMode}_{vehicleCategory}_played";

    public void SetMapPlayed(GameStateID gameMode, VehicleType vehicleType, string mapId) =>
        preferences.Set(GetMapKey(gameMode, vehicleType, mapId), 1);

    public void SetVehicleCategoryPlayed(GameStateID gameMode, VehicleType vehicleCategory) =>
        preferences.Set(GetVehicleTypeKey(gameMode, vehicleCategory), 1);

    /// <summary>
    /// Contains compares records by value, so mode, vehicle type and map must all match one entry.
    /// </summary>
    public bool DisplayNewMapLabel(GameStateID gameMode, string mapId, VehicleType vehicleType) =>
        Items.NewMapsIds.Contains(new NewMap(gameMode, vehicleType, mapId)) && preferences.Get(GetMapKey(gameMode, vehicleType, mapId), 0) == 0;

    public bool DisplayNewVehicleType(GameStateID gameMode, VehicleType vehicleCategory) =>
        preferences.Get(GetVehicleTypeKey(gameMode, vehicleCategory), 0) == 0;

    /// <summary>
    /// Seen is stored as 0, so the default for an unseen car must lie below it.
    /// </summary>
    public bool DisplayNewCarLabel(string carId) => NewCarsIds.Contains(carId) && preferences.Get($"NewCarSeen {carId}", -1) < 0;

    public void SetCarSeen(string carId)
    {
        if (DisplayNewCarLabel(carId))
            preferences.Set($"NewCarSeen {carId}", 0);
    }

    private sealed record NewMap(
        [property: JsonConverter(typeof(JsonStringEnumConverter))] GameStateID GameMode,
        [property: JsonConverter(typeof(JsonStringEnumConverter))] VehicleType VehicleType,
        string MapId
    );

    private sealed record NewItems(string[] NewCarsIds, NewMap[] NewMapsIds);
}
