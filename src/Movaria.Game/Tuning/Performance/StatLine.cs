using Movaria.Game.Texts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>A figure with its unit, its bar and the gain of the next tier.</summary>
internal sealed class StatLine : Element
{
    private readonly UIStatsBar _bar = new();
    private readonly Label _value,
        _upgrade;
    private readonly bool _isWeight;

    /// <param name="name">As in the garage: POWER, TORQUE or WEIGHT.</param>
    public StatLine(string name)
    {
        _isWeight = name == "WEIGHT";
        _value = new Label("", TypeScale.Figure).Named($"STAT_{name}");
        _upgrade = new Label("", TypeScale.Label, Palette.Go).Named($"GAIN_{name}");
        var words = new Row(5)
        {
            new Label(Localized.Text($"STAT_{name}"), TypeScale.Label, Palette.Mist).Shrinking().Grows(),
            _upgrade,
            _value,
            new Label(Localized.Text($"STAT_{name}_UNIT"), TypeScale.Small, Palette.Mist),
        };
        Add(new Column(5) { words.Packs(Align.End), _bar });
    }

    /// <param name="next">The value with the next tier.</param>
    /// <param name="most">The value at which the bar is full.</param>
    public void Show(int now, int next, int most)
    {
        _bar.Init(now, next, most, invertColor: _isWeight);
        _value.Text = NumberFormatter.Format(now);
        _upgrade.Text = next == now ? "" : $"{(next > now ? '+' : '−')} {Math.Abs(next - now)}";
    }
}
