using System.ComponentModel.DataAnnotations;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class LeaderboardData : IPersistentData
{
    /// <summary>Kilometres. Summed frame by frame, a float would stop growing after some thousand.</summary>
    [Range(0, 1e9)]
    public double distanceDriven;
}

public sealed class LeaderboardDataHandler : PersistentDataHandler<LeaderboardData>;
