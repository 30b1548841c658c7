using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class LeaderboardData : IPersistentData
{
    /// <summary>Kilometres. Summed frame by frame, a float would stop growing after some thousand.</summary>
    public double distanceDriven;
}

public sealed class LeaderboardDataHandler : PersistentDataHandler<LeaderboardData>;
