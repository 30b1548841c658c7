namespace Movaria.Session.Objects;

/// <summary>Which classes of objects a game shares. The numbers are part of the protocol: never reuse one.</summary>
public sealed class ReplicaKinds
{
    private readonly Dictionary<byte, Func<Replica>> _makers = [];
    private readonly Dictionary<Type, byte> _numbers = [];

    public ReplicaKinds Add<T>(byte number)
        where T : Replica, new()
    {
        _makers.Add(number, static () => new T());
        _numbers.Add(typeof(T), number);
        return this;
    }

    internal byte NumberOf(Replica replica) =>
        _numbers.TryGetValue(replica.GetType(), out byte number)
            ? number
            : throw new InvalidOperationException($"{replica.GetType().Name} is not among the shared kinds");

    internal Replica? Make(byte number) => _makers.TryGetValue(number, out Func<Replica>? make) ? make() : null;
}
