/*
 * Joins a hue ring and a saturation and value square into one colour. A pick in either child ends
 * in UpdateColor, which reads both and raises OnColorChanged. SetColor goes the other way, through
 * setters of the children that raise no events.
 */
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>A ring of hues around a square of saturation and value. Accept moves the focus from the one to the other.</summary>
public sealed class HSVColorPicker : Element
{
    public const float Diameter = 216;

    /// <summary>
    /// At a diameter of 216 the side is 118, so a corner lies about 83 from the centre, within the
    /// ring's inner edge at 92.
    /// </summary>
    private const float SquareShare = 0.546f;

    private readonly HueCircle _hueCircle = new HueCircle().Named("HueCircle");
    private readonly SaturationAndValuePicker _square = new SaturationAndValuePicker().Named("SaturationAndValue");

    public HSVColorPicker(float diameter = Diameter)
    {
        float side = MathF.Round(diameter * SquareShare);
        this.Size(diameter, diameter).Holding(_hueCircle, _square.Size(side, side).Pin(Anchor.Center));
        _square.SaturationAndValueChanged += UpdateColor;
        _hueCircle.HueChanged += hue =>
        {
            _square.Hue = hue;
            UpdateColor();
        };
    }

    /// <summary>For every colour that the player picks.</summary>
    public event Action<SKColor>? OnColorChanged;

    /// <summary>Shows a colour without reporting it.</summary>
    public void SetColor(SKColor color)
    {
        color.ToHsv(out float degrees, out float saturation, out float value);
        // A grey has no hue and comes back as 0, which turns the ring to red.
        _hueCircle.SetHueSilently(_square.Hue = degrees / 360);
        _square.SetSaturationAndValue(saturation / 100, value / 100);
    }

    protected override void OnKey(ref KeyEvent e)
    {
        bool isOnSquare = Root!.Focus.Current == _square;
        // Back is taken only to step from the square to the ring while the focus ring shows;
        // otherwise it stays unhandled.
        if (e.Key != UiKey.Accept && !(e.Key == UiKey.Back && isOnSquare && Root.Focus.RingVisible))
            return;

        e.Handled = true;
        Root.Play(UiCue.Click);
        Root.Focus.Set(isOnSquare ? _hueCircle : _square);
    }

    private void UpdateColor() => OnColorChanged?.Invoke(SKColor.FromHsv(_hueCircle.Hue * 360 % 360, _square.Saturation * 100, _square.Value * 100));
}
