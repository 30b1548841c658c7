using Movaria.Session.Wire;

namespace Movaria.Session.Objects;

/// <summary>Which classes of objects a game shares. The numbers are part of the protocol: never reuse one.</summary>
public sealed class ReplicaKinds
{
    private readonly Dictionary<byte, (Func<Replica> Make, int Most)> _makers = [];
    private readonly Dictionary<Type, byte> _numbers = [];

    /// <param name="most">The most objects of this kind that one player may have. Others of his are ignored here.</param>
    public ReplicaKinds Add<T>(byte number, int most = Limits.ObjectsPerPlayer)
        where T : Replica, new()
    {
        _makers.Add(number, (static () => new T(), most));
        _numbers.Add(typeof(T), number);
        return this;
    }

    internal byte NumberOf(Replica replica) =>
        _numbers.TryGetValue(replica.GetType(), out byte number)
            ? number
            : throw new InvalidOperationException($"{replica.GetType().Name} is not among the shared kinds");

    /// <param name="known">Objects that are there, of all players.</param>
    /// <returns>Null for an unknown kind, and for one object too many.</returns>
    internal Replica? Make(byte number, PlayerId owner, IEnumerable<Replica> known)
    {
        if (!_makers.TryGetValue(number, out var kind))
            return null;
        Replica made = kind.Make();
        return known.Count(other => other.Owner == owner && other.GetType() == made.GetType()) < kind.Most ? made : null;
    }
}
