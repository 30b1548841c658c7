using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class LeaderboardData : IPersistentData
{
    /// <summary>Kilometres. Summed frame by frame, a float would stop growing after some thousand.</summary>
    [Range(0, 1e9)]
    public double distanceDriven;

    /// <summary>What <see cref="distanceDriven"/> was when the leaderboard last heard of it.</summary>
    [Range(0, 1e9)]
    public double ReportedDistance;

    /// <summary>In milliseconds, by the name of the track.</summary>
    [Range(0, 1e9)]
    public Dictionary<string, double> BestLaps = [];
}

public sealed class LeaderboardDataHandler : PersistentDataHandler<LeaderboardData>;
