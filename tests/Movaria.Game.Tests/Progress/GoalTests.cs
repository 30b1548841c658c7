using Movaria.Game.Progress;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Saving;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Progress;

public sealed class GoalTests : IDisposable
{
    private readonly GameHost _game = GameSetup.Create();
    private readonly List<string> _rewards = [];

    public GoalTests() =>
        _game.Log.Written += entry =>
        {
            if (entry.Message.StartsWith("REWARD FOR ", StringComparison.Ordinal))
                _rewards.Add(entry.Message);
        };

    private static ProgressData Record => PersistentDataManager.Instance.GetData<ProgressData>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Milestones_go_on_where_the_record_stood_and_end_once()
    {
        Record.milestones["complete_20_levels"] = new Milestone
        {
            Id = "complete_20_levels",
            EndValue = 20,
            Progress = 19,
        };
        Record.milestones["no longer asked"] = new Milestone();
        var milestones = MilestonesManager.InitGO();
        Action[] deeds =
        [
            milestones.OnLevelCompleted,
            milestones.OnKmDriven_GasCar,
            milestones.OnKmDriven_ElectricCar,
            milestones.OnKmDriven_Highway,
            milestones.OnInviteFriend,
            milestones.OnWinDragRace,
            milestones.OnBuyCar,
            milestones.OnBuyUpgrade,
            milestones.OnAvoidTrafficEvent,
        ];

        foreach (var deed in deeds.Concat(deeds))
            deed();

        // Each milestone of the game has heard of its deed.
        Assert.Equal(26, milestones.GetMilestones().Count);
        Assert.All(milestones.GetMilestones(), goal => Assert.Equal(goal.Key == "complete_20_levels" ? 20 : 2, goal.Value.Progress));
        Assert.Equal(["REWARD FOR complete_20_levels"], _rewards);
        Assert.Equal(27, Record.milestones.Count);
    }

    [Fact]
    public void Five_objectives_last_a_day_and_a_short_list_gives_what_it_has()
    {
        var objectives = DailyObjectivesManager.InitGO();
        var selected = Record.selectedDailyObjectives;
        var expiry = selected.ExpiryDate;
        Assert.Equal(5, selected.DailyObjectives.Count);
        foreach (
            var deed in (Action[])
                [
                    objectives.OnBuyAT1Car,
                    objectives.OnBuyAT2Car,
                    objectives.OnBuyAT3Car,
                    objectives.OnBuyAT4Car,
                    objectives.OnBuyAT5Car,
                    objectives.OnCompleteALevelInCity1,
                ]
        )
            deed();
        Assert.Equal(3, _rewards.Count);

        _game.Get<ScriptedCalendar>().Advance(TimeSpan.FromHours(25));
        _game.Step();
        Assert.Equal(expiry.AddHours(25), selected.ExpiryDate, TimeSpan.FromSeconds(1));
        Assert.All(selected.DailyObjectives.Values, objective => Assert.False(objective.IsCompleted));

        DailyObjective only = new() { Id = "only" };
        objectives.SetDailyObjectivesContainer(new([only], [only, only], []));
        objectives.SelectNewDailyObjectives();
        Assert.Equal(["only"], objectives.GetDailyObjectives().DailyObjectives.Keys);
    }
}
