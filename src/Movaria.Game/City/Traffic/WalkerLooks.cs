using System.Text;
using Movaria.People;
using Movaria.People.Animation.Clips;
using Movaria.People.Figure;
using Movaria.People.Outfit;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Traffic;

/// <summary>
/// The different people of the streets. They are made behind the game, one after the other, and read from the cache
/// ever after: nobody waits for them.
/// </summary>
public sealed class WalkerLooks(Assets assets, Cache cache, Dispatcher dispatcher)
{
    public const int Count = 16;

    private readonly List<WalkerLook> _ready = [];
    private Task? _making;

    public IReadOnlyList<WalkerLook> Ready => _ready;

    /// <summary>Making them costs a minute of processor time, too much for a run that can't keep them.</summary>
    public Task Make() => _making ??= cache.IsKept ? MakeAll() : Task.CompletedTask;

    private async Task MakeAll()
    {
        var wardrobe = await dispatcher.InBackground(() => assets.Read<GarmentDesign[]>("people/wardrobe"));
        var builder = new CharacterBuilder(wardrobe);
        var clips = new Dictionary<BodyType, ClipLibrary>();
        for (int number = 0; number < Count; number++)
            _ready.Add(await dispatcher.InBackground(() => Make(Passersby.Invent(number, builder.Wardrobe))));

        WalkerLook Make(CharacterRecord person)
        {
            string inputs = Encoding.UTF8.GetString(Json.Write((CharacterFile.Version, person, wardrobe)));
            var model = CharacterFile.Read(cache.Get("person", inputs, () => CharacterFile.Write(builder.Build(person))));
            if (!clips.TryGetValue(person.Body, out var library))
                clips[person.Body] = library = new ClipLibrary(model.Skeleton);
            return new WalkerLook(model, library);
        }
    }
}
