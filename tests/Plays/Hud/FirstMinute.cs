/*
 * Follows the hints on the HUD through two drives, mostly by waiting until a certain text key is
 * shown. The first drive goes from the lessons to the warnings about handbrake, engine, fuel and
 * money, each brought about on purpose. The second opens in the same game, so what was learned in
 * the first still counts. The local Told does the waiting, and AreButtonsShown tells whether the
 * on-screen buttons are in use.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.Driving.Resources;
using Movaria.Game.Economy;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using static Movaria.Game.Driving.Keys.DrivingAction;

namespace Movaria.Plays.Hud;

/// <summary>Somebody who has read nothing is taught the keys once, left in peace at a stop, and told why his car won't move.</summary>
internal sealed class FirstMinute : Play
{
    public override async Task Run(Player player)
    {
        await new ProvingGround { DayTime = DayTime.Night }.Open(player.Game);
        await Told("a newcomer learns how to drive off", "ACTION_THROTTLE");
        player.Check("with the road free of buttons", !AreButtonsShown());
        await player.Press(Brake);
        await player.Press(SteerLeft, seconds: 0.02f);
        // Brake, steering and throttle have now each been used once, and cruise control follows;
        // only then is the next lesson awaited.
        await player.Press(Throttle, seconds: 3);
        await player.Press(DrivingAction.CruiseControl);
        await Told("then belt and lights", "ACTION_SEAT_BELT");
        await player.Press(SeatBelt);
        await player.Picture("belt-done");
        await player.Press(Lights);
        await Told("then indicators, view and map", "HINT_BLINKERS");
        // No key for indicators, view or map is pressed, so the lesson has to give way by itself.
        // It counts as not yet tried, which is why it returns in the second drive.
        await Told("and, if he lets them pass, the ways out of a fix", "ACTION_RESPAWN");
        await Told("then nothing more", null);

        await player.Stop();
        await player.Press(DrivingAction.Engine);
        await player.Wait(1);
        player.Check("a stop brings no buttons", !AreButtonsShown());
        await player.PointAt(new Vector2(600, 300));
        // Pointing is the only thing done since the check above, so the mouse must be what brings
        // the buttons.
        await player.Until("the mouse does", AreButtonsShown, atMost: 0.5f);
        await player.Click("HandbrakeButton");
        // Held through both explanations, as they are for somebody who wants to drive and cannot.
        player.Hold(Throttle);
        await Told("a pulled handbrake is explained", "HINT_RELEASE_HANDBRAKE");
        await player.Press(DrivingAction.Engine);
        await Told("so is an engine that is off", "HINT_ENGINE_FIRST");
        player.Release(Throttle);
        FuelManager.Instance.UpdateResourceValue(0.1f);
        await Told("low fuel is announced", "HINT_FUEL_LOW");
        GameEconomyManager.Instance.SetMoney(1000);
        FuelManager.Instance.UpdateResourceValue(0);
        await player.Wait(0.5f);
        await player.Press(Key.Escape);
        await Told("an empty tank is explained", "HINT_TANK_EMPTY");
        // The tank is still empty and only the money differs: with 1000 the hint spoke of the
        // tank, with nothing it must name the way out that costs nothing.
        GameEconomyManager.Instance.SetMoney(0);
        await Told("and the way out without money", "HINT_GARAGE_IS_FREE");

        await new ProvingGround().Open(player.Game);
        // The tank was emptied in the first drive; filling it keeps the fuel hints from taking the
        // place of the lessons.
        FuelManager.Instance.UpdateResourceValue(1);
        await player.Wait(0.5f);
        player.Check("the next drive waits for the engine", player.Hud.Hints.ShownTextKey is null);
        await player.Press(DrivingAction.Engine);
        await Told("and begins with what he has not tried yet", "HINT_BLINKERS");

        // Allows each hint 13 s, long enough for one that has to pass unheeded. A null key waits
        // until no hint is shown.
        Task Told(string what, string? textKey) => player.Until(what, () => player.Hud.Hints.ShownTextKey == textKey, atMost: 13);

        // Handed to Until as a method, so it is asked afresh while waiting; a value read once
        // would never change.
        bool AreButtonsShown() => !player.Hud.CarControlButtonsPanel.View.Inert;
    }
}
