/*
 * Drives two trailer lessons from start to finish, each in three stretches: until the car has
 * stopped for the trailer, until it is coupled, and to the end. DriveLesson picks up each time
 * where the last stretch ended.
 */
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Events.Parking;
using Movaria.Game.Towing;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;

namespace Movaria.Plays.Towing;

/// <summary>Lessons in which a trailer waits at the kerb: back up to it, couple it, take it where it belongs.</summary>
internal sealed class FetchTheTrailer : Play
{
    public override bool RunsInCi => false;

    public override float TimeLimit => 1500;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        foreach (var (map, number) in ((string, int)[])[("outsideGermany", 4), ("Highway_USA", 4)])
        {
            await new LessonOpening { Map = map, Number = number }.Open(player.Game);
            await player.GetReadyForLesson();
            // Both conditions are needed: the event may begin while the car is still rolling, and
            // the picture is meant to show it nearly at rest.
            await player.DriveLesson(until: () => player.RunningEvent is RouteEventAttachTrailer && player.Car.SpeedKmh < 2);
            await player.Picture($"{map}-past-it");
            await player.DriveLesson(until: () => IsTowing(player));
            player.Check($"{map}: the trailer hangs on the car", IsTowing(player));
            await player.Picture($"{map}-coupled");
            await player.DriveLesson();
            await player.Wait(1);
            player.Note($"{map}: {string.Join(", ", MissionManager.Instance.Mistakes)}");
            // A lesson that has merely ended is not enough: the trailer must be off the car as
            // well, and no mistake made.
            player.Check(
                $"{map}: delivered without a mistake",
                !IsTowing(player) && MissionManager.Instance is { InMission: false, MistakesMade: 0 }
            );
        }
    }

    private static bool IsTowing(Player player) => player.Car.Object.GetRequired<TowTrailer>().IsAttached;
}
