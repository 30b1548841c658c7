using Movaria.Game.Texts;

namespace Movaria.Game.Menus.Parts;

/// <summary>A sign and a number that counts to a new value after a short wait. A change during the count is followed after it.</summary>
public sealed class Counter : Element, ITicker
{
    public const float SignSize = 22;

    private const float DelayBeforeCountUp = 0.5f,
        Duration = 1.5f;

    private readonly Label _figure;
    private readonly Func<int?> _value;
    private int _initialValue,
        _targetValue;
    private float _elapsed;

    /// <param name="value">Null while the counter is not to follow.</param>
    /// <param name="sign">In place of the look's own.</param>
    public Counter(CurrencyLook look, int shown, Func<int?> value, Element? sign = null)
    {
        _value = value;
        Shown = _initialValue = _targetValue = shown;
        _figure = new Label(NumberFormatter.Format(shown), TypeScale.Figure);
        Add(new Row(Space.S) { sign ?? look.Icon(SignSize), _figure }.Packs(Align.Center));
    }

    public int Shown { get; private set; }

    bool ITicker.Tick(float seconds)
    {
        if (_initialValue == _targetValue)
            (_targetValue, _elapsed) = (_value() ?? _targetValue, -DelayBeforeCountUp);
        else
            Count(seconds);
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    private void Count(float seconds)
    {
        _elapsed += seconds;
        double progress = Math.Clamp(_elapsed / Duration, 0, 1);
        int now = (int)(_initialValue + ((double)_targetValue - _initialValue) * progress);
        if (progress == 1)
            _initialValue = _targetValue;
        if (now != Shown)
            _figure.Text = NumberFormatter.Format(Shown = now);
    }
}
