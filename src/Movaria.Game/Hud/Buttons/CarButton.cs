using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>
/// One button of the car, by key, gamepad or pointer. It keeps no copy of the car's state, but shows it in each frame. The
/// car's own switches answer to <see cref="Driving.Controls.PlayerDriver"/>; other buttons say here what a press does.
/// </summary>
public abstract class CarButton(DrivingAction action, Symbol symbol) : HudPart
{
    [Inject]
    private UiRoot _root;

    public HudButton View { get; } = new(action, symbol);

    /// <summary>A car for the track has no button for it.</summary>
    protected virtual bool IsForRoads => false;

    protected bool IsHeld => Keys.IsDown(action);

    protected sealed override void OnFrame(VehicleController car)
    {
        if (IsForRoads)
            View.Visible = !car.Design.SingleSeater;
        if (View.Visible && Keys.WasPressed(action))
            OnPressed(car);
        Follow(car);
    }

    protected virtual void OnPressed(VehicleController car) { }

    /// <summary>In every frame, after a press.</summary>
    protected abstract void Follow(VehicleController car);

    protected void PlayClick() => _root.Play(UiCue.Click);
}
