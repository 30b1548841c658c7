using Movaria.Game.Texts;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>A panel above the buy button that slides in for the categories that need it.</summary>
public abstract class UIBaseCustomizationEditPanel : Panel
{
    protected UIBaseCustomizationEditPanel() => (Visible, Solid, Padding) = (false, true, new Edges(Space.M));

    public void Show()
    {
        if (Visible)
            return;

        (Visible, ShiftX, Opacity) = (true, 40, 0);
        WhenAttached(_ =>
        {
            SlideTo(0, 0, Tempo.Panel);
            FadeTo(1, Tempo.Panel);
        });
    }

    public void Hide() => Visible = false;

    // The parts below the car reach so far up that they would be nearer than the panel's own next control.
    protected override void OnKey(ref KeyEvent e) => e.Handled = Root?.Focus.TryStepWithin(this, e.Key) == true;

    internal static Column Captioned(string key, Element control) =>
        new() { new Label(Localized.Text(key), TypeScale.Label, Palette.Mist).Shrinking(), control };
}
