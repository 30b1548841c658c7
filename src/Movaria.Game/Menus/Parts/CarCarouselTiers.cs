using Movaria.Game.Cars;
using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>The badge with a car's tier, by which maps and lessons name the car they ask for. Cars outside the ladder have none.</summary>
public sealed class CarCarouselTiers : Element
{
    private static readonly SKColor[] Inks = [Palette.Mist, Palette.Paper, Palette.Go, Palette.Route, Palette.Amber, Palette.Signal];

    private readonly Strings _strings;
    private int _tier;

    public CarCarouselTiers(Strings strings, CarCategory category = CarCategory.Default)
    {
        (_strings, Name, Visible) = (strings, "Tier", false);
        SetTier(category);
    }

    public void SetTier(string carName) => SetTier(CarsManager.Instance.GetCarRepo(carName)?.GetCarCategory() ?? CarCategory.Default);

    public void SetTier(CarCategory category)
    {
        if (_tier == category.Tier())
            return;
        _tier = category.Tier();
        Clear();
        Visible = _tier > 0;
        if (Visible)
            Add(new Badge(_strings.Get("CAR_TIER", _tier), Palette.Ink.WithAlpha(190), Inks[_tier - 1]));
    }
}
