using Movaria.Session.Rooms;

namespace Movaria.Game.Online.Friends;

/// <summary>
/// Decides whether another player may put something on this player's screen: a challenge, an invitation, the wish to be
/// friends. It counts by who he is, so it changes nothing if he leaves the room and comes back.
/// </summary>
public sealed class OthersRequests(Clock clock)
{
    /// <summary>What has just come up, or changed, can't be accepted for so long: the player may have meant to press something else.</summary>
    public const float ReadingSeconds = 0.6f;

    /// <summary>Who isn't accepted is heard so often at once, and after that once in so many seconds.</summary>
    private const int MostInVain = 3;
    private const double Peace = 60;

    private readonly Dictionary<string, (Allowance InVain, int LeastStake)> _asked = [];

    /// <summary>Call it right before something comes up: it is counted.</summary>
    /// <param name="who">His user id or, where no server knows him, his name.</param>
    /// <param name="stake">Whoever asks for less than ever before is heard in any case: two may haggle.</param>
    public bool MayShow(string who, int stake = int.MaxValue)
    {
        var (inVain, leastStake) = _asked.GetValueOrDefault(who, (new Allowance(1 / Peace, MostInVain), int.MaxValue));
        if (!inVain.Take(1, clock.RealNow) && stake >= leastStake)
            return false;
        _asked[who] = (inVain, Math.Min(stake, leastStake));
        return true;
    }

    /// <summary>The player has accepted what he asked for, or asks him for something himself.</summary>
    public void Reset(string who) => _asked.Remove(who);
}
