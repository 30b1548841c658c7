using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>The size of the rims, which costs nothing.</summary>
public sealed class UIRimsSizeController : UIBaseCustomizationEditPanel
{
    private readonly Slider _slider = new Slider(0, 1, 1, 0.1f).Named("RimSize");

    public UIRimsSizeController()
    {
        Add(Captioned("RIM_SIZE", _slider));
        _slider.Changed += _ => Changed?.Invoke();
    }

    /// <summary>Only when the player moves the slider.</summary>
    public event Action? Changed;

    /// <summary>A <see cref="RimShape"/>.</summary>
    public float Shape
    {
        get => MathF.Round((1 - _slider.Value) * RimShape.Smallest);
        set => _slider.Set(1 - value / RimShape.Smallest, notify: false);
    }
}
