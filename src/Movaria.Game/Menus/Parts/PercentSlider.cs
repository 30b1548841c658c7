namespace Movaria.Game.Menus.Parts;

/// <summary>A slider from 0 to 1 with its value written beside it.</summary>
public sealed class PercentSlider : Element
{
    private readonly Slider _slider;
    private readonly Label _figure = new Label("", TypeScale.BodyStrong).RightAligned().Wide(56);

    private readonly float _least;

    /// <param name="least">What the value 0 stands for, as a share, where the slider can't turn something off.</param>
    public PercentSlider(float value, float least = 0)
    {
        _least = least;
        _slider = new Slider(0, 1, value, 0.05f);
        _slider.Changed += moved =>
        {
            Write();
            Changed?.Invoke(moved);
        };
        Write();
        Add(new Row(12) { _slider.Grows(), _figure }.Packs(Align.Center));
    }

    public event Action<float>? Changed;

    /// <summary>Moves it without telling anybody.</summary>
    public void Show(float value)
    {
        _slider.Set(value, notify: false);
        Write();
    }

    private void Write() => _figure.Text = $"{MathF.Round(float.Lerp(_least, 1, _slider.Value) * 100)} %";
}
