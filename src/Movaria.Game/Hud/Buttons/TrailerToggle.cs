using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Couples the trailer behind the car, or lets it go. It is there only while one of the two is possible.</summary>
public sealed class TrailerToggle() : CarButton(DrivingAction.Trailer, Symbol.TruckTrailer)
{
    protected override void OnPressed(VehicleController car)
    {
        if (car.Get<TowTrailer>() is not { } tow)
            return;

        if (tow.IsAttached)
            tow.DetachTrailers();
        else
            tow.SyncTrailers();
        PlayClick();
        Hud.Hints.StopExplaining();
    }

    protected override void Follow(VehicleController car)
    {
        bool isAttached = car.Get<TowTrailer>() is { IsAttached: true };
        View.Visible = StateOf(car).ShowTrailerButton.Value;
        View.Show(isAttached ? Palette.Signal : null, symbol: isAttached ? Symbol.HookOff : Symbol.TruckTrailer);
        // The hint is for a player who has just backed up to a trailer. One who tows already knows the key.
        if (View.Visible && !isAttached)
            Hud.Hints.Explain("HINT_COUPLE", DrivingAction.Trailer);
    }
}

/// <summary>The same key opens the door: it does so once the engine is off, and for whoever is on foot.</summary>
internal sealed class TrailerAnswer()
    : KeyAnswer(
        _ =>
            LevelManager.InstanceOrNull is { UI.IsOnFoot: false, PlayerCar: { Engine.Ignition: true } car }
            && car.Object.GetRequired<CarContainer>().CarState.ShowTrailerButton.Value,
        DrivingAction.Trailer
    );
