/*
 * Plays a first start from the intro through the privacy question and the pages to the tutorial
 * drive, the parking bay, the garage and its three popups, taking pictures throughout. Run holds
 * the whole course and leaves two steps open, Skip for the intro and Press for every button. The
 * subclasses replace just these, so the same course is played by keyboard, gamepad and mouse. Run
 * waits for a button's focus before most presses, since keys and gamepad act on whatever has it.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Tutorial.Objectives;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Tutorial;

/// <summary>All that a new player meets, from the first picture to the garage, with the hands on the keys.</summary>
internal class FirstStart : Play
{
    private const int AllRewards = 4_000;

    public override bool IsGreeted => true;

    public override async Task Run(Player player)
    {
        // Not awaited yet: the opening only finishes once the pages below have been answered, so
        // waiting here would hang. It is awaited after the last press.
        var start = player.Open<StartOpening>();
        await player.Until("the intro comes first", () => player.Sees("Intro"));
        // The waits add up, so the pictures come about 1.5, 4 and 3 s into the intro in no other
        // order than 1.5, 3 and 5.5 s.
        foreach (float moment in (float[])[1.5f, 1.5f, 2.5f])
        {
            await player.Wait(moment);
            await player.Picture("intro");
        }

        double firstPicture = player.Game.Time.RealNow;
        await Skip(player);
        // With the press that skips the intro these four make the five presses checked below.
        foreach (string focus in (string[])["AcceptPrivacy", "Continue", "Continue", "Continue"])
        {
            await player.UntilFocusOn(focus);
            await player.Wait(0.5f);
            await player.Picture(focus);
            await Press(player, focus);
        }

        await start;
        player.Check("five presses lead to the wheel", player.Sees("Objectives") && !player.Game.Get<DrivingKeys>().IsSilent);
        player.Note($"in {player.Game.Time.RealNow - firstPicture:0.0} s");
        int before = GameEconomyManager.Instance.GetMoney();
        await player.Wait(0.6f);
        await player.Picture("road");
        await LookUpControls(player);
        await player.Press(DrivingAction.Brake, 1.5f);
        await player.DriveToBay(() => player.IsToldToPress);
        await player.Picture("tip");
        await Press(player, "Interact");
        await player.Until("the tip's press fastens the belt", () => LevelManager.Instance.VehicleControllerManager.SeatbeltOn);
        // DriveToBay also returns for each tip, which has to be answered before the drive can go
        // on. The traffic light is part of the condition so that the car is pictured there and not
        // only at the bay.
        while (!player.HasDone(TutorialObjectiveType.TrafficLight))
        {
            await player.DriveToBay(() => player.IsToldToPress || player.HasDone(TutorialObjectiveType.TrafficLight));
            if (player.IsToldToPress)
                await Press(player, "Interact");
        }

        await player.Picture("red-light");
        await player.DriveToBay();
        await player.UntilFocusOn("MainMenu");
        await player.Wait(0.7f);
        await player.Picture("parked");
        // An exact match: a missing reward fails it as much as one paid twice.
        player.Check("everything has been paid once", GameEconomyManager.Instance.GetMoney() - before == AllRewards);
        await Press(player, "MainMenu");
        await player.Until("the garage is there", () => GameStateManager.Instance.IsGarageState && !SceneLoaderManager.IsRunning);
        await player.Wait(1);
        await player.Picture("garage");
        // Three popups with the same button name follow each other. The wait keeps the next round
        // from taking the closing one for its successor.
        for (int page = 0; page < 3; page++)
        {
            await player.UntilFocusOn("PopupYes");
            await Press(player, "PopupYes");
            await player.Wait(0.5f);
        }

        await player.Until("then he can look round", () => !player.Sees("Popup"));
    }

    // By mouse, whatever else he uses: keys and gamepad have the pause menu for it.
    private async Task LookUpControls(Player player)
    {
        await player.Click("ControlInfo");
        await player.UntilFocusOn("Continue");
        await player.Wait(0.5f);
        await player.Picture("looked-up");
        await Press(player, "Continue");
        await player.Until("the drive goes on", () => !player.Sees("Continue") && !player.Game.Get<DrivingKeys>().IsSilent);
    }

    protected virtual Task Skip(Player player) => player.Press(Key.Space);

    /// <summary>What has the focus, or the button of that name.</summary>
    protected virtual Task Press(Player player, string name) => player.Press(Key.Enter);
}

internal sealed class FirstStartByPad : FirstStart
{
    protected override Task Skip(Player player) => player.Press(PadButton.South);

    protected override Task Press(Player player, string name) => player.Press(PadButton.South);
}

/// <summary>
/// The one variant for which the name given to Press matters, as it clicks the button itself
/// wherever the focus is. The intro is skipped by a click at a fixed point.
/// </summary>
internal sealed class FirstStartByMouse : FirstStart
{
    protected override Task Skip(Player player) => player.Click(new Vector2(400, 300));

    protected override Task Press(Player player, string name) => player.Click(name);
}
