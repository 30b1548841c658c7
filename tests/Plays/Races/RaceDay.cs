using Movaria.Game;
using Movaria.Game.Core;
using Movaria.Game.Races;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Races;

/// <summary>An afternoon at the tracks.</summary>
internal sealed class RaceDay : Play
{
    public override float TimeLimit => 3600;

    public override async Task Run(Player player)
    {
        await new RaceOpening { Laps = 2 }.Open(player.Game);
        await player.Until("the belt is on", () => player.Car.IsAwake);
        var driver = new RacingDriver(player.Car);
        await player.Wait(3);
        await player.Picture("countdown");
        await player.Wait(1.2f);
        await player.Picture("start");
        int lap = 0;
        player.Game.Get<Messenger>().Subscribe(Topics.Racing.LAP_COMPLETED, time => player.Note($"lap {++lap}: {time}"));
        for (int i = 0; i < 20; i++)
        {
            await player.Wait(4);
            player.Note($"{player.Car.Transform.Position:0} {player.Car.SpeedKmh:0} km/h");
            if (i % 4 == 0)
                await player.Picture($"lap-{i}");
        }
        await player.Until("the race is over", () => player.Sees("FinalTime"), atMost: 400);
        await player.Wait(1);
        await player.Picture("result-1");
        await player.Wait(4);
        await player.Picture("result-2");
    }
}
