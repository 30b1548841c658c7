using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage.Elements;

/// <summary>Power, torque and weight of a car, each with a bar that compares it with the most that any car has.</summary>
public sealed class CarStatsUI : Element
{
    private readonly Stat _power,
        _torque,
        _weight;
    private readonly CarCarouselTiers _tiers;
    private readonly PerformanceDisplayValuesHandler _displayValuesHandler = new(
        new PerformanceUpgradeDisplayValues(GameHost.Current.Get<CarRigs>().Table)
    );

    public CarStatsUI(Strings strings)
    {
        var cars = CarsManager.Instance;
        _power = new Stat(strings, "POWER", cars.GetMaxHorsePowerInGame());
        _torque = new Stat(strings, "TORQUE", cars.GetMaxTorqueInGame());
        _weight = new Stat(strings, "WEIGHT", cars.GetAllCars().Max(id => cars.GetCarRepo(id)!.Design.Data.Weight));
        _tiers = new CarCarouselTiers(strings);
        Add(
            new Column(12)
            {
                new Row { _tiers },
                _power,
                _torque,
                _weight,
            }
        );
    }

    /// <summary>By the square root, or all everyday cars would share the first two dashes.</summary>
    public static float FillOf(float value, float reference) => reference > 0 ? MathF.Sqrt(Math.Clamp(value / reference, 0, 1)) : 0;

    public void UpdateCarStats(CarRepo repo, CarRig car)
    {
        _tiers.SetTier(repo.GetCarCategory());
        _displayValuesHandler.OnEngineChanged(car.InstalledEngine);
        var shown = _displayValuesHandler.DisplayValues;
        _power.Show(shown.Power);
        _torque.Show(shown.Torque);
        _weight.Show(shown.Weight);
    }

    private sealed class Stat : Element
    {
        private readonly Label _figure;
        private readonly DashMeter _bar = new(0);
        private readonly float _reference;

        public Stat(Strings strings, string name, float reference)
        {
            _reference = reference;
            _figure = new Label("", TypeScale.Figure).Named($"STAT_{name}");
            var words = new Row
            {
                new Label(strings.Get($"STAT_{name}"), TypeScale.Label, Palette.Mist).Shrinking().Grows(),
                _figure,
                new Label(strings.Get($"STAT_{name}_UNIT"), TypeScale.Small, Palette.Mist).Gap(left: 5),
            };
            Add(new Column(7) { words.Packs(Align.End), _bar });
        }

        public void Show(in UpgradableStat value)
        {
            _figure.Text = NumberFormatter.Format(value.Shown);
            _bar.Set(FillOf(value.CurrentValue, _reference));
        }
    }
}
