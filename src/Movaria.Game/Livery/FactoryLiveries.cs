using System.Text.Json.Nodes;

namespace Movaria.Game.Livery;

/// <summary>What some cars leave the factory with: for each a file in <c>content/cars/liveries</c>, named like the car.</summary>
public sealed class FactoryLiveries(Assets assets)
{
    private const string Folder = "cars/liveries";

    private readonly Dictionary<string, string?> _byCar = assets
        .AddressesIn(Folder)
        .ToDictionary(address => Path.GetFileName(address), _ => (string?)null);

    /// <summary>The livery's text; null for a car that comes without.</summary>
    public string? Find(string carId)
    {
        if (!_byCar.TryGetValue(carId, out string? livery) || livery is not null)
            return livery;

        string address = $"{Folder}/{carId}";
        try
        {
            return _byCar[carId] = assets.Read<JsonObject>(address).ToJsonString();
        }
        catch (InvalidDataException fault)
        {
            assets.LeaveOut(address, fault);
            _byCar.Remove(carId);
            return null;
        }
    }
}
