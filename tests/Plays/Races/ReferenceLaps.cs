using Movaria.Game;
using Movaria.Game.Cars;
using Movaria.Game.Races;
using Movaria.Game.Startup;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Races;

/// <summary>
/// Measures how fast a good driver takes the weakest car of each category round each track. <c>content/races</c> has these
/// times, with some to spare; run it when a track or the cars have changed.
/// </summary>
internal sealed class ReferenceLaps : Play
{
    public override float TimeLimit => 36_000;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        player.FrameSeconds = 1 / 10f;
        TimeSpan? lap = null;
        player.Game.Get<Messenger>().Subscribe(Topics.Racing.LAP_COMPLETED, time => lap = time);
        foreach (string track in player.Game.Get<Assets>().AddressesIn("races").Select(address => Path.GetFileName(address)))
        foreach (var category in CarCategories.InGarageOrder)
        {
            string car = WeakestOf(category);
            await new RaceOpening
            {
                Map = track,
                Laps = 0,
                Car = car,
            }.Open(player.Game);
            var driver = new RacingDriver(player.Car);
            var laps = new List<double>();
            for (int number = 0; number < 2; number++)
            {
                lap = null;
                if (!await Wait.Until(() => lap is not null, atMost: 600))
                    break;
                laps.Add(lap!.Value.TotalSeconds);
            }

            player.Check(
                $"{track} {category} ({car}): {string.Join(", ", laps.Select(time => $"{time:0.00}"))} s, {driver.Trouble}",
                laps.Count == 2
            );
        }
    }

    private static string WeakestOf(CarCategory category) =>
        CarsManager.Instance.GetFilteredCarsByCategory(category).MinBy(car => CarsManager.Instance.GetCarRepo(car)!.Design.Data.Power)!;
}
