using Movaria.Game.City;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Lessons;

/// <summary>What a play's player does in a lesson.</summary>
internal static class LessonWords
{
    extension(Player player)
    {
        public LessonRoute Route => player.Game.World.Find<MissionLoader>()?.Route ?? throw new PlayException("No lesson is loaded");

        /// <summary>Belt, engine, and lights where they are needed.</summary>
        public Task GetReadyForLesson() => player.GetReadyToDrive(lights: LightingResolver.LastDayTime is DayTime.Night or DayTime.Rain);

        /// <summary>From the start until the lesson is over, passed or failed, or until something holds.</summary>
        public Task DriveLesson(DrivingStyle? style = null, Func<bool>? until = null) =>
            player.DriveAlong(
                [.. player.Route.Nodes.Select(node => node.worldPosition)],
                style,
                () => MissionManager.Instance is not { InMission: true, HasFailed: false } || until?.Invoke() is true,
                atMost: 400
            );
    }
}
