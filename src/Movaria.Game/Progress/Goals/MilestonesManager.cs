using Movaria.Game.Saving;

namespace Movaria.Game.Progress.Goals;

/// <summary>Counts towards the milestones. Each kind of deed advances all milestones of its group by one.</summary>
public sealed class MilestonesManager : Manager<MilestonesManager>
{
    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private Assets _assets;

    private MilestonesContainer _container = null!;
    private Dictionary<string, Milestone> _milestones = [];

    public void SetMilestones(MilestonesContainer container) => _milestones = (_container = container).GetMilestones();

    /// <summary>From here on the record and this manager hold the same milestones.</summary>
    public void SetData(Dictionary<string, Milestone> data)
    {
        // Begun anew, or an imported record would go on from the progress of the one before it.
        foreach (var (id, fresh) in _container.GetMilestones())
        {
            if (data.TryGetValue(id, out var saved))
                _milestones[id] = saved.Described<Milestone>(fresh);
            else
                data.Add(id, _milestones[id] = fresh);
        }
    }

    public IReadOnlyDictionary<string, Milestone> GetMilestones() => _milestones;

    public void OnLevelCompleted() => Increment("complete_20_levels", "complete_40_levels");

    public void OnKmDriven_GasCar() => Increment("drive_100_in_gas_car", "drive_1000_in_gas_car", "drive_10000_in_gas_car");

    public void OnKmDriven_ElectricCar() => Increment("drive_100_in_electric_car", "drive_1000_in_electric_car", "drive_10000_in_electric_car");

    public void OnKmDriven_Highway() => Increment("drive_500_highway", "drive_5000_highway", "drive_50000_highway");

    public void OnInviteFriend() => Increment("invite_5_friends", "invite_10_friends", "invite_20_friends");

    public void OnWinDragRace() => Increment("win_10_drag_races", "win_100_drag_races", "win_500_drag_races");

    public void OnBuyCar() => Increment("buy_5_cars", "buy_15_cars", "buy_30_cars");

    public void OnBuyUpgrade() => Increment("buy_100_upgrades", "buy_300_upgrades", "buy_1000_upgrades");

    public void OnAvoidTrafficEvent() => Increment("avoid_50_traffic_events", "avoid_200_traffic_events", "avoid_500_traffic_events");

    // Runs for every kilometre driven, so it leaves no garbage.
    private void Increment(params ReadOnlySpan<string> ids)
    {
        foreach (string id in ids)
        {
            if (!_milestones.TryGetValue(id, out var milestone) || milestone.IsCompleted)
                continue;

            milestone.Increment(1);
            _saves.SaveData<ProgressData>();
            if (!milestone.IsCompleted)
                continue;
            Log.Info($"REWARD FOR {id}");
            Publish(Topics.Achievements.GOAL_REACHED, milestone);
        }
    }

    protected override void OnCreated()
    {
        SetMilestones(_assets.Get<MilestonesContainer>(MilestonesContainer.Address));
        _saves.GetDataHandler<ProgressDataHandler>().HandTo(progress => SetData(progress.milestones), UntilDestroyed);
    }
}
