using Movaria.Game.Driving.Controls;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>Shows the chosen layout of the controls on the screen, in small.</summary>
internal sealed class SettingsControlInfo : Element
{
    private ControlScheme? _shown;

    public SettingsControlInfo() => (Name, Height, Inert) = ("ControlsPreview", 120, true);

    public void UpdateActiveControl(int controls)
    {
        var type = Enum.IsDefined((ControlSchemeType)controls) ? (ControlSchemeType)controls : ControlSchemeType.SteeringWheel;
        if (type == _shown?.ControlSchemeType)
            return;

        _shown?.RemoveFromParent();
        Add(
            _shown = new ControlScheme(type) { Zoom = .48f }
                .Size(640, 244)
                .Pin(Anchor.Center)
        );
        // They would be too small to read.
        foreach (var pedal in (Pedal?[])[_shown.Acceleration, _shown.Brake, _shown.Clutch])
            pedal?.Caption.Visible = false;
    }
}
