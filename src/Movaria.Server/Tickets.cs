using System.Security.Cryptography;
using System.Text;

namespace Movaria.Server;

/// <summary>
/// Proves to a room who somebody is. The room can check it without asking the data, so rooms may run elsewhere.
/// </summary>
public sealed class Tickets(byte[] key, TimeProvider time)
{
    private static readonly TimeSpan Life = TimeSpan.FromMinutes(2);

    public string Write(string room, string nickname)
    {
        long until = (time.GetUtcNow() + Life).ToUnixTimeSeconds();
        string text = $"{until} {Encode(room)} {Encode(nickname)}";
        return $"{text} {Sign(text)}";
    }

    /// <summary>The player's name, or null if the ticket isn't good for this room.</summary>
    public string? Read(string room, string ticket)
    {
        int end = ticket.LastIndexOf(' ');
        if (
            end < 0
            || !CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(ticket[..end])), Encoding.UTF8.GetBytes(ticket[(end + 1)..]))
        )
            return null;
        string[] parts = ticket.Split(' ');
        bool isGood = long.Parse(parts[0]) >= time.GetUtcNow().ToUnixTimeSeconds() && parts[1] == Encode(room);
        return isGood ? Encoding.UTF8.GetString(Convert.FromHexString(parts[2])) : null;
    }

    private string Sign(string text) => Convert.ToHexString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text)));

    private static string Encode(string text) => Convert.ToHexString(Encoding.UTF8.GetBytes(text));
}
