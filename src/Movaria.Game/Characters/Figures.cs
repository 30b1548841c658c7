using Movaria.Game.Characters.Catalogue;
using Movaria.Game.City.Traffic;
using Movaria.People;
using Movaria.People.Animation.Acts;
using Movaria.People.Figure;
using Movaria.People.Outfit;
using SkiaSharp;

namespace Movaria.Game.Characters;

/// <summary>
/// Makes the player's characters, in the background. Who looks as before comes from the cache on disk; a run that
/// can't keep them does without.
/// </summary>
public sealed class Figures(Assets assets, Cache cache, Dispatcher dispatcher)
{
    private const string Kind = "driver";
    private const int MostTried = 30;

    private readonly Dictionary<BodyType, Task<Repertoire>> _acts = [];
    private readonly Dictionary<string, CharacterModel> _tried = [];
    private Task<KeptPeople>? _tailors;
    private PersonMaker? _dyer;

    /// <summary>What the player waits for; pictures come after it.</summary>
    private Task _urgent = Task.CompletedTask;

    /// <summary>Held while clothes are tried on: fitted garments stay in memory, so that a change takes a moment only.</summary>
    public Holds Fitting { get; } = new();

    /// <param name="isTryOn">Not worth a place on the disk.</param>
    /// <returns>Null in a run without a cache.</returns>
    public async Task<CharacterModel?> Get(CharacterRecord person, bool isTryOn)
    {
        if (!cache.IsKept)
            return null;

        string key = $"{person.Name} {string.Join(' ', person.Outfit.Select(worn => worn.Id))}";
        if (isTryOn && _tried.TryGetValue(key, out var before))
            return before with { Dyes = DyesOf(person) };

        var tailors = await Tailors();
        if (!isTryOn)
            return await tailors.Get(person, dispatcher, Kind);

        var making = dispatcher.InBackground(() => tailors.Maker.BuildTryOn(person));
        _urgent = making;
        var tried = await making;
        if (_tried.Count >= MostTried)
            _tried.Clear();
        return Fitting.Any ? _tried[key] = tried : tried;
    }

    /// <summary>Cuts to size what somebody wears who is going to try on other things: the first of them then comes as soon as the rest.</summary>
    public async Task FitAhead(CharacterRecord person)
    {
        if (!cache.IsKept)
            return;

        var tailors = await Tailors();
        await (_urgent = dispatcher.InBackground(() => tailors.Maker.Prepare(person)));
    }

    /// <summary>By material slot; costs next to nothing.</summary>
    public IReadOnlyDictionary<string, Dye> DyesOf(CharacterRecord person) => (_dyer ??= new PersonMaker(WardrobeFile.Read(assets))).DyesOf(person);

    /// <summary>Draws an outfit. It is cut to size on the way, so that it can be tried on at once.</summary>
    /// <returns>Null in a run without a cache.</returns>
    public async Task<SKImage?> Sketch(CharacterRecord person, OutfitCategory category)
    {
        if (!cache.IsKept)
            return null;

        var tailors = await Tailors();
        while (!_urgent.IsCompleted)
            await Task.WhenAny(_urgent);
        return await dispatcher.InBackground(() => OutfitSketches.OfOutfit(tailors.Maker, person, category));
    }

    public Task<Repertoire> ActsOf(CharacterModel model, BodyType body)
    {
        if (!_acts.TryGetValue(body, out var acts))
            _acts[body] = acts = dispatcher.InBackground(() => new Repertoire(model.Skeleton));
        return acts;
    }

    private async Task<KeptPeople> Tailors()
    {
        if (!Fitting.Any)
            return await dispatcher.InBackground(() => new KeptPeople(assets, cache));

        if (_tailors is null)
        {
            _tailors = dispatcher.InBackground(() => new KeptPeople(assets, cache));
            Fitting.Changed += Leave;
        }

        return await _tailors;

        void Leave(bool isFitting)
        {
            if (isFitting)
                return;
            // The last piece of work holds its result, and through it everything that the tailors have at hand: 80 MB.
            (_tailors, _urgent) = (null, Task.CompletedTask);
            _tried.Clear();
            Fitting.Changed -= Leave;
        }
    }
}
