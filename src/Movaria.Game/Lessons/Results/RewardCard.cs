using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Sequences;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Results;

/// <summary>What a passed lesson has paid, line by line, and how near its stars bring the next kind of vehicle.</summary>
public sealed class RewardCard : Panel
{
    private readonly Strings _strings;
    private readonly Label _profit;
    private readonly List<(Label Label, int Amount)> _amounts = [];
    private readonly Label? _coins;
    private readonly int _coinsEarned;
    private int _total;
    private Action<float>? _fillBar;

    public RewardCard(MissionCompletedData result, int starsBefore, int starsNow, Strings strings)
        : base(PanelLook.Solid)
    {
        (_strings, _total, _coinsEarned) = (strings, result.Profit, result.Coins);
        Tint = Palette.Ink.WithAlpha(150);
        _profit = new Label(NumberFormatter.Format(result.Profit), TypeScale.FigureMedium, CurrencyLook.Money.Color).Named("Profit");
        _coins = result.Coins == 0 ? null : new Label($"{result.Coins}", TypeScale.FigureMedium, CurrencyLook.Coins.Color).Gap(right: Space.S);
        var total = new Row(10)
        {
            new Label(strings.Get("RESULT_PROFIT"), TypeScale.Subheading).Grows(),
            result.Coins == 0 ? null : CurrencyLook.Coins.Icon(24),
            _coins,
            CurrencyLook.Money.Icon(30),
            _profit,
        };
        Add(
            new Column(Space.S)
            {
                new Label(strings.Get("RESULT_REWARD"), TypeScale.Heading).Gap(bottom: Space.Xs),
                Line("RESULT_ROUTE_INCOME", result.RouteIncome - result.OnTheWay),
                Line("RESULT_ON_THE_WAY", result.OnTheWay),
                Line("RESULT_DRIVING_SKILL", result.DrivingSkill),
                Line("RESULT_WEATHER_BONUS", result.WeatherBonus),
                new Divider(),
                total.Packs(Align.Center),
                new Element().Grows(),
                NextVehicle(starsBefore, starsNow),
            }.Pad(Space.L, 20)
        );
    }

    /// <summary>A commercial has paid everything once more. All lines double, so that they still add up to the total.</summary>
    public void ShowDoubled()
    {
        foreach (var (label, amount) in _amounts)
            label.Text = NumberFormatter.Signed(2 * amount);
        _total *= 2;
        _profit.Text = NumberFormatter.Format(_total);
        _coins?.Text = $"{2 * _coinsEarned}";
    }

    public SequencedAnimation CountUp(float delay) => new(ShowCount, new Motion(1, Ease.Out), delay);

    private void ShowCount(float progress)
    {
        _profit.Text = NumberFormatter.Format((int)MathF.Round(_total * progress));
        _fillBar?.Invoke(progress);
    }

    /// <summary>The lines add up to the total; one that adds nothing is left out.</summary>
    private Row? Line(string key, int amount)
    {
        if (amount == 0)
            return null;
        var label = new Label(NumberFormatter.Signed(amount), TypeScale.BodyStrong, amount > 0 ? Palette.Paper : Palette.Amber);
        _amounts.Add((label, amount));
        return new Row(Space.S) { new Label(_strings.Get(key), TypeScale.Body, Palette.Mist).Shrinking().Grows(), label }.Packs(Align.Center);
    }

    private Column? NextVehicle(int starsBefore, int starsNow)
    {
        if (VehicleUnlocks.NextToOpen(starsBefore) is not var (type, goal))
            return null;

        string text = _strings.Get(starsNow >= goal ? "RESULT_VEHICLE_OPEN" : "RESULT_VEHICLE_NEXT", _strings.Get(VehicleUnlocks.NameKeyOf(type)));
        var bar = new ProgressBar(starsNow / (float)goal, Palette.Amber);
        _fillBar = progress => bar.Set(float.Lerp(starsBefore, starsNow, progress) / goal, animated: false);
        return new Column(6)
        {
            new Row(6)
            {
                new Label(text, TypeScale.Small, starsNow >= goal ? Palette.Signal : Palette.Mist).Wraps().Grows(),
                CurrencyLook.Stars.Icon(16),
                new Label($"{Math.Min(starsNow, goal)}/{goal}", TypeScale.BodyStrong),
            }.Packs(Align.Center),
            bar,
        };
    }
}
