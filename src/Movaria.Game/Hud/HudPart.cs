using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud;

/// <summary>A <see cref="HudPart"/> that every driving HUD has. It is found by being there.</summary>
public interface IOnEveryHud;

/// <summary>A piece of the driving HUD. It lives on the HUD's object and has work only while there is a car.</summary>
public abstract class HudPart : Component
{
    [Inject]
    private DrivingKeys _keys;

    protected UIInGameBase Hud => field.Alive ?? (field = Object.GetRequired<UIInGameBase>());

    protected DrivingKeys Keys => _keys;

    /// <summary>Most have nothing to do while the player is out of the car.</summary>
    protected virtual bool WorksOnFoot => false;

    protected sealed override void OnFrame()
    {
        if (Hud.Vehicle is { } car && (!Hud.IsOnFoot || WorksOnFoot))
            OnFrame(car);
    }

    protected abstract void OnFrame(VehicleController car);

    protected static CarState StateOf(VehicleController car) => car.Object.GetRequired<CarContainer>().CarState;
}
