using System.Security.Cryptography;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Saving;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>Tells whether one of the player's cars has been tuned or painted since it went out to a buyer.</summary>
internal static class CarFingerprint
{
    /// <param name="livery">The project that the car wears.</param>
    public static string Of(in MultiplayerCarSaleVehicleIdentity car, string? livery, PersistentDataManager saves, LiveryPersistence liveries)
    {
        string?[] keys =
            car.Kind == MultiplayerCarSaleVehicleKind.CustomInstance
                ? [car.InstanceId]
                : [car.BaseCarId, VisualTuningPersistenceKeyResolver.PresetIdOf(car.BaseCarId!), car.VariationId];
        var (looks, upgrades) = (saves.GetData<CarsTuningData>(), saves.GetData<CarsPerformanceData>().Data);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (string key in keys.OfType<string>())
        {
            Add(looks.Data.GetValueOrDefault(key));
            Add(looks.SelectedBodyKits.GetValueOrDefault(key));
            Add(looks.SuspensionStates.GetValueOrDefault(key));
            Add(upgrades.GetValueOrDefault(key));
        }

        Add(livery is not null && liveries.TryLoadJson(livery, out string? json) ? json : null);
        return Convert.ToHexString(hash.GetHashAndReset());

        void Add<T>(T part) => hash.AppendData(Json.Write(part));
    }
}
