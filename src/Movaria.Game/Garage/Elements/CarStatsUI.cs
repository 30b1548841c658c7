using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage.Elements;

/// <summary>A car's class, driven wheels, power, torque and weight, the figures with bars that compare them with the most that any car has.</summary>
public sealed class CarStatsUI : Element
{
    private readonly Stat _power,
        _torque,
        _weight;
    private readonly DashMeter _accelerationBar = new(0);
    private readonly Column _acceleration;
    private readonly CarCarouselTiers _tiers;
    private readonly DrivetrainSign _traction = new();

    public CarStatsUI(Strings strings)
    {
        var cars = CarsManager.Instance;
        _power = new Stat(strings, "POWER", cars.GetMaxHorsePowerInGame());
        _torque = new Stat(strings, "TORQUE", cars.GetMaxTorqueInGame());
        _weight = new Stat(strings, "WEIGHT", cars.GetAllCars().Max(id => cars.GetCarRepo(id)!.Design.Data.Weight));
        _acceleration = new Column(7) { new Label(strings.Get("STAT_ACCELERATION"), TypeScale.Label, Palette.Mist), _accelerationBar };
        _acceleration.Visible = false;
        _tiers = new CarCarouselTiers(strings);
        Add(new Column(12) { new Row { _tiers, new Element().Grows(), _traction }.Packs(Align.Center), _power, _torque, _weight, _acceleration });
    }

    /// <summary>By the square root, or all everyday cars would share the first two dashes.</summary>
    public static float FillOf(float value, float reference) => reference > 0 ? MathF.Sqrt(RemapValue(value, 0, reference, 0, 1)) : 0;

    /// <summary>What lies outside the first range counts as its nearer end.</summary>
    public static float RemapValue(float value, float inputMin, float inputMax, float outputMin, float outputMax) =>
        CarRig.Remap(Math.Clamp(value, inputMin, inputMax), inputMin, inputMax, outputMin, outputMax);

    public void UpdateCarStats(CarRepo repo, CarRig car)
    {
        _tiers.SetTier(repo.GetCarCategory());
        SetTractionType(repo.GetTractionType());
        var (power, torque, weight) = car.Installed.Figures();
        _power.Show(power);
        _torque.Show(torque);
        _weight.Show(weight);
    }

    /// <summary>Fills the bars by hand, each from 0 to 1. Only here is one for the acceleration, which no car has a figure of.</summary>
    public void SetUIFillAmounts(float acceleration, float hp, float nm, float weight, TractionType tractionType)
    {
        GameHost.Current.Log.Info($"Acceleration value is : {acceleration}");
        _acceleration.Visible = true;
        _accelerationBar.Set(acceleration);
        _power.Fill(hp);
        _torque.Fill(nm);
        _weight.Fill(weight);
        SetTractionType(tractionType);
    }

    public void SetTractionType(TractionType tractionType) => _traction.Show($"{tractionType}");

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

        public void Show(int value)
        {
            _figure.Text = NumberFormatter.Format(value);
            Fill(FillOf(value, _reference));
        }

        public void Fill(float share) => _bar.Set(share);
    }
}
