using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>One property of the surface that is being painted; it starts where the car's value is.</summary>
public sealed class UIPaintPropertySlider : Element
{
    public UIPaintPropertySlider(MaterialFloatProperty property, MessagingBase bus)
    {
        string name = property.Keyword.PropertyName;
        var slider = new Slider(0, 1, property.RawValue, 0.05f).Named(name);
        slider.Changed += value => bus.Publish(Topics.Customization.MATERIAL_PROPERTY_CHANGED, (name, value));
        Add(UIBaseCustomizationEditPanel.Captioned(property.Keyword.DisplayName, slider));
    }
}
