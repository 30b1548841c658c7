using Movaria.Game.Driving.Keys;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Guidance;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Lessons;

/// <summary>A new player watches the opening shot, does what the instructor says and nothing else, and passes.</summary>
internal sealed class FirstLesson : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<LessonOpening>();
        await player.Wait(1.2f);
        player.Check("the shot names the lesson", player.Sees("LessonTitle"));
        await player.Picture("opening");
        await player.Press(DrivingAction.Throttle, 3);
        player.Check("nobody drives during the shot", player.Car.SpeedKmh < 0.5f);
        await player.Picture("opening-end");
        await player.Wait(2.5f);

        foreach (var advice in (Advice[])[Advice.Belt, Advice.StartEngine, Advice.MoveOff])
        {
            await player.Until($"the instructor says {advice.TextKey}", () => player.Sees(advice.TextKey));
            if (advice == Advice.Belt)
                await player.Picture("belt");
            await player.Press(advice.Actions[0]);
        }

        await player.DriveLesson(until: () => player.Sees(Advice.StopHere.TextKey));
        await player.Picture("stop-here");
        await player.DriveLesson(until: () => player.Car.Transform.Position.X < -270);
        await player.Picture("bridge");
        await player.DriveLesson();
        await player.Wait(3);
        await player.Picture("passed");
        player.Check("passed without a mistake", MissionManager.Instance is { InMission: false, MistakesMade: 0, HasFailed: false });
    }
}
