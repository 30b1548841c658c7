using System.Text.Json;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Engine.Window;
using SkiaSharp;

namespace Movaria.Game.Garage.Carousel;

/// <summary>A picture of each car as it leaves the factory. They are drawn beside the game, one at a time, and kept in the cache.</summary>
public sealed class DefaultCarIcons(CarDesigns designs, Cache cache, Dispatcher dispatcher, Display display) : IDisposable
{
    private static readonly SKImageInfo Format = new(336, 148, SKColorType.Rgba8888, SKAlphaType.Premul);

    private readonly Dictionary<string, SKImage> _carIcons = [];
    private readonly Stack<(string CarId, Action<SKImage> Show)> _wishes = [];

    public bool IsBusy { get; private set; }

    /// <summary>Calls back at once or later; never in a game that nobody sees.</summary>
    public void GetIcon(string carId, Action<SKImage> show)
    {
        if (_carIcons.TryGetValue(carId, out var icon))
            show(icon);
        else if (display.IsEverSeen)
        {
            _wishes.Push((carId, show));
            if (!IsBusy)
                Serve().Forget();
        }
    }

    /// <summary>Makes these before they are asked for, the first one first.</summary>
    public void Prepare(IEnumerable<string> carIds)
    {
        foreach (string carId in carIds.Reverse())
            GetIcon(carId, static _ => { });
    }

    public void Dispose()
    {
        foreach (var icon in _carIcons.Values)
            icon.Dispose();
    }

    // The newest wish first: the older ones may have been scrolled past.
    private async Task Serve()
    {
        IsBusy = true;
        try
        {
            while (_wishes.TryPop(out var wish))
            {
                if (!_carIcons.ContainsKey(wish.CarId))
                    _carIcons[wish.CarId] = await dispatcher.InBackground(() => Make(designs.Get(wish.CarId)));
                wish.Show(_carIcons[wish.CarId]);
            }
        }
        finally
        {
            IsBusy = false;
        }
    }

    private SKImage Make(CarDesign car) =>
        SKImage.FromPixelCopy(
            Format,
            cache.Get($"car-icon-{car.Id}", $"{CarSketch.Version} {Format.Size} {JsonSerializer.Serialize(car)}", () =>
                CarSketch.Draw(car, Format.Width, Format.Height)
            )
        );
}
