using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Garage.Carousel;

/// <summary>
/// Fills a carousel with blank cells, to judge its layout without any cars. A developer puts it into a scene; the game never
/// does.
/// </summary>
internal sealed class CarouselFakeFactory : Component
{
    public required CarCarouselView Carousel { private get; init; }

    public required int NumberOfEntries { private get; init; }

    protected override void OnCreated() => Carousel.SetCars([.. Enumerable.Range(0, NumberOfEntries).Select(_ => Blank())], "");

    private static GarageCarEntry Blank() =>
        new()
        {
            entryId = "",
            baseCarId = "",
            displayName = "",
        };
}
