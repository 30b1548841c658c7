using Movaria.Game.Multiplayer.Joining;
using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>
/// Gets what is too large for a shared field, such as the look of a car. Whoever sees the thing asks its owner, and the
/// owner answers him alone, with one large message.
/// </summary>
internal abstract class LookExchange<T>
    where T : class
{
    public const float FETCH_DATA_RETRY_RATE = 0.5f;

    private readonly int _kind;
    private readonly int _longest;
    private readonly Dictionary<ObjectId, T> _received = [];
    private readonly Dictionary<PlayerId, Transfer> _answers = [];

    /// <param name="kind">The first number of the key of such messages.</param>
    /// <param name="longest">In bytes; a longer one is refused.</param>
    protected LookExchange(int kind, int longest, NetworkSessionManager sessions, Log log)
    {
        (_kind, _longest, Log) = (kind, longest, log);
        sessions.Joined += Begin;
    }

    protected Log Log { get; }

    /// <summary>Lets others ask for what belongs to the player's own object.</summary>
    public void Offer(Replica own) => own.On<LookRequest>((asking, _) => Answer(own, asking));

    /// <summary>Asks the owner until he answers. Null if he doesn't in time, or what he sends is of no use.</summary>
    protected async Task<T?> Ask(Replica of, float atMost, CancellationToken cancel)
    {
        _received.Remove(of.Id);
        for (float waited = 0; waited < atMost && of.IsAlive; waited += FETCH_DATA_RETRY_RATE)
        {
            of.Send(To.Owner, new LookRequest());
            if (await Wait.Until(() => _received.ContainsKey(of.Id), FETCH_DATA_RETRY_RATE, cancel))
                return _received[of.Id];
            if (cancel.IsCancellationRequested)
                break;
        }

        return null;
    }

    /// <summary>Null while there is nothing to show.</summary>
    protected abstract byte[]? Write();

    /// <summary>Null for what is none. It bears whatever another player may have written.</summary>
    protected abstract T? Read(byte[] message);

    /// <summary>Somebody wants to see the player's own look.</summary>
    protected virtual void OnAsked(Replica own, PlayerId asking) { }

    /// <summary>Whatever has arrived, also if it is of no use.</summary>
    protected virtual void OnReceived(PlayerId sender, DataKey key, int length) { }

    private void Begin(NetSession session)
    {
        _received.Clear();
        _answers.Clear();
        session.Transfers.Accept(_kind, _longest);
        session.Transfers.Received += Take;
    }

    private void Answer(Replica own, PlayerId asking)
    {
        OnAsked(own, asking);
        // That of something that he had before may still be on its way.
        bool isAnswered = _answers.GetValueOrDefault(asking) is { State: TransferState.Running } running && running.Key.D == own.Id.Number;
        if (isAnswered || Write() is not { } look)
            return;

        _answers[asking] = own.Session.Transfers.Send(asking, new DataKey(_kind, 1, own.Owner.Number, own.Id.Number), look);
        Log.Info($"{GetType().Name} answers {asking}: {look.Length} bytes");
    }

    // A look counts only from the one to whom the thing belongs.
    private void Take(PlayerId sender, DataKey key, byte[] message)
    {
        if (key.A != _kind)
            return;

        OnReceived(sender, key, message.Length);
        var about = new ObjectId((ushort)key.D);
        if (about.Maker != sender)
            return;
        if (Read(message) is { } look)
            _received[about] = look;
        else
            Log.Info($"{GetType().Name} can't read what {sender} sent");
    }

    internal readonly record struct LookRequest : IPlainCall<LookRequest>
    {
        public static ushort Number => 1;
    }
}
