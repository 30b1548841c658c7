using Movaria.Game;
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Lessons;

/// <summary>
/// A driver who keeps the rules passes every lesson with three stars, going on from one to the next, and is paid once for each.
/// In living traffic somebody may still run into him, so he may try again.
/// </summary>
internal class EveryLesson : Play
{
    private const float StuckSeconds = 100;
    private const int Attempts = 4;

    public override float TimeLimit => 20_000;

    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await player.Open<GarageOpening>();
        var catalog = player.Game.Get<MissionsCatalog>();
        foreach (var map in MapsListsContainer.From(player.Game.Get<Assets>()).GetMapsList(GameStateID.Missions))
        foreach (var type in Enum.GetValues<VehicleType>())
        {
            int last = -1;
            foreach (var lesson in catalog.GetMissions(type, map.MapName))
            {
                if (!Includes(map.MapName, lesson.IsExam))
                    continue;
                if (lesson.Place == last + 1)
                    await SceneLoaderManager.HotReloadNextMission();
                else
                    await new LessonOpening
                    {
                        Map = map.MapName,
                        VehicleType = type,
                        Number = lesson.Place,
                    }.Open(player.Game);
                last = lesson.Place;

                bool hasThreeStars = await Attempt(player, type, lesson);
                for (int attempt = 1; attempt < Attempts && !hasThreeStars; attempt++)
                {
                    await SceneLoaderManager.HotReloadMission();
                    hasThreeStars = await Attempt(player, type, lesson);
                }

                player.Check($"{type} {lesson.Place}, {lesson.Name}: three stars, shown and recorded", hasThreeStars);
            }
        }
    }

    protected virtual bool Includes(string map, bool isExam) => true;

    private static async Task<bool> Attempt(Player player, VehicleType type, MissionConfiguration lesson)
    {
        await player.GetReadyForLesson();
        var (time, mission, name) = (player.Game.Time, MissionManager.Instance, $"{type} {lesson.Place}, {lesson.Name}");
        var (money, start, movedAt) = (GameEconomyManager.Instance.GetMoney(), time.Now, time.Now);
        bool isSentBack = false,
            hasCarBraked = false;
        HashSet<string> contradictions = [];
        // A lesson may reach one of the player's goals as well, which pays on its own.
        int goals = 0;
        using var listening = player.Game.Get<Messenger>().Subscribe(Topics.Achievements.GOAL_REACHED, goal => goals += goal.MoneyReward);
        await player.DriveLesson(until: () =>
        {
            isSentBack |= player.Says(Advice.OntoRoad) || player.Says(Advice.TurnRound);
            hasCarBraked |= player.Says(Advice.CarBrakes);
            if (player.Contradiction is { } contradiction)
                contradictions.Add(contradiction);
            movedAt = player.Car.SpeedKmh > 1 ? time.Now : movedAt;
            return time.Now - movedAt > StuckSeconds;
        });
        player.Check($"{name}: the instructor sees no fix where there is none", !isSentBack);
        player.Check($"{name}: the instructor is right for the place {string.Join(", ", contradictions)}", contradictions.Count == 0);
        if (player.Route.Stops.Any(stop => stop.Place.Event == "Braking"))
            player.Check($"{name}: the car ahead brakes", hasCarBraked);
        var seconds = time.Now - start;
        // Long enough for a second payment to show.
        await player.Wait(1);

        var result = mission.GetMissionCompleteData();
        if (mission.InMission)
            await player.Picture($"{lesson.Name}-stuck");
        string end = mission.InMission ? $"not finished, at {player.Car.Transform.Position}" : $"${result.Profit}";
        var mistakes = mission.Scores.Where(score => score.Amount < 0).Select(score => $"{score.Reason} at {score.Place:0}");
        int credits = lesson.MinCredits + mission.Scores.Sum(score => score.Amount);
        player.Note(
            $"{name}: {player.Route.Length:0} m in {seconds:0} s, {end}, {credits} of {lesson.MaxCredits} credits {string.Join(", ", mistakes)}"
        );
        player.Check(
            $"{name}: a clean drive earns what was promised",
            credits > 0.9f * lesson.MaxCredits || mission.Mistakes.Any() || mission.InMission
        );
        bool isPayRight = mission.InMission ? result.Profit == 0 : result.Profit > 0;
        player.Check($"{name}: a pass is paid, once", isPayRight && GameEconomyManager.Instance.GetMoney() == money + goals + result.Profit);
        ProgressionMissionManager.Instance.GetMissionInfo(type, LevelManager.Instance.GameStateConfiguration.MapName, lesson.Id, out var record);
        return result.DisplayStars == 3 && record.NumberOfStars == 3;
    }
}
