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

    /// <summary>In kilometres.</summary>
    public double DistanceDriven => _data.distanceDriven;

    public void SetData(LeaderboardData data) => _data = data;

    /// <summary>The quickest that the player has ever driven on a track; null before the first race there.</summary>
    public TimeSpan? GetBestLap(LeaderboardId track) =>
        _data.BestLaps.TryGetValue($"{track}", out double milliseconds) ? TimeSpan.FromMilliseconds(milliseconds) : null;

    /// <param name="score">For a race track the best lap in milliseconds.</param>
    public void UpdateRacetrackScore(int score, LeaderboardId leaderboardId)
    {
        if (leaderboardId != LeaderboardId.DistanceDriven && !(GetBestLap(leaderboardId)?.TotalMilliseconds <= score))
        {
            _data.BestLaps[$"{leaderboardId}"] = score;
            _saves.SaveData<LeaderboardData>();
        }

        if (_leaderboardDictionary.TryGetValue(leaderboardId, out var board))
            _scores.ReportScore(score, board.ServiceId);
    }

    /// <param name="distance">Kilometres.</param>
    public void IncreaseDistanceDrive(double distance)
    {
        _data.distanceDriven += distance;
        _saves.SaveData<LeaderboardData>();
        if (_data.distanceDriven - _data.ReportedDistance < KilometresPerReport)
            return;

        _data.ReportedDistance = _data.distanceDriven;
        UpdateRacetrackScore((int)_data.distanceDriven, LeaderboardId.DistanceDriven);
    }

    protected override void OnCreated()
    {
        _saves.GetDataHandler<LeaderboardDataHandler>().HandTo(SetData, UntilDestroyed);
        _leaderboardDictionary = _assets.Get<LeaderboardHolder>(LeaderboardHolder.Address).LeaderboardInfos.ToDictionary(info => info.LeaderboardId);
    }
}
