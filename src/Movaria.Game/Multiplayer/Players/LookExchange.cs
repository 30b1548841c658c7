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
    public const float FETCH_DATA_RETRY_RATE = 0.5f,
        FETCH_DATA_TIMEOUT = 10;

    /// <summary>Whoever hasn't answered by the time-out has a slow connection, or none at all for a while.</summary>
    private const float LateRetryRate = 5;

    private readonly int _kind;
    private readonly int _longest;
    private readonly Dictionary<PlayerId, Transfer> _answers = [];

    /// <summary>Answers that can't be read before it is given up.</summary>
    private const int MostFaults = 3;

    /// <summary>What has been asked for, and null until it comes.</summary>
    private readonly Dictionary<Replica, T?> _looks = [];
    private readonly Dictionary<Replica, int> _faults = [];

    /// <param name="kind">The first number of the key of such messages.</param>
    /// <param name="longest">In bytes; a longer one is refused.</param>
    protected LookExchange(int kind, int longest, NetworkSessionManager sessions, Log log)
    {
        (_kind, _longest, Sessions, Log) = (kind, longest, sessions, log);
        sessions.Joined += Begin;
    }

    protected NetworkSessionManager Sessions { get; }

    protected Log Log { get; }

    /// <summary>Lets others ask for what belongs to the player's own object.</summary>
    public void Offer(Replica own) => own.On<LookRequest>((asking, _) => Answer(own, asking));

    /// <summary>Asks the owner until he answers: a large look may take long. Null if the thing has gone before, or nothing of use comes.</summary>
    protected async Task<T?> Ask(Replica of, CancellationToken cancel)
    {
        _looks[of] = null;
        try
        {
            for (float waited = 0; of.IsAlive && _looks[of] is null && _faults.GetValueOrDefault(of) < MostFaults; )
            {
                of.Send(To.Owner, new LookRequest());
                float pause = waited < FETCH_DATA_TIMEOUT ? FETCH_DATA_RETRY_RATE : LateRetryRate;
                await Wait.Until(() => _looks[of] is not null || !of.IsAlive, pause, cancel);
                waited += pause;
            }

            return _looks[of];
        }
        finally
        {
            _looks.Remove(of);
            _faults.Remove(of);
        }
    }

    /// <summary>Null while there is nothing to show.</summary>
    protected abstract byte[]? Write();

    /// <summary>Null for what is none. It bears whatever another player may have written.</summary>
    protected abstract T? Read(byte[] message);

    /// <summary>Somebody wants to see the player's own look, and gets it.</summary>
    protected virtual void OnAsked(Replica own, PlayerId asking) { }

    /// <summary>What was asked for has arrived, also if it is of no use.</summary>
    protected virtual void OnReceived(PlayerId sender, DataKey key, int length) { }

    protected virtual void OnMalformed(PlayerId sender) => Log.Info($"{GetType().Name} can't read what {sender} sent");

    private void Begin(NetSession session)
    {
        _answers.Clear();
        session.Transfers.Accept(_kind, _longest);
        session.Transfers.Received += (sender, key, message) => Take(session, sender, key, message);
    }

    private void Answer(Replica own, PlayerId asking)
    {
        // That of something that he had before may still be on its way.
        bool isAnswered = _answers.GetValueOrDefault(asking) is { State: TransferState.Running } running && running.Key.D == own.Id.Number;
        if (isAnswered || Write() is not { } look)
            return;

        OnAsked(own, asking);
        _answers[asking] = own.Session.Transfers.Send(asking, new DataKey(_kind, 1, own.Owner.Number, own.Id.Number), look);
    }

    // A look counts only from the one to whom the thing belongs, and only while somebody waits for it.
    private void Take(NetSession session, PlayerId sender, DataKey key, byte[] message)
    {
        if (
            key.A != _kind
            || session.Find<Replica>(new ObjectId((ushort)key.D)) is not { } about
            || about.Owner != sender
            || !_looks.TryGetValue(about, out var known)
            || known is not null
        )
            return;

        OnReceived(sender, key, message.Length);
        _looks[about] = Read(message);
        if (_looks[about] is not null)
            return;

        _faults[about] = _faults.GetValueOrDefault(about) + 1;
        OnMalformed(sender);
    }

    internal readonly record struct LookRequest : IPlainCall<LookRequest>
    {
        public static ushort Number => 1;
    }
}
