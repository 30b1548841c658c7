using Movaria.Game.Driving;

namespace Movaria.Game.Garage;

/// <summary>The few cars that are built ahead in the background, because the player may ask for them next.</summary>
internal sealed class PreparedCars(CarFactory factory)
{
    private readonly Dictionary<string, Task<CarBlueprint>> _cars = [];

    public bool AreReady => _cars.Values.All(car => car.IsCompleted);

    /// <summary>A blueprint serves one car, so it is handed out once.</summary>
    public Task<CarBlueprint> Take(string address) => _cars.Remove(address, out var prepared) ? prepared : factory.Prepare(address);

    /// <summary>Begins these and lets go of all others, but for the one that is about to be taken.</summary>
    public void Keep(IReadOnlyCollection<string> addresses, string wanted)
    {
        foreach (string unwanted in _cars.Keys.Except([.. addresses, wanted]).ToList())
            Take(unwanted).Forget();
        foreach (string address in addresses.Except(_cars.Keys).ToList())
            _cars[address] = factory.Prepare(address);
    }
}
