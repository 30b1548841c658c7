using System.Text;
using Movaria.People;
using Movaria.People.Outfit;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.City.Traffic;

/// <summary>
/// Generates people, or reads them from the cache. Slow: call it on a background thread, and drop it afterwards, since
/// it keeps their parts in memory.
/// </summary>
internal sealed class KeptPeople
{
    private readonly Cache _cache;
    private readonly GarmentDesign[] _wardrobe;

    public KeptPeople(Assets assets, Cache cache)
    {
        (_cache, _wardrobe) = (cache, WardrobeFile.Read(assets));
        Maker = new PersonMaker(_wardrobe);
    }

    public PersonMaker Maker { get; }

    public IReadOnlyDictionary<string, GarmentDesign> Wardrobe => Maker.Wardrobe;

    /// <summary>Works beside the game. Making somebody takes all cores for a second, so a level that is being loaded goes first.</summary>
    /// <param name="kind">Begins the names of the cache's files.</param>
    public async Task<CharacterModel> Get(CharacterRecord person, Dispatcher dispatcher, string kind = "person")
    {
        string inputs = await dispatcher.InBackground(() =>
            Encoding.UTF8.GetString(Json.Write((CharacterFile.Version, person.Uncoloured(), _wardrobe)))
        );
        if (GameHost.Current.Busy.Any && !dispatcher.IsInLockstep && !_cache.Has(kind, inputs))
            await Wait.Until(() => !GameHost.Current.Busy.Any, atMost: 120);
        return await dispatcher.InBackground(() =>
        {
            var model = CharacterFile.Read(_cache.Get(kind, inputs, () => Make(person)), Maker.DyesOf(person));
            KeptForms.Complete([model.Packed], (key, make) => _cache.Get($"{kind}-forms", key, make));
            return model;
        });
    }

    private byte[] Make(CharacterRecord person)
    {
        byte[] file = CharacterFile.Write(Maker.Build(person));
        // Making a crowd leaves hundreds of megabytes of garbage, which .NET would collect much later. This collection runs
        // in the background.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        return file;
    }
}
