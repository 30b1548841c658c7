using Movaria.Cars;
using Movaria.Game.Cars;
using Movaria.Game.Looks.Parts;
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Lists;

/// <summary>The icons of the tiles, drawn in the background, one category after the other, on a second copy of the car.</summary>
public sealed class PartIcons(Dispatcher dispatcher)
{
    private Studio? _studio;
    private string _wanted = "";
    private Task _last = Task.CompletedTask;

    public event Action? Drawn;

    /// <summary>Null until it is drawn.</summary>
    public SKImage? Find(string id) => _studio?.Images.GetValueOrDefault(id);

    public void AskForParts(CarVariation car, IReadOnlyList<CarPartData> parts) =>
        Ask(car, parts[0].AnchorId, workshop => PartSketches.OfParts(workshop, car.Kit?.Parts ?? car.Design.Parts, parts));

    public void AskForKits(CarVariation car, IReadOnlyList<CarVariation> kits) =>
        Ask(car, AnchorNames.BODY_KITS_ANCHOR, workshop => PartSketches.OfKits(workshop, kits));

    private void Ask(CarVariation car, string category, Func<Workshop, Dictionary<string, SKImage>> draw)
    {
        if (_studio?.Car != car)
            _studio = new Studio(car);
        _wanted = category;
        if (_studio.Categories.Add(category))
            (_last = Draw(_studio, category, _last, draw)).Forget();
    }

    private async Task Draw(Studio studio, string category, Task before, Func<Workshop, Dictionary<string, SKImage>> draw)
    {
        // One workshop serves one at a time; what the player has left by its turn waits until it is asked for again.
        await Task.WhenAny(before);
        if (studio != _studio || category != _wanted)
        {
            studio.Categories.Remove(category);
            return;
        }

        foreach (var (id, image) in await dispatcher.InBackground(() => draw(studio.Workshop.Value)))
            studio.Images[id] = image;
        Drawn?.Invoke();
    }

    private sealed record Studio(CarVariation Car)
    {
        public Lazy<Workshop> Workshop { get; } = new(() => new Workshop(Car.Design));
        public HashSet<string> Categories { get; } = [];
        public Dictionary<string, SKImage> Images { get; } = [];
    }
}
