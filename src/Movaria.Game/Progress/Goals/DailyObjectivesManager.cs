/*
 * Holds the player's objectives of the day, draws new ones when they expire and counts what he
 * does towards them. OnCreated loads the lists to draw from and then asks for the saved progress,
 * whose selection SetData adopts. OnFrame watches the expiry date, and the OnBuy and OnComplete
 * methods pass fixed ids to IncrementDailyObjective, which publishes an objective once it is done.
 * Selection and record are one object, so changes are made in place and then saved.
 */
using Movaria.Game.Saving;

namespace Movaria.Game.Progress.Goals;

/// <summary>Draws five objectives, which stay for 24 hours, and counts towards them.</summary>
public sealed class DailyObjectivesManager : Manager<DailyObjectivesManager>
{
    private static readonly TimeSpan OneDay = TimeSpan.FromDays(1);

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private InternetTime _time;

    [Inject]
    private Assets _assets;

    private SelectedDailyObjectives _currentDailyObjectives = new();
    private DailyObjectivesContainer _dailyObjectivesContainer = null!;

    public void SetDailyObjectivesContainer(DailyObjectivesContainer container) => _dailyObjectivesContainer = container;

    /// <summary>From here on the record and this manager hold the same selection.</summary>
    public void SetData(SelectedDailyObjectives data)
    {
        _currentDailyObjectives = data;
        data.ExpiryDate = _time.NoLaterThan(data.ExpiryDate, OneDay);
        // A record without any objectives, such as a new one, gets its first draw at once.
        if (data.DailyObjectives.Count == 0)
            SelectNewDailyObjectives();
    }

    public SelectedDailyObjectives GetDailyObjectives() => _currentDailyObjectives;

    /// <summary>One for driving, two with others and two of all kinds; fewer where a list has no more.</summary>
    public void SelectNewDailyObjectives()
    {
        var selection = _currentDailyObjectives.DailyObjectives;
        // Emptied rather than replaced, because the saved record holds this same dictionary.
        selection.Clear();
        Draw(_dailyObjectivesContainer.GameplayDailyObjectives, 1);
        Draw(_dailyObjectivesContainer.MultiplayerDailyObjectives, 2);
        Draw(_dailyObjectivesContainer.MiscDailyObjectives, 2);
        // Counts from the moment of the draw, not from the old expiry, so a player who was away
        // for three days gets one new set with a full day.
        _currentDailyObjectives.ExpiryDate = _time.UtcNow + OneDay;
        _saves.SaveData<ProgressData>();

        void Draw(IReadOnlyList<DailyObjective> templates, int count)
        {
            // Leaves out what an earlier list has given: an id drawn for multiplayer can't come
            // again from the misc list, where Add would throw.
            DailyObjective[] left = [.. templates.Where(template => !selection.ContainsKey(template.Id))];
            Chance.Of("daily objectives").Shuffle(left);
            // DistinctBy guards Add against an id that is twice in one list. Fresh makes a copy,
            // so counting leaves the template untouched.
            foreach (var template in left.DistinctBy(template => template.Id).Take(count))
                selection.Add(template.Id, template.Fresh<DailyObjective>());
        }
    }

    public void OnBuyAT1Car() => IncrementDailyObjective("buy_a_t1_car");

    public void OnBuyAT2Car() => IncrementDailyObjective("buy_a_t2_car");

    public void OnBuyAT3Car() => IncrementDailyObjective("buy_a_t3_car");

    public void OnBuyAT4Car() => IncrementDailyObjective("buy_a_t4_car");

    public void OnBuyAT5Car() => IncrementDailyObjective("buy_a_t5_car");

    public void OnCompleteALevelInCity1() => IncrementDailyObjective("complete_a_level_in_city_1");

    /// <summary>Only those of today count.</summary>
    public void IncrementDailyObjective(string id)
    {
        // An id that wasn't drawn today is the usual case and is ignored. Stopping at completed
        // ones keeps the reward from being published twice.
        if (!_currentDailyObjectives.DailyObjectives.TryGetValue(id, out var objective) || objective.IsCompleted)
            return;

        objective.Increment(1);
        _saves.SaveData<ProgressData>();
        // With an EndValue of 3, the first two calls end here and the third goes on to publish.
        if (!objective.IsCompleted)
            return;
        Log.Info($"REWARD FOR {id}");
        Publish(Topics.Achievements.GOAL_REACHED, objective);
    }

    protected override void OnCreated()
    {
        // Comes first, since SetData may draw at once and needs the lists.
        SetDailyObjectivesContainer(_assets.Get<DailyObjectivesContainer>(DailyObjectivesContainer.Address));
        _saves.GetDataHandler<ProgressDataHandler>().HandTo(progress => SetData(progress.selectedDailyObjectives), UntilDestroyed);
    }

    protected override void OnFrame()
    {
        if (_time.UtcNow > _currentDailyObjectives.ExpiryDate)
            SelectNewDailyObjectives();
    }
}
