using System.Text;
using Movaria.People;
using Movaria.People.Outfit;

namespace Movaria.Game.City.Traffic;

/// <summary>
/// Generates people, or reads them from the cache. Slow: call it on a background thread, and drop it afterwards, since
/// it keeps their parts in memory.
/// </summary>
internal sealed class KeptPeople
{
    private readonly Cache _cache;
    private readonly GarmentDesign[] _wardrobe;
    private readonly CharacterBuilder _builder;

    public KeptPeople(Assets assets, Cache cache)
    {
        (_cache, _wardrobe) = (cache, WardrobeFile.Read(assets));
        _builder = new CharacterBuilder(_wardrobe);
    }

    public IReadOnlyDictionary<string, GarmentDesign> Wardrobe => _builder.Wardrobe;

    /// <summary>Works beside the game. Making somebody takes all cores for a second, so a level that is being loaded goes first.</summary>
    public async Task<CharacterModel> Get(CharacterRecord person, Dispatcher dispatcher)
    {
        string inputs = await dispatcher.InBackground(() => Encoding.UTF8.GetString(Json.Write((CharacterFile.Version, person, _wardrobe))));
        if (GameHost.Current.Busy.Any && !dispatcher.IsInLockstep && !_cache.Has("person", inputs))
            await Wait.Until(() => !GameHost.Current.Busy.Any, atMost: 120);
        return await dispatcher.InBackground(() =>
            CharacterFile.Read(_cache.Get("person", inputs, () => CharacterFile.Write(_builder.Build(person))))
        );
    }
}
