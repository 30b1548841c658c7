/*
 * Opens lesson 1 for a truck on each listed map and drives it until the mission ends, checking the
 * trailer on the way. The trailer must hang on right after opening and again after a hot reload,
 * and the player is got ready anew after both. The lesson is then driven in stretches with a
 * picture after each. At the end the trailer must be off and the mission over with no mistakes.
 */
using Movaria.Game.Lessons;
using Movaria.Game.Loading;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Towing;

/// <summary>Lessons that begin with a trailer and end without it.</summary>
internal sealed class TrailerLessons : Play
{
    public override bool RunsInCi => false;

    public override float TimeLimit => 1500;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        foreach (string map in (string[])["outsideUSA"])
        {
            await new LessonOpening
            {
                Map = map,
                VehicleType = VehicleType.Truck,
                Number = 1,
                Car = "hauler",
            }.Open(player.Game);
            player.Check($"{map}: the trailer hangs on the lorry", IsTowing(player));
            await player.GetReadyForLesson();
            await SceneLoaderManager.HotReloadMission();
            player.Check($"{map}: also after a restart", IsTowing(player));
            await player.GetReadyForLesson();
            int picture = 0;
            // A lesson that never ends leaves after 40 pictures, and the last check then fails
            // because InMission is still true.
            while (MissionManager.Instance is { InMission: true, HasFailed: false } && picture < 40)
            {
                // A stretch lasts at least 14 s of game time unless the drive ends sooner, and
                // longer while an event is running.
                double next = player.Game.Time.Now + 14;
                // The last metres can't be begun anew.
                await player.DriveLesson(until: () => player.Game.Time.Now > next && player.RunningEvent is null);
                await player.Picture($"{map}-{++picture}");
            }

            player.Note($"{map}: {string.Join(", ", MissionManager.Instance.Mistakes)}");
            player.Check(
                $"{map}: delivered without a mistake",
                !IsTowing(player) && MissionManager.Instance is { InMission: false, MistakesMade: 0 }
            );
        }
    }

    private static bool IsTowing(Player player) => player.Car.Object.GetRequired<TowTrailer>().IsAttached;
}
