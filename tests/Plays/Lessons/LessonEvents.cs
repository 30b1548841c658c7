using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Events.Hazards;
using Movaria.Game.Lessons.Guidance;
using Movaria.Plays.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Lessons;

/// <summary>What happens along the way, each in several moments: the child, people crossing, roadworks, and a car that brakes.</summary>
internal sealed class LessonEvents : Play
{
    public override float TimeLimit => 600;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await DriveUpTo(player, "STOP_SIGNS", Advice.Child);
        await Watch(player, "child", 0.9f);

        await DriveUpTo(player, "RIGHT_OF_WAY", Advice.People);
        await Watch(player, "people", 1.6f);
        var crossing = player.RunningEvent!.Transform;
        for (int moment = 1; moment <= 6; moment++)
        {
            await player.PictureFrom(crossing.ToWorld(new(-1, 1.5f, 7)), crossing.ToWorld(new(-2, 0.9f, 0)), $"people-close-{moment}");
            await player.Wait(0.15f);
        }

        await DriveUpTo(player, "CHANGING_LANES", Advice.Roadworks);
        await Watch(player, "roadworks", 1.4f);

        // With an empty street, there is nobody but the lesson's own car.
        var traffic = CityMap.Instance.Traffic;
        traffic.Options.VehicleCount = 0;
        TrafficManager.Instance.ClearTrafficOnArea(traffic.Focus, 1000);
        await player.DriveLesson(until: () => player.Says(Advice.Distance));
        await player.Picture("car-ahead");
        await player.DriveLesson(until: () => player.Says(Advice.CarBrakes));
        var lead = player.Game.World.Find<LeadCar>()!.Vehicle!;
        player.Check("the car ahead brakes while under way", lead.Speed > 5);
        await Watch(player, "braking", 0.9f);
        await player.DriveLesson(until: () => player.Car.SpeedKmh < 3);
        player.Check("and the player has to stop behind it", lead.Speed == 0 && Vector3.Distance(lead.Pose.Position, traffic.Focus) < 15);
        await player.DriveLesson();
        player.Check("it drives on, and the lesson is passed", MissionManager.Instance is { InMission: false, MistakesMade: 0 });
    }

    private static async Task DriveUpTo(Player player, string lesson, Advice warning)
    {
        await new LessonOpening { Name = lesson }.Open(player.Game);
        await player.Game.Get<WalkerLooks>().Make();
        await player.GetReadyForLesson();
        await player.DriveLesson(until: () => player.Says(warning));
        player.Check($"the instructor says {warning.TextKey}", player.Says(warning));
    }

    private static async Task Watch(Player player, string name, float seconds)
    {
        for (int moment = 1; moment <= 4; moment++)
        {
            double end = player.Game.Time.Now + seconds;
            await player.DriveLesson(until: () => player.Game.Time.Now > end);
            await player.Picture($"{name}-{moment}");
        }
    }
}
