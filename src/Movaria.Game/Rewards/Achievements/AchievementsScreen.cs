/*
 * Shows the player's progress on four tabs: three of achievements by subject, and a last one with
 * daily objectives, milestones and personal records. Build creates the tabs and calls Show, which
 * replaces the content of _page and runs again at each change of tab. Tiles and Goals turn
 * progress into GoalTile elements, while Leaderboard makes ScoreLine elements. The figures are
 * read from the managers as the elements are made, so a shown tab keeps its numbers until it is
 * filled again.
 */
using Movaria.Game.Menus;
using Movaria.Game.Navigation;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Achievements;

/// <summary>All that can be reached, by subject, and how far the player is.</summary>
public sealed class AchievementsScreen : BaseScreen
{
    private const int Columns = 3;

    [Inject]
    private Assets _assets;

    /// <summary>
    /// Remains the same element for the life of the screen, so Show can exchange what is in it
    /// without building the page anew.
    /// </summary>
    private readonly Element _page = new();
    private AchievementsManager _achievements = null!;
    /// <summary>
    /// The tab shown last. Build starts from it, so a page that is built again opens where the
    /// player was.
    /// </summary>
    private int _tab;

    public enum Action
    {
        Achievements,
    }

    public override Enum[] OpenedBy => [Action.Achievements];

    protected override void OnCreated()
    {
        base.OnCreated();
        // Has to be set before Build runs, as Tiles uses it without a check.
        _achievements = World.Find<AchievementsManager>()!;
    }

    protected override Element Build()
    {
        var tabs = new Choice(
            ChoiceLook.Tabs,
            Text("ACHIEVEMENTS_DRIVING"),
            Text("ACHIEVEMENTS_CARS"),
            Text("ACHIEVEMENTS_PEOPLE"),
            Text("MILESTONES")
        )
            .Naming("AchievementsDriving", "AchievementsCars", "AchievementsPeople", "Milestones")
            .Starting(_tab);
        tabs.Changed += Show;
        // Changed only fills the page when the player switches, so the first content is put in
        // here.
        Show(_tab);
        return Page("ACHIEVEMENTS", _page, tabs).Frosted();
    }

    private void Show(int tab)
    {
        _tab = tab;
        var all = _assets.Get<AchievementHolder>(AchievementHolder.Address);
        // The numbers follow the order of the labels in Build: a tab inserted there shifts the
        // cases here. Anything from 3 on falls to the goals.
        Element tiles = tab switch
        {
            0 => Tiles([.. all.Missions, .. all.Gameplay, .. all.Distance, .. all.Racetrack]),
            1 => Tiles([.. all.Cars, .. all.CarCustomization, .. all.CarPerformance]),
            2 => Tiles([.. all.Character, .. all.Multiplayer]),
            _ => Goals(),
        };
        // Without this the tiles of the former tab would stay beside the new ones.
        _page.Clear();
        _page.Add(new ScrollView { tiles.Pad(6, 6, 14, 6) });
    }

    private Grid Tiles(IReadOnlyList<AchievementInfo> achievements)
    {
        var grid = NewGrid();
        foreach (var info in achievements)
        {
            if (_achievements.Find(info.AchievementId) is not { } reached)
                continue;
            // An achievement with categories is measured by how many of them are done, and its own
            // Progress and Goal are passed over: two done out of five gives 2 and 5. Without
            // categories its own two numbers are used.
            var (now, goal) =
                reached.Categories.Count > 0
                    ? (reached.Categories.Values.Count(isDone => isDone), reached.Categories.Count)
                    : (reached.Progress, reached.Goal);
            grid.Add(new GoalTile(Symbol.Trophy, info.Text, now, goal, reached.AchievementGranted, Strings) { Name = $"{info.AchievementId}" });
        }

        return grid;
    }

    private Column Goals() =>
        new(Space.M)
        {
            new Label(Text("OBJECTIVES"), TypeScale.Label, Palette.Signal),
            Goals(World.Find<DailyObjectivesManager>()!.GetDailyObjectives().DailyObjectives.Values),
            new Label(Text("MILESTONES"), TypeScale.Label, Palette.Signal).Gap(top: Space.S),
            Goals(World.Find<MilestonesManager>()!.GetMilestones().Values),
            Leaderboard(),
        };

    private Grid Goals(IEnumerable<Goal> goals)
    {
        var grid = NewGrid();
        foreach (var goal in goals)
            grid.Add(
                new GoalTile(Symbol.Medal, goal.Text, goal.Progress, goal.EndValue, goal.IsCompleted, Strings, goal.MoneyReward, goal.CoinsReward)
                {
                    Name = goal.Id,
                }
            );
        return grid;
    }

    /// <summary>The player's own best: nobody collects those of others.</summary>
    private Column Leaderboard()
    {
        var boards = World.Find<LeaderboardManager>()!;
        var best = new Column(Space.S) { new Label(Text("LEADERBOARD_LAPS"), TypeScale.Label, Palette.Signal).Gap(top: Space.S) };
        // DistanceDriven is a total and has no lap time, so it is left out here and gets its own
        // line below. A new member of the enum gets a line by itself, but needs a text under its
        // MAP_ key.
        foreach (var track in Enum.GetValues<LeaderboardId>().Where(board => board != LeaderboardId.DistanceDriven))
            best.Add(
                new ScoreLine(Symbol.FlagCheckered, Text($"MAP_{track}"), boards.GetBestLap(track) is { } lap ? TimeFormatter.Race(lap) : "–")
                {
                    Name = $"{track}",
                }
            );
        best.Add(new Label(Text("PROFILE_DISTANCE"), TypeScale.Label, Palette.Signal).Gap(top: Space.S));
        // The total is multiplied by 1000 before it is formatted: 12.5 is handed on as 12500.
        best.Add(
            new ScoreLine(Symbol.RoadVariant, Text("LEADERBOARD_ALL_CARS"), TripFormat.Distance((float)(boards.DistanceDriven * 1000), Strings))
            {
                Name = $"{LeaderboardId.DistanceDriven}",
            }
        );
        return best;
    }

    private static Grid NewGrid() => Grid.Tiles(Columns, Space.M);
}
