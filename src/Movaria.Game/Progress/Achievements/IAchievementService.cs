namespace Movaria.Game.Progress.Achievements;

/// <summary>The platform's game service, as far as achievements go.</summary>
public interface IAchievementService
{
    /// <param name="percent">100 for one that has been reached.</param>
    void ReportProgress(string achievement, double percent);
}

/// <summary>Nothing leaves the machine: achievements go to the log.</summary>
internal sealed class LocalAchievementService(Log log) : IAchievementService
{
    public void ReportProgress(string achievement, double percent) => log.Info($"Achievement {achievement}: {percent} %");
}
