using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;

namespace Movaria.Game.Hud.Controls;

/// <summary>
/// Keeps the chosen layout. Its wheel and pedals come on the screen at the first touch of a finger, or when the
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

    public ControlScheme Scheme { get; private set; } = new(ControlSchemeType.SteeringWheel);

    public bool AreShown { get; private set; }

    /// <summary>A value that is no layout keeps the current one.</summary>
    public void Select(ControlSchemeType type)
    {
        if (Enum.IsDefined(type) && type != Scheme.ControlSchemeType)
        {
            Scheme.RemoveFromParent();
            Scheme = new ControlScheme(type);
        }

        Hud.Layout.Controls.Add(Scheme);
        ApplySettings();
        Show(AreShown);
    }

    protected override void OnCreated()
    {
        AreShown = _preferences.Get(PreferenceKey, false);
        Listen(Topics.Settings.WHEEL_SENSITIVITY, ApplySettings);
        Listen(Topics.Settings.SLIDER_PEDAL_CHANGED, OnSliderPedalChanged);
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
            Scheme.Show(ShownInput.Of(car, Hud.Pedals.AreSwapped));
    }

    private void Show(bool areShown)
    {
        AreShown = areShown;
        Scheme.Opacity = LightingResolver.LastDayTime == DayTime.Night ? NightAlpha : 1;
        Hud.Layout.Arrange(areShown, Scheme);
        Hud.CarControlButtonsPanel.Arrange(hasStalk: areShown);
        Hud.GearBoxCursor.GearBox.Visible = !Hud.HasManualGearbox();
        Hud.ManualGearbox.Gate.Visible = Hud.HasManualGearbox();
    }

    private void ApplySettings() => OnSliderPedalChanged(UIInGameBase.Settings.SliderPedal);

    private void OnSliderPedalChanged(int option) => Scheme.Apply(pedalsAreSliders: option == 0, UIInGameBase.Settings.Sensitivity);
}
