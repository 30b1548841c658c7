using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;

namespace Movaria.Plays.Lessons;

/// <summary>A driver who keeps the rules passes every lesson with three stars, going on from one to the next, and is paid once for each.</summary>
internal sealed class EveryLesson : Play
{
    public override float TimeLimit => 4000;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await player.Open<GarageOpening>();
        foreach (var type in Enum.GetValues<VehicleType>())
        foreach (var lesson in player.Game.Get<MissionsCatalog>().GetMissions(type, LevelManager.DEFAULT_MAP_NAME))
        {
            if (lesson.Id == 1)
                await new LessonOpening { VehicleType = type }.Open(player.Game);
            else
                await SceneLoaderManager.HotReloadNextMission();
            await Pass(player, type, lesson);
        }
    }

    private static async Task Pass(Player player, VehicleType type, MissionConfiguration lesson)
    {
        await player.GetReadyForLesson();
        var (money, start) = (GameEconomyManager.Instance.GetMoney(), player.Game.Time.Now);
        await player.DriveLesson();
        var seconds = player.Game.Time.Now - start;
        // Long enough for a second payment to show.
        await player.Wait(1);

        var (mission, name) = (MissionManager.Instance, $"{type} {lesson.Id}, {lesson.Name}");
        var result = mission.GetMissionCompleteData();
        ProgressionMissionManager.Instance.GetMissionInfo(type, LevelManager.DEFAULT_MAP_NAME, lesson.Id - 1, out var record);
        player.Note($"{name}: {player.Route.Length:0} m in {seconds:0} s, ${result.Profit} {string.Join(", ", mission.Mistakes)}");
        player.Check($"{name}: three stars, shown and recorded", result.DisplayStars == 3 && record.NumberOfStars == 3);
        player.Check($"{name}: paid once", result.Profit >= lesson.MinCredits && GameEconomyManager.Instance.GetMoney() == money + result.Profit);
    }
}
