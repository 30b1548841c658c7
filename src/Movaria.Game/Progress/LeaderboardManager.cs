using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

/// <summary>Counts the distance driven, and reports it and lap times to the leaderboards.</summary>
public sealed class LeaderboardManager : Manager<LeaderboardManager>
{
    private const double KilometresPerReport = 10;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private IScoreService _scores;

    [Inject]
    private Assets _assets;

    private Dictionary<LeaderboardId, LeaderboardInfo> _leaderboardDictionary = [];
    private LeaderboardData _data = new();

    public void SetData(LeaderboardData data) => _data = data;

    /// <param name="score">For a race track the best lap in milliseconds.</param>
    public void UpdateRacetrackScore(int score, LeaderboardId leaderboardId)
    {
        if (_leaderboardDictionary.TryGetValue(leaderboardId, out var board))
            _scores.ReportScore(score, board.ServiceId);
    }

    /// <param name="distance">Kilometres.</param>
    public void IncreaseDistanceDrive(double distance)
    {
        double reports = Math.Floor(_data.distanceDriven / KilometresPerReport);
        _data.distanceDriven += distance;
        _saves.SaveData<LeaderboardData>();
        if (Math.Floor(_data.distanceDriven / KilometresPerReport) > reports)
            UpdateRacetrackScore((int)_data.distanceDriven, LeaderboardId.DistanceDriven);
    }

    protected override void OnCreated()
    {
        _saves.GetDataHandler<LeaderboardDataHandler>().HandTo(SetData, UntilDestroyed);
        _leaderboardDictionary = _assets.Get<LeaderboardHolder>(LeaderboardHolder.Address).LeaderboardInfos.ToDictionary(info => info.LeaderboardId);
    }
}
