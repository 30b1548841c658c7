/*
 * Feeds milestones and daily objectives from the game's topics, and pays the reward when a goal is
 * reached. OnCreated finds both managers and notes the kilometre at which the player stands before
 * it begins to listen. Most handlers pass a deed straight on, while driving is counted by whole
 * kilometres of the saved total. Payment is a separate path: it starts from the topic for reached
 * goals and goes to the economy manager.
 */
using Movaria.Game.Cars;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Rules;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Rewards.Deeds;

/// <summary>The same for milestones and the objectives of the day. Their rewards are paid here.</summary>
public sealed class GoalDeeds : Component
{
    private const float ReachOfLane = 10;

    [Inject]
    private CarsDatabase _catalogue;

    [Inject]
    private Assets _assets;

    [Inject]
    private PersistentDataManager _saves;

    private MilestonesManager _milestones = null!;
    private DailyObjectivesManager _objectives = null!;
    /// <summary>
    /// The last whole kilometre of the saved total that OnDriven has seen.
    /// </summary>
    private int _kilometre;

    protected override void OnCreated()
    {
        _milestones = World.Find<MilestonesManager>()!;
        _objectives = World.Find<DailyObjectivesManager>()!;
        // Sets the starting point. Left at 0, a save with 1.4 kilometres would count one at the
        // first report, without having been driven now.
        _kilometre = Kilometre;

        Listen(Topics.Mission.MISSION_COMPLETED, OnLessonPassed, lesson => lesson.Success);
        Listen(Topics.Mission.TRAFFIC_EVENT_AVOIDED, _milestones.OnAvoidTrafficEvent);
        Listen(Topics.Car.DISTANCE_DRIVEN_CHANGED, OnDriven);
        Listen(Topics.Garage.CAR_BOUGHT, OnCarBought, car => !CarsManager.IsBodyKit(car));
        Listen(Topics.Performance.TUNING_PART_INCREASE, _ => _milestones.OnBuyUpgrade());
        Listen(Topics.Multiplayer.FRIEND_INVITATION_SENT, _milestones.OnInviteFriend);
        Listen(Topics.Multiplayer.LOCAL_PLAYER_SPAWNED, () => _objectives.IncrementDailyObjective("join_a_session"));
        Listen(Topics.DragRace.DRAG_RACE_DONE, OnDragRaceWon, race => race.Won);
        Listen(Topics.Achievements.GOAL_REACHED, Pay);
    }

    /// <summary>Of all that the player has ever driven, so that short drives add up as well.</summary>
    private int Kilometre => (int)_saves.GetData<LeaderboardData>().distanceDriven;

    private void OnLessonPassed((Guid, bool) lesson)
    {
        _milestones.OnLevelCompleted();
        // The map is chosen by its place, the first in the list of missions. Reordering that list
        // changes which one counts, and an empty list would throw.
        if (LevelManager.Instance.GameStateConfiguration.MapName == MapsListsContainer.From(_assets).GetMapsList(GameStateID.Missions)[0].MapName)
            _objectives.OnCompleteALevelInCity1();
    }

    /// <summary>
    /// The metres only give the occasion; the saved total decides. From 12.9 to 13.1 the whole
    /// number goes from 12 to 13 and one kilometre counts, whereas 12.2 to 12.8 does nothing.
    /// </summary>
    private void OnDriven(float metres)
    {
        if (Kilometre == _kilometre)
            return;

        // A jump, say from 12 to 40 or back to 3, counts nothing.
        bool isNext = Kilometre == _kilometre + 1;
        // Set before the checks below, so a kilometre that is skipped there isn't made up for
        // later.
        _kilometre = Kilometre;
        // Otherwise it is another record now.
        if (!isNext || LevelManager.InstanceOrNull?.PlayerCar.Alive is not { } car)
            return;

        if (car.Spec.Engine.IsElectric)
            _milestones.OnKmDriven_ElectricCar();
        else
            _milestones.OnKmDriven_GasCar();
        // With no lane or no road found the comparison with true fails, and the kilometre doesn't
        // count as motorway.
        if (LaneFacts.LaneFollowedBy(car.Transform, ReachOfLane)?.Lane.Road?.Kind.IsMotorway == true)
            _milestones.OnKmDriven_Highway();
        // One step for each full kilometre of the total, so the first can come after only 100
        // metres together if the total stood at 12.9.
        if (GameStateManager.Mode?.ID == GameStateID.Multiplayer)
            _objectives.IncrementDailyObjective("drive_10_km_with_others");
    }

    private void OnCarBought(string id)
    {
        _milestones.OnBuyCar();
        // A tier outside 1 to 5 has no objective, but the car has already counted for the
        // milestone.
        Action? bought = _catalogue.FindEntry(id)!.CarRepo.GetCarCategory().Tier() switch
        {
            1 => _objectives.OnBuyAT1Car,
            2 => _objectives.OnBuyAT2Car,
            3 => _objectives.OnBuyAT3Car,
            4 => _objectives.OnBuyAT4Car,
            5 => _objectives.OnBuyAT5Car,
            _ => null,
        };
        bought?.Invoke();
    }

    private void OnDragRaceWon(DragRaceResults race)
    {
        _milestones.OnWinDragRace();
        _objectives.IncrementDailyObjective("win_a_drag_race");
    }

    /// <summary>In the frame in which the goal is marked as reached, so that both are saved in one write.</summary>
    private void Pay(Goal goal)
    {
        var economy = World.Find<GameEconomyManager>()!;
        // A goal may pay both currencies, one or none; an amount of 0 is skipped.
        if (goal.MoneyReward > 0)
            economy.AddMoney(goal.MoneyReward);
        if (goal.CoinsReward > 0)
            economy.AddCoins(goal.CoinsReward);
    }
}
