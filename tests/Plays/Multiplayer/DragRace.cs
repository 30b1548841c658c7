using Movaria.Game;
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Multiplayer;

/// <summary>A run alone on a drag strip.</summary>
internal sealed class DragRace : Play
{
    public override async Task Run(Player player)
    {
        await player.DriveTogether("sarissa", "drag");
        DragRaceResults? result = null;
        player.Game.Get<Messenger>().Subscribe(Topics.DragRace.DRAG_RACE_DONE, done => result = done);

        var street = player.Car.Transform.Position;
        await player.DriveOntoStrip();
        await player.Picture("at-the-strip");
        await player.Press(DrivingAction.NameplateOffer);
        await player.Until("he may start alone", () => player.Sees("DragRaceButton") && player.Racer.Busy is false, atMost: 3);
        await player.Wait(0.7f);
        await player.Picture("alone-in-the-queue");
        await player.Click("DragRaceButton");
        await player.RunDragRace(withPictures: true);
        await player.Wait(0.7f);
        await player.Picture("result-alone");
        player.Note($"{result}");
        player.Check("he has finished", result is { IsSolo: true, Won: true, PlayerResults: { Time: > 5 and < 40, MaxSpeedKmh: > 80 } });
        await player.Click("DragDecline");
        await player.Wait(0.5f);
        player.Check("he is back behind the start", !player.Racer.Busy);
        await player.Picture("back");
    }
}
