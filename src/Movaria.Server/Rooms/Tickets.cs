using System.Security.Cryptography;
using System.Text;

namespace Movaria.Server.Rooms;

/// <summary>
/// Proves to a room who somebody is, once. A room is on one node, so that node alone remembers which tickets were used.
/// </summary>
internal sealed class Tickets(byte[] secret, TimeProvider time)
{
    private static readonly TimeSpan Life = TimeSpan.FromMinutes(1);

    private readonly Dictionary<string, long> _used = [];

    /// <summary>Deleted accounts and ended sessions, each with the time at which its last ticket would have run out.</summary>
    private readonly Dictionary<string, long> _gone = [];
    private readonly Lock _lock = new();

    public string Write(string room, Guest guest)
    {
        long until = (time.GetUtcNow() + Life).ToUnixTimeSeconds();
        string number = Convert.ToHexString(RandomNumberGenerator.GetBytes(8));
        string text = $"{until} {number} {guest.User} {guest.Session} {Encode(guest.Nickname)}";
        return $"{text} {Sign(room, text)}";
    }

    /// <summary>The player to whom the ticket belongs. Null if it isn't good for this room, or has run out.</summary>
    public Guest? Take(string room, string ticket)
    {
        int end = ticket.LastIndexOf(' ');
        if (
            end < 0
            || !CryptographicOperations.FixedTimeEquals(
                Encoding.UTF8.GetBytes(Sign(room, ticket[..end])),
                Encoding.UTF8.GetBytes(ticket[(end + 1)..])
            )
        )
            return null;

        string[] parts = ticket.Split(' ');
        (long until, string number) = (long.Parse(parts[0]), parts[1]);
        long now = time.GetUtcNow().ToUnixTimeSeconds();
        lock (_lock)
        {
            Forget(_used, now);
            Forget(_gone, now);
            return until >= now && !IsGone(parts[2]) && !IsGone(parts[3]) && _used.TryAdd(number, until)
                ? new Guest(parts[2], Encoding.UTF8.GetString(Convert.FromHexString(parts[4])), Session: parts[3])
                : null;
        }

        bool IsGone(string userOrSession) => until <= _gone.GetValueOrDefault(userOrSession);
    }

    /// <summary>Makes all tickets useless that this user or session has got so far.</summary>
    public void End(string userOrSession)
    {
        lock (_lock)
            _gone[userOrSession] = (time.GetUtcNow() + Life).ToUnixTimeSeconds();
    }

    private static void Forget(Dictionary<string, long> entries, long now)
    {
        foreach ((string old, _) in entries.Where(entry => entry.Value < now).ToArray())
            entries.Remove(old);
    }

    private string Sign(string room, string text) =>
        Convert.ToHexString(HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"ticket\n{room}\n{text}")));

    private static string Encode(string text) => Convert.ToHexString(Encoding.UTF8.GetBytes(text));
}
