using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud.Buttons;

/// <summary>
/// One switch of the car, by key, gamepad or pointer. It keeps no copy of the car's state: a press asks for a change,
/// and the button shows what came of it.
/// </summary>
public abstract class CarButton(DrivingAction action, Symbol symbol) : HudPart
{
    [Inject]
    private UiRoot _root;

    public HudButton View { get; } = new(action, symbol);

    protected virtual bool NeedsEngine => false;

    /// <summary>A car for the track has no button for it.</summary>
    protected virtual bool IsForRoads => false;

    protected bool IsHeld => Keys.IsDown(action);

    protected sealed override void OnFrame(VehicleController car)
    {
        if (IsForRoads)
            View.Visible = !car.Design.SingleSeater;
        // The key works even where the button is hidden: at night the rules want lights on every car.
        if (Keys.WasPressed(action) && (View.Visible || IsForRoads))
        {
            if (NeedsEngine && !car.Engine.Ignition)
                Hud.Hints.Explain("HINT_ENGINE_FIRST", DrivingAction.Engine);
            else
                OnPressed(car);
        }

        Follow(car);
    }

    protected virtual void OnPressed(VehicleController car) { }

    /// <summary>In every frame, after a press.</summary>
    protected abstract void Follow(VehicleController car);

    protected void PlayClick() => _root.Play(UiCue.Click);
}
