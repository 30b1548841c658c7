using Movaria.People;
using Movaria.People.Animation.Clips;
using Movaria.People.Figure;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City.Traffic;

/// <summary>
/// The different people of the streets. They are generated in the background, one after the other, and cached on disk:
/// nobody waits for them.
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
        var people = await dispatcher.InBackground(() => new KeptPeople(assets, cache));
        var clips = new Dictionary<BodyType, ClipLibrary>();
        for (int number = 0; number < Count; number++)
        {
            var person = Passersby.Invent(number, people.Wardrobe);
            var model = await people.Get(person, dispatcher);
            if (!clips.TryGetValue(person.Body, out var library))
                clips[person.Body] = library = await dispatcher.InBackground(() => new ClipLibrary(model.Skeleton));
            _ready.Add(new WalkerLook(model with { IsOfTheCrowd = true }, library));
        }
    }
}
