using Movaria.Game.Races;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Races;

/// <summary>An afternoon at the tracks.</summary>
internal sealed class RaceDay : Play
{
    public override float TimeLimit => 3600;

    public override async Task Run(Player player)
    {
        foreach (
            var (map, time, from) in new[]
            {
                ("RaceTrack_02", DayTime.Day, 1750),
                ("RaceTrack_03", DayTime.Night, 0),
                ("RaceTrack_01", DayTime.Day, 0),
            }
        )
        {
            await new RaceOpening
            {
                Laps = 1,
                Map = map,
                DayTime = time,
                Car = "skim",
            }.Open(player.Game);
            await player.Until("the belt is on", () => player.Car.IsAwake);
            var driver = new RacingDriver(player.Car);
            await player.Wait(6);
            for (int i = 0; i < 16; i++)
            {
                await player.Until("there", () => driver.Along > from + i * (from > 0 ? 40 : 170) && driver.Along < 2900, atMost: 150);
                await player.Picture($"{map}-{i}");
            }
        }
    }
}
