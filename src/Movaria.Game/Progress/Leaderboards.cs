namespace Movaria.Game.Progress;

/// <summary>The race tracks' scenes have these names.</summary>
public enum LeaderboardId
{
    RaceTrack_01,
    RaceTrack_02,
    RaceTrack_03,
    DistanceDriven,
}

/// <param name="ServiceId">What the platform's game service calls this board.</param>
public sealed record LeaderboardInfo(LeaderboardId LeaderboardId, string ServiceId);

public sealed record LeaderboardHolder(IReadOnlyList<LeaderboardInfo> LeaderboardInfos)
{
    public const string Address = "progress/leaderboards";
}

/// <summary>The platform's game service, as far as scores go.</summary>
public interface IScoreService
{
    void ReportScore(long score, string leaderboard);
}

/// <summary>Nothing leaves the machine: scores go to the log.</summary>
internal sealed class LocalScoreService(Log log) : IScoreService
{
    public void ReportScore(long score, string leaderboard) => log.Info($"Score on {leaderboard}: {score}");
}
