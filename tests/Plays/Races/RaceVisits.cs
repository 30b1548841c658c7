/*
 * Shows the race screens one after another, with one visit that picks each of three tracks on the
 * choice screen and another that opens the result panels over a fresh race.
 */
using Movaria.Game.Races;
using Movaria.Game.Races.Results;
using Movaria.Game.States;
using Movaria.Plays.Lessons;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Races;

internal sealed class RaceChoiceVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        await player.Click("Singleplayer");
        await player.Click("Race");
        foreach (string track in (string[])[SceneNames.RACE_TRACK_01, SceneNames.RACE_TRACK_02, SceneNames.RACE_TRACK_03])
        {
            await player.Click(track);
            await look($"race-{track}");
        }

        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click("Back");
    }
}

/// <summary>The panels are opened directly, over a race that has just begun.</summary>
internal sealed class RaceResultVisit : ScreenVisit
{
    /// <summary>
    /// Walk looks up UIRaceComplete in the world, so a race has to be open before it starts.
    /// </summary>
    public override Opening Opening => new RaceOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var result = player.Game.World.Find<UIRaceComplete>()!;
        await look("race-display");
        result.Show();
        await player.UntilFocusOn("NextMission");
        await look("race-result");
        result.Close();
        await player.Wait(Tempo.Panel.Seconds);

        // The lap times get an object of their own below the result's, and the same race to read
        // from.
        var laps = result.Object.AddChild("Laps").Add(new RaceCompletePanel { Race = result.Race });
        laps.ShowDelayed();
        // ShowDelayed opens the panel only later, so the picture has to wait for IsOpen.
        await player.Until("the lap times come after a while", () => laps.IsOpen, atMost: 5);
        await look("race-laps");
        laps.Close();
        await player.Wait(Tempo.Panel.Seconds);
        // Removed only after the closing has had its time, so that the added object doesn't
        // outlast the visit.
        laps.Object.Destroy();
    }
}
