using Movaria.Game.City.Traffic;
using Movaria.People;

namespace Movaria.Game.Cockpit;

/// <summary>What the player's driver looks like. He is generated once, in the background, and cached on disk.</summary>
public sealed class DriverLook(Assets assets, Cache cache, Dispatcher dispatcher)
{
    private Task? _making;

    public CharacterModel? Model { get; private set; }

    /// <summary>A run that can't keep him does without.</summary>
    public Task Make() => _making ??= cache.IsKept ? MakeNow() : Task.CompletedTask;

    private async Task MakeNow()
    {
        var (people, driver) = await dispatcher.InBackground(() => (new KeptPeople(assets, cache), assets.Read<CharacterRecord>("people/driver")));
        Model = await people.Get(driver, dispatcher);
    }
}
