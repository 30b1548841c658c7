using System.Text.Json;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Engine.Window;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks;
using SkiaSharp;

namespace Movaria.Game.Garage.Carousel;

/// <summary>
/// An icon of each car as it leaves the factory, or as the player has made it. Icons are drawn in the background, one
/// at a time, and cached on disk.
/// </summary>
public sealed class DefaultCarIcons(
    CarDesigns designs,
    VehicleTuningController tuning,
    OwnedCarInstanceResolver ownedCars,
    Cache cache,
    Dispatcher dispatcher,
    Display display
) : IDisposable
{
    private static readonly SKImageInfo Format = new(336, 148, SKColorType.Rgba8888, SKAlphaType.Premul);

    private readonly Dictionary<string, (CarDesign Car, SKImage Image)> _carIcons = [];
    private readonly Stack<(string Name, CarDesign Car, Action<SKImage> Show)> _wishes = [];

    public bool IsBusy { get; private set; }

    /// <summary>Calls back at once or later; never in a game that nobody sees.</summary>
    public void GetIcon(string carId, Action<SKImage> show) => Ask(carId, designs.Get(carId), show);

    /// <summary>The same for one of the player's cars, as he has made it; a new look replaces the picture of the old one.</summary>
    public void GetOwnIcon(SelectedCarContext car, Action<SKImage> show) => GetOwnIcon(car.GetTuningKey()!, tuning.AsSaved(car), show);

    /// <summary>The same in a given look.</summary>
    public void GetOwnIcon(string name, CarDesign look, Action<SKImage> show) => Ask($"own-{name}", look, show);

    /// <summary>What the player has driven: his own car, or one that was lent to him.</summary>
    public void GetDrivenIcon(string vehicleId, Action<SKImage> show)
    {
        var selected = ownedCars.ResolveSelectedCar();
        if (selected.baseCarId == CarsManager.GetCarIdFromBodyKit(vehicleId))
            GetOwnIcon(selected, show);
        else
            GetIcon(vehicleId, show);
    }

    /// <summary>Another player's car, as he has made it if that is known.</summary>
    public void GetOthersIcon(string carId, CarDesign? look, Action<SKImage> show)
    {
        if (look is null)
            GetIcon(carId, show);
        else
            Ask($"others-{carId}", look, show);
    }

    /// <summary>Makes these before they are asked for, the first one first.</summary>
    public void Prepare(IEnumerable<string> carIds)
    {
        foreach (string carId in carIds.Reverse())
            GetIcon(carId, static _ => { });
    }

    /// <summary>Empties the memory. Who still shows an icon keeps it; the others come back from the disk.</summary>
    public void Discard() => _carIcons.Clear();

    public void Dispose()
    {
        foreach (var icon in _carIcons.Values)
            icon.Image.Dispose();
    }

    private static string LookOf(CarDesign car) => JsonSerializer.Serialize(car);

    private void Ask(string name, CarDesign car, Action<SKImage> show)
    {
        if (!display.IsEverSeen)
            return;
        if (Kept(name, car) is { } icon)
        {
            show(icon);
            return;
        }

        _wishes.Push((name, car, show));
        if (!IsBusy)
            Serve().Forget();
    }

    private SKImage? Kept(string name, CarDesign car) =>
        _carIcons.TryGetValue(name, out var icon) && (ReferenceEquals(icon.Car, car) || LookOf(icon.Car) == LookOf(car)) ? icon.Image : null;

    // The newest wish first: the older ones may have been scrolled past.
    private async Task Serve()
    {
        IsBusy = true;
        try
        {
            while (_wishes.TryPop(out var wish))
            {
                if (Kept(wish.Name, wish.Car) is null)
                    _carIcons[wish.Name] = (wish.Car, await dispatcher.InBackground(() => Make(wish.Name, wish.Car)));
                wish.Show(_carIcons[wish.Name].Image);
            }
        }
        finally
        {
            IsBusy = false;
        }
    }

    private SKImage Make(string name, CarDesign car) =>
        SKImage.FromPixelCopy(
            Format,
            cache.Get($"car-icon-{name}", $"{CarSketch.Version} {Format.Size} {LookOf(car)}", () => CarSketch.Draw(car, Format.Width, Format.Height))
        );
}
