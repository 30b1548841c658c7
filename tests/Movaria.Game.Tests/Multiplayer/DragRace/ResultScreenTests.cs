/*
 * Checks what players read on the screen when a drag race ends or is cut short. The first test
 * publishes finished results to a HUD and collects the label texts; the second runs two games in
 * one room and breaks the connection in the middle of a race.
 */
using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Game.Multiplayer.Joining;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

public sealed class ResultScreenTests
{
    [Fact]
    public void Two_times_that_differ_never_read_the_same_and_a_claim_that_cannot_be_true_reads_as_none()
    {
        using var game = StartedGame.InGarage();
        var hud = game.Host.World.Create("Hud");
        hud.Add(new RaceInvitePanel { Enabled = false });
        hud.Add(new UIDragRaceStats());
        // The times are one thousandth apart, so two decimals would show 17.87 for both.
        var own = new DragRacePlayerResults("Anna", "", Time: 17.871f, MaxSpeedKmh: 180, ZeroToOneHundred: 6.5f);
        var others = new DragRacePlayerResults("Mallory", "", Time: 17.87f, MaxSpeedKmh: 180, ZeroToOneHundred: float.MaxValue);
        game.Host.Get<Messenger>().Publish(Topics.DragRace.DRAG_RACE_DONE, new DragRaceResults(false, false, false, own, others));
        game.Host.StepFor(0.1f);

        Assert.Empty(game.Complaints);
        var words = game.Host.Get<UiRoot>().Layers.SelectMany(layer => Words(layer.Content));
        // The filter drops names and speeds; what remains is own time, own sprint, then the
        // other's.
        Assert.Equal(["0:17.871", "0:06.50", "0:17.870", "-"], words.Where(word => word == "-" || word.StartsWith("0:", StringComparison.Ordinal)));
    }

    /// <summary>Nobody knows whose line has failed, and the other may have won.</summary>
    [Fact]
    public void WhoLosesTheRoomInARace_IsNotToldThatHisOpponentHasLeft()
    {
        using var games = new SessionGames(new());
        var (anna, ben) = (games.StartInside("Anna"), games.StartInside("Ben"));
        games.Run(1);
        SessionGames.In(ben, () =>
        {
            var own = ben.Get<DragRaces>().Local!;
            // Ben agrees and is bound by hand, so no race has to be driven first.
            own.Agree(own.Session.FindOf<DragRaceMessenger>(own.Session.Players[0].Id)!, stake: 0);
            ben.Get<Messenger>().Publish(Topics.DragRace.DRAG_OPPONENT_BOUND);
        });
        SessionGames.In(anna, ((ScriptedDoor)anna.Get<RoomDoor>()).Break);
        Assert.True(games.Run(2, () => SessionGames.Sees(ben, "The race was cut short.")));
        Assert.False(SessionGames.Sees(ben, "Your opponent has left"));
    }

    /// <summary>
    /// Parents come before their children, which gives the texts a fixed order.
    /// </summary>
    private static IEnumerable<string> Words(Element element) => element.Children.SelectMany(Words).Prepend((element as Label)?.Text ?? "");
}
