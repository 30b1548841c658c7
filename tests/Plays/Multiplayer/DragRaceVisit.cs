using Movaria.Game;
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Screens;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;
using Movaria.Plays.Driving;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Multiplayer;

/// <summary>The panels of drag races, opened directly over a drive in which nobody else is.</summary>
internal sealed class DragRaceVisit : ScreenVisit
{
    private static readonly DragRacePlayerResults Anna = new("Anna", "sarissa", 11.79f, 209, 4.25f),
        Ben = new("Benedikt the Great", "pip", 0, 120, 11.73f);

    public override Opening Opening => new SessionOpening();

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var (world, bus) = (player.Game.World, player.Game.Get<Messenger>());
        var racer = player.Racer;
        var strip = DragRaceSetup.AllIn(racer.Session).First();
        var area = world.Find<DragRaceAreaPanel>()!;
        area.ShowForSetup(strip);
        await look("drag-strip");
        area.HideIfForSetup(strip);

        bus.Publish(Topics.DragRace.INVITATION_RECEIVED, new DragRaceInvitationPayload(racer, Ben.PlayerNickname, 10_000, 20));
        await look("drag-invitation");
        await player.Press(DrivingAction.Chat);
        await player.Wait(Tempo.Panel.Seconds);
        await look("drag-invitation-in-chat");
        await player.Click("DeclineChallenge");
        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);

        var stakes = world.Find<RaceStakeSelector>()!;
        stakes.Show(player.Game.Get<NetworkPlayerSpawner>().LocalPlayer!, "player_car");
        await look("drag-stake");
        stakes.Close();
        await player.Wait(Tempo.Panel.Seconds);

        bus.Publish(Topics.DragRace.DRAG_RACE_DONE, new DragRaceResults(true, false, false, Anna, Ben, Winnings: 10_000));
        await look("drag-result");
        bus.Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
        await look("drag-opponent-left");
        bus.Publish(Topics.DragRace.INVITATION_RECEIVED, new DragRaceInvitationPayload(racer, Ben.PlayerNickname, 10_000, 20));
        await look("drag-next-challenge");
        await player.Click("DeclineChallenge");
        world.Find<UIDragRaceStats>()!.OnBackPressed();
        await player.Wait(Tempo.Panel.Seconds);
    }
}
