/*
 * Walks through the first drive three times in one play, doing things out of order, and compares
 * the money with what there was at the start. The first round strays, signals and reverses, then
 * restarts from the pause menu. The second comes to the bay too early, goes back to the start and
 * drives the whole way, answering tips with Escape. The third is left for the garage soon after
 * its pages. TurnPages opens each round, and CheckOneVoice is called between steps to catch
 * messages that overlap.
 */
using Movaria.Game;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Navigation;
using Movaria.Game.States;
using Movaria.Game.Tutorial;
using Movaria.Game.Tutorial.Objectives;
using Movaria.Game.Tutorial.Panels;
using Movaria.Game.Tutorial.World;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Tutorial;

/// <summary>
/// Somebody who does everything in the wrong order on the first drive: he is never stuck, never told two things at once, and paid
/// for each thing once.
/// </summary>
internal sealed class ClumsyNewcomer : Play
{
    private static int Money => GameEconomyManager.Instance.GetMoney();

    public override async Task Run(Player player)
    {
        await player.Open<TutorialOpening>();
        // Taken once, before anything is earned. Both restarts are checked against this same
        // amount, so it must not be read anew in between.
        int before = Money;
        await player.UntilFocusOn("Continue");
        await player.Press(Key.Escape);
        await player.Press(Key.W, 0.5f);
        await player.Wait(0.5f);
        player.Check("Escape and gas lead nowhere on the first page", player.Sees("Continue") && player.Car.SpeedKmh < 1);
        await player.Click("Continue");
        await player.UntilFocusOn("Continue");
        await player.Press(Key.Escape);
        // Both pages have a button called Continue, so its focus can't tell them apart. The
        // language panel taking input can.
        await player.Until("the second leads back to it", () => player.Game.World.Find<TutorialPanelLanguageSelect>()!.TakesInput);
        await TurnPages(player);

        await StrayAndSignal(player);
        player.Check("signals and reverse count in any order", Money - before == 1_000);
        await PauseAndRestart(player);
        player.Check("a restart takes back what was earned", Money == before);
        await TurnPages(player);

        await ComeToTheBayTooEarly(player);
        await player.Press(DrivingAction.SeatBelt);
        player.PutCarOn("start", 0.3f);
        await DriveHome(player);
        // 4,000 is what FirstStart expects for a drive with every reward, so more than that would
        // mean something was paid twice.
        player.Check("only what was done is paid", Money - before is > 0 and <= 4_000);
        // DriveHome ends with the focus on MainMenu. Left moves it to the button beside that, and
        // Enter there starts the drive again.
        await player.Press(Key.Left);
        await player.Press(Key.Enter);
        await player.Until("he may try again from there", () => !SceneLoaderManager.IsRunning && player.Sees("Continue"));
        player.Check("with the money of the first time", Money == before);
        await TurnPages(player);
        await LeaveHalfWay(player);
    }

    private static async Task TurnPages(Player player)
    {
        // The number of pages isn't fixed here: it clicks until the objectives are seen. The wait
        // lets a page give way to the next before the panels are counted.
        while (!player.Sees("Objectives"))
        {
            await player.Click("Continue");
            await player.Wait(0.4f);
            CheckOneVoice(player);
        }
    }

    private static async Task StrayAndSignal(Player player)
    {
        await player.Press(DrivingAction.BlinkerRight);
        await player.Press(DrivingAction.BlinkerRight);
        player.PutCarOn("c1-c2", 0.4f);
        // Two presses, because a brake that has stopped the car only reverses it when pressed
        // anew.
        await player.Press(DrivingAction.Brake, 2);
        await player.Press(DrivingAction.Brake, 2);
        CheckOneVoice(player);
        player.Game.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        await player.Wait(1);
        player.Check("nothing is asked of him where he isn't meant to be", !player.IsToldToPress);
        var way = GPSSystem.Instance.Line;
        // A dot product above zero means that the car points less than 90 degrees away from the
        // first stretch of the line ahead of it.
        player.Check(
            "he is put back facing the way he is shown",
            way.IsShown && Vector3.Dot(player.Car.Transform.Forward, way.Points[way.StartPoint + 1] - way.Points[way.StartPoint]) > 0
        );
        // The area is looked for among inactive objects too, so the bay is found even while it is
        // switched off.
        var bay = player.Game.World.Find<TutorialCarParkArea>(Include.Inactive)!.Transform.Position;
        player.Check("all the way to the bay", Vector3.Distance(way.Points[^1], bay) < 10);
    }

    private static async Task PauseAndRestart(Player player)
    {
        await player.Press(Key.Escape);
        await player.Click("Restart");
        await player.Until("the first page is back", () => !SceneLoaderManager.IsRunning && player.Sees("Continue"));
        CheckOneVoice(player);
    }

    /// <summary>
    /// The car is put right on the bay, so DriveToBay finds it in the row at about Z = 0, backs it
    /// up 8 m and pulls in again. Neither arrival may complete the parking objective.
    /// </summary>
    private static async Task ComeToTheBayTooEarly(Player player)
    {
        var bay = player.Game.World.Find<TutorialCarParkArea>(Include.Inactive)!.Transform;
        player.PutCar(bay.Position, bay.Forward);
        // Once more, neatly.
        await player.DriveToBay();
        await player.Wait(0.5f);
        player.Check("the bay waits for who comes by the way", !player.HasDone(TutorialObjectiveType.Parking));
    }

    private static async Task DriveHome(Player player)
    {
        while (!player.HasDone(TutorialObjectiveType.Parking))
        {
            // Comes back when a tip wants its press or when the path has been driven. The loop
            // then plans again from where the car stands, until parking counts as done.
            await player.DriveToBay(() => player.IsToldToPress);
            CheckOneVoice(player);
            if (player.IsToldToPress)
                await player.Press(Key.Escape);
            await player.Wait(0.5f);
        }

        await player.UntilFocusOn("MainMenu");
    }

    private static async Task LeaveHalfWay(Player player)
    {
        await player.Press(Key.Escape);
        await player.Click("MainMenu");
        await player.Click("PopupYes");
        await player.Until("he gets to the garage", () => GameStateManager.Instance.IsGarageState && !SceneLoaderManager.IsRunning);
        await player.UntilFocusOn("Singleplayer");
    }

    /// <summary>
    /// Adds the open panels and the hint, and reports only a sum above one. One panel alone gives 1
    /// and stays silent, one panel with a hint gives 2 and fails.
    /// </summary>
    private static void CheckOneVoice(Player player)
    {
        int panels = player.Game.World.FindAll<BasePanel>().Count(panel => panel.IsOpen);
        string? hint = player.Hud.Hints.ShownTextKey;
        if (panels + (hint is null ? 0 : 1) > 1)
            player.Check($"{panels} panels and the hint {hint} at once", false);
    }
}
