/*
 * Goes from the garage into the city and back ten times and measures the game after each return.
 * The fourth measurement is the baseline, and the last one is held against it. Both are taken in
 * the garage, since a visit ends there, so like is compared with like.
 */
using Movaria.Game.FreeRide;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Plays.Loading;

/// <summary>Garage, city and back, again and again: nothing may pile up.</summary>
internal sealed class TenVisits : Play
{
    private const int Visits = 10;

    // By then every cache and pool has met what it keeps.
    private const int SettledAfter = 4;

    /// <summary>
    /// Four entries and a baseline after four visits: each time of day has been loaded once before
    /// it is taken.
    /// </summary>
    private static readonly DayTime[] Times = [DayTime.Sunset, DayTime.Night, DayTime.Rain, DayTime.Day];

    public override async Task Run(Player player)
    {
        await player.Open<StartOpening>();
        await player.Wait(1);
        await player.Picture("garage");

        Burden settled = default,
            last = default;
        for (int visit = 1; visit <= Visits; visit++)
        {
            // Visit 5 gives 4 % 4 = 0, sunset again; visit 10 gives 9 % 4 = 1, night.
            await Visit(player, Times[(visit - 1) % Times.Length], takesPictures: visit is 1 or Visits);
            last = Burden.Of(player.Game);
            player.Note($"visit {visit}: {last}");
            if (visit == SettledAfter)
                settled = last;
        }

        await player.Picture("garage-again");
        player.Check("no objects are left over", last.Components <= settled.Components);
        player.Check("no meshes are left over", last.MeshMegabytes <= settled.MeshMegabytes);
        // Managed memory may grow by 12 MB, whereas components and whole megabytes of meshes may
        // not grow at all.
        player.Check("the memory is flat", last.Megabytes <= settled.Megabytes + 12);
    }

    private static async Task Visit(Player player, DayTime time, bool takesPictures)
    {
        var ride = new FreeRideOpening { DayTime = time }.Open(player.Game);
        await player.Until("the loading screen covers the garage", () => player.Game.Get<PictureModule>().Covered.Any);
        if (takesPictures)
            await player.Picture("loading");
        await ride;
        await player.Wait(1);
        player.Check("the car is in the city", LevelManager.Instance.CarLoaded && !LoadingScreenController.IsShowing);
        if (takesPictures)
            await player.Picture("city");

        await player.Open<GarageOpening>();
        await player.Wait(1);
    }
}
