/*
 * Plays through the pause of a free ride with gamepad presses, checking after the steps whether
 * the time stands still and which control has the focus. Run is one long script: each step starts
 * from the state that the last one left, so a step can't be moved or dropped alone. Its local
 * functions share the player and the focus: Press adds a rest for the menu to react, Choose finds
 * a control by name, and CollectRewards makes a detour and comes back to the pause's own buttons.
 */
using Movaria.Game.FreeRide;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Rewards.Challenges;

namespace Movaria.Plays.Menus;

/// <summary>From the road through the pause and its settings to the main menu, with the gamepad alone.</summary>
internal sealed class PauseByPad : Play
{
    public override async Task Run(Player player)
    {
        var time = player.Game.Time;
        var focus = player.Game.Get<UiRoot>().Focus;
        await player.Open<FreeRideOpening>();
        await player.Wait(1);

        await Press(PadButton.East);
        player.Check("only Start pauses", !time.Paused.Any);
        var input = player.Game.Get<InputModule>();
        // The loss is handed to the input module by code, so no real window or gamepad has to
        // change. The same wait follows both calls, which makes the two outcomes comparable: no
        // pause here, a pause for the gamepad.
        input.Later(input.FocusLost);
        await player.Wait(0.4f);
        player.Check("another window in front doesn't pause", !time.Paused.Any);
        input.Later(input.PadLost);
        await player.Wait(0.4f);
        player.Check("a gamepad that goes dead does", time.Paused.Any);
        await Press(PadButton.East);
        player.Check("it resumes when it is back", !time.Paused.Any);
        await Press(PadButton.Start);
        player.Check("the pause stops the time", time.Paused.Any);
        await CollectRewards();
        await Choose("Settings");
        var sizes = player.Game.Get<UISizeController>();
        // Both settings stay for the rest of the play, so the later picture shows the road at this
        // size and in German.
        sizes[HudBand.Top] = sizes[HudBand.Bottom] = 1;
        player.Game.Get<Strings>().SetLocale("de");
        await player.Wait(0.4f);
        player.Check("the pause stays out of sight when the language changes", !player.Sees("Resume"));
        await Press(PadButton.East);
        player.Check("back from the settings leads to the pause", time.Paused.Any && focus.Current?.Name == "Settings");
        await Press(PadButton.Start);
        player.Check("Start resumes, and leaves no control with the focus", !time.Paused.Any && focus.Current is null);
        await player.Picture("largest-display");

        await Press(PadButton.Start);
        await Choose("MainMenu");
        // The South press in Choose only brings up the question whether to leave; this second one
        // answers it.
        await Press(PadButton.South);
        await SceneLoaderManager.Settled();
        await player.Until("the main menu is back", () => UIManager.Instance.CurrentScreen is MainMenuScreen { TakesInput: true });
        player.Check("the time runs again", !time.Paused.Any && focus.Current?.Name == "Singleplayer");

        async Task CollectRewards()
        {
            var challenges = player.Game.World.Find<DailyChallengesManager>()!;
            challenges.CompleteAllChallenges();
            await Press(PadButton.Right);
            // The loop only counts: as many presses as there are challenges, with no step between
            // them. The check can therefore pass only if the focus moves on to the next reward by
            // itself.
            foreach (var _ in challenges.CurrentChallenges)
                await Press(PadButton.South);
            player.Check(
                "one press after another collects all rewards",
                challenges.CurrentChallenges.All(challenge => challenge.State == DailyChallengeClaimState.Claimed)
            );
            // Choose searches downwards only, so the focus has to be brought back above "Settings"
            // first.
            foreach (var back in (PadButton[])[PadButton.Left, PadButton.Up, PadButton.Up])
                await Press(back);
        }

        async Task Press(PadButton button)
        {
            await player.Press(button);
            await player.Wait(0.4f);
        }

        async Task Choose(string name)
        {
            // No press is made if the focus is already there. After five misses South goes to
            // whatever has the focus, and the mistake shows in a later check.
            for (int presses = 0; presses < 5 && focus.Current?.Name != name; presses++)
                await player.Press(PadButton.Down);
            await Press(PadButton.South);
        }
    }
}
