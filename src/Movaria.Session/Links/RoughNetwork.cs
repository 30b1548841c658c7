namespace Movaria.Session.Links;

/// <summary>How bad a connection is, for each direction. Times in seconds.</summary>
public sealed record Roughness
{
    public double Delay { get; init; } = 0.1;

    /// <summary>Each packet takes up to this much longer, so they overtake each other.</summary>
    public double Jitter { get; init; } = 0.05;

    public double Loss { get; init; } = 0.05;

    public double Duplicates { get; init; } = 0.01;
}

/// <summary>
/// Simulated connections with latency, packet loss and wrong order, in simulated time: the same run gives the same
/// result. For tests, and to try out how the game feels with a bad connection.
/// </summary>
public sealed class RoughNetwork(Roughness roughness, int seed = 1)
{
    private readonly PriorityQueue<Action, (double Time, long Order)> _travelling = new();
    private readonly Random _random = new(seed);
    private double _now;
    private long _order;

    public (RoughLink Player, RoughLink Room) Connect()
    {
        var player = new RoughLink(this);
        var room = new RoughLink(this) { Other = player };
        player.Other = room;
        return (player, room);
    }

    public void Step(double now)
    {
        _now = now;
        while (_travelling.TryPeek(out _, out var due) && due.Time <= now)
            _travelling.Dequeue()();
    }

    internal void Send(RoughLink to, ReadOnlySpan<byte> message, Delivery delivery)
    {
        bool silent = to.IsSilent || to.Other!.IsSilent;
        if (delivery == Delivery.Loose)
        {
            int copies = silent || _random.NextDouble() < roughness.Loss ? 0 : 1;
            if (copies == 1 && _random.NextDouble() < roughness.Duplicates)
                copies = 2;
            for (int i = 0; i < copies; i++)
                Travel(to, message, _now + OneWay());
            return;
        }

        Travel(to, message, SureArrival(to, delivery));
    }

    internal void Close(RoughLink to, string reason) => _travelling.Enqueue(() => to.Closed(reason), (SureArrival(to, Delivery.Sure), _order++));

    private double SureArrival(RoughLink to, Delivery delivery)
    {
        // A lost packet comes again about one round trip later, and those behind it wait.
        double silentUntil = Math.Max(to.SilentUntil, to.Other!.SilentUntil);
        if (delivery == Delivery.Bulk)
            silentUntil = Math.Max(silentUntil, Math.Max(to.BulkSilentUntil, to.Other.BulkSilentUntil));
        double arrival = Math.Max(_now, silentUntil) + OneWay();
        while (_random.NextDouble() < roughness.Loss)
            arrival += 2.5 * roughness.Delay + 0.03;
        ref double last = ref to.LastSure[(int)delivery];
        return last = Math.Max(last, arrival);
    }

    internal double Now => _now;

    private double OneWay() => roughness.Delay + _random.NextDouble() * roughness.Jitter;

    private void Travel(RoughLink to, ReadOnlySpan<byte> message, double arrival)
    {
        byte[] copy = message.ToArray();
        _travelling.Enqueue(() => to.Arrive(copy), (arrival, _order++));
    }
}

public sealed class RoughLink(RoughNetwork network) : Link
{
    /// <summary>Nothing comes or goes before this time.</summary>
    public double SilentUntil { get; set; }

    /// <summary>Large messages stand still until then; all else goes on.</summary>
    public double BulkSilentUntil { get; set; }

    /// <summary>The network from which its player comes.</summary>
    public string Origin { get; set; } = "";

    internal override string Address => Other!.Origin;

    /// <summary>As if so many sure messages still waited.</summary>
    public int Unconfirmed { get; set; }

    public override int Backlog => Unconfirmed;

    /// <summary>As a real connection does while its game is held up.</summary>
    public bool KeepsInTouch { get; set; }

    internal override double SilenceAfter(double sinceMessage) => Other!.KeepsInTouch ? 0 : sinceMessage;

    public long BytesReceived { get; private set; }

    public long PacketsReceived { get; private set; }

    public long BytesSent { get; private set; }

    public long PacketsSent { get; private set; }

    internal RoughLink? Other { get; set; }

    internal double[] LastSure { get; } = new double[3];

    internal bool IsSilent => network.Now < SilentUntil;

    public override void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (!IsOpen)
            return;
        BytesSent += message.Length;
        PacketsSent++;
        Other!.BytesReceived += message.Length;
        Other.PacketsReceived++;
        network.Send(Other, message, delivery);
    }

    protected override void OnClose(string reason) => network.Close(Other!, reason);
}
