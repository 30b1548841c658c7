namespace Movaria.Session.Links;

/// <summary>Two ends within one process: a session of one, the host's own place in his room, and tests.</summary>
public sealed class LocalLink : Link
{
    private LocalLink? _other;

    private LocalLink() { }

    public static (Link Player, Link Room) Pair()
    {
        var player = new LocalLink();
        var room = new LocalLink { _other = player };
        player._other = room;
        return (player, room);
    }

    internal override double SilenceAfter(double sinceMessage) => 0;

    public override void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (IsOpen)
            _other!.Arrive(message);
    }

    protected override void OnClose(string reason) => _other!.Closed(reason);
}
