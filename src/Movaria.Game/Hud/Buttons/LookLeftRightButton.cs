using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Makes the driver look left and right; it is there in the view from the seat.</summary>
public sealed class LookLeftRightButton() : CarButton(DrivingAction.LookLeftRight, Symbol.Eye)
{
    private const float LookDuration = 0.7f,
        MoveDuration = 0.2f;

    private bool _forceVisible;
    private double _startedAt = double.MinValue;

    private double Looking => Time.Now - _startedAt;

    private bool IsLooking => Looking < 4 * MoveDuration + 2 * LookDuration;

    protected override void OnCreated() => Listen(Topics.UI.FORCE_LOOK_LEFT_BUTTON_VISIBLE, OnForceVisible);

    protected override void OnPressed(VehicleController car)
    {
        Publish(Topics.UI.LOOK_LEFT_RIGHT_BUTTON_CLICKED);
        if (!IsLooking)
            _startedAt = Time.Now;
    }

    protected override void Follow(VehicleController car)
    {
        View.Visible = _forceVisible || StateOf(car).IsInterior.Value;
        if (IsLooking)
            View.Show(Palette.Signal, symbol: Looking < 2 * MoveDuration + LookDuration ? Symbol.ChevronLeft : Symbol.ChevronRight);
        else
            View.Show(null, symbol: Symbol.Eye);
    }

    private void OnForceVisible(bool isForced) => _forceVisible = isForced;
}
