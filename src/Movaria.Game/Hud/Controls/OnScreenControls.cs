using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;

namespace Movaria.Game.Hud.Controls;

/// <summary>
/// Shows the chosen layout. Its wheel and pedals come on the screen at the first touch of a finger, or when the
/// player asks for them.
/// </summary>
public sealed class OnScreenControls : HudPart
{
    private const string PreferenceKey = "OnScreenControls";

    /// <summary>Bright controls would draw the eye from a dark road.</summary>
    private const float NightAlpha = 0.6f;

    [Inject]
    private Preferences _preferences;

    [Inject]
    private Devices _devices;

    private bool _wasTouched;

    public bool AreShown { get; private set; }

    protected override void OnCreated()
    {
        AreShown = _preferences.Get(PreferenceKey, false);
        Hud.Driver.LayoutChanged += OnLayoutChanged;
    }

    protected override void OnFrame(VehicleController car)
    {
        if (Keys.WasPressed(DrivingAction.OnScreenControls))
        {
            Show(!AreShown);
            _preferences.Set(PreferenceKey, AreShown);
        }
        else if (!_wasTouched && _devices.Fingers.Count > 0)
        {
            _wasTouched = true;
            Show(true);
        }

        if (AreShown)
            Hud.Driver.Layout.Show(ShownInput.Of(car, Hud.Driver.Pedals.AreSwapped));
    }

    private void OnLayoutChanged()
    {
        Hud.Layout.Controls.Add(Hud.Driver.Layout);
        Show(AreShown);
    }

    private void Show(bool areShown)
    {
        AreShown = areShown;
        var controls = Hud.Driver.Layout;
        controls.Opacity = LightingResolver.LastDayTime == DayTime.Night ? NightAlpha : 1;
        Hud.Layout.Arrange(areShown, controls);
        Hud.CarControlButtonsPanel.Arrange(hasStalk: areShown);
        Hud.GearBoxCursor.GearBox.Visible = !Hud.Driver.HasManualGearbox;
        Hud.ManualGearbox.Gate.Visible = Hud.Driver.HasManualGearbox;
    }
}
