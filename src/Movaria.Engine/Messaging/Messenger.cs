namespace Movaria.Engine.Messaging;

/// <summary>Delivers messages: publishing calls all subscribers directly, in the order in which they subscribed.</summary>
public sealed class Messenger(Dispatcher dispatcher, Log log)
{
    private readonly Dictionary<object, object> _subscriberLists = [];

    public void Publish(Topic topic) => Deliver(topic, default(Nothing));

    public void Publish<T>(Topic<T> topic, T content) => Deliver(topic, content);

    /// <summary>
    /// Calls the handler for each message until the token is cancelled or the result disposed. The same method of
    /// the same object is subscribed once, however often this is called. Components use their <c>Listen</c>.
    /// </summary>
    public IDisposable Subscribe(Topic topic, Action handler, CancellationToken until = default) =>
        Add<Nothing>(topic, handler, _ => handler(), until);

    /// <inheritdoc cref="Subscribe(Topic, Action, CancellationToken)"/>
    public IDisposable Subscribe<T>(Topic<T> topic, Action<T> handler, CancellationToken until = default) => Add(topic, handler, handler, until);

    /// <summary>Subscribes to those messages only that the predicate lets through.</summary>
    public IDisposable Subscribe<T>(Topic<T> topic, Action<T> handler, Predicate<T> predicate, CancellationToken until = default) =>
        Add<T>(
            topic,
            handler,
            content =>
            {
                if (predicate(content))
                    handler(content);
            },
            until
        );

    private void Deliver<T>(object topic, T content)
    {
        dispatcher.Verify();
        if (!_subscriberLists.TryGetValue(topic, out var list))
            return;

        foreach (var subscriber in ((Subscribers<T>)list).Items.Snapshot())
        {
            // One who left during this delivery hears no more of it.
            if (subscriber.IsOver)
                continue;

            try
            {
                subscriber.Call(content);
            }
            catch (Exception exception)
            {
                log.Error(
                    exception,
                    $"There was a target invokation exception! {exception.Message} \nStack trace: {exception.StackTrace} \nTopic: {topic}"
                );
            }
        }
    }

    private Subscriber<T> Add<T>(object topic, Delegate handler, Action<T> call, CancellationToken until)
    {
        dispatcher.Verify();
        if (!_subscriberLists.TryGetValue(topic, out var list))
            _subscriberLists[topic] = list = new Subscribers<T>();

        var subscribers = (Subscribers<T>)list;
        foreach (var known in subscribers.Items.Span)
        {
            if (known.Handler == handler)
                return known;
        }

        var added = new Subscriber<T>(subscribers, handler, call);
        subscribers.Items.Add(added);
        added.EndWith(until);
        return added;
    }

    private readonly struct Nothing;

    private sealed class Subscribers<T>
    {
        public SnapshotList<Subscriber<T>> Items;
    }

    private sealed class Subscriber<T>(Subscribers<T> owner, Delegate handler, Action<T> call) : IDisposable
    {
        private CancellationTokenRegistration _registration;

        public Delegate Handler => handler;

        public Action<T> Call => call;

        public bool IsOver { get; private set; }

        public void EndWith(CancellationToken until) => _registration = until.Register(Dispose);

        public void Dispose()
        {
            if (IsOver)
                return;

            IsOver = true;
            owner.Items.Remove(this);
            _registration.Unregister();
        }
    }
}
