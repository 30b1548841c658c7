namespace Movaria.Engine.Messaging;

/// <summary>
/// Base class for plain objects that subscribe to topics: it remembers the subscriptions and ends them all with one call.
/// To end a single one, dispose what its <c>Subscribe</c> has returned.
/// </summary>
public class MessagingBase(Messenger messenger)
{
    private readonly HashSet<IDisposable> _subscriptions = [];

    public void Publish(Topic topic) => messenger.Publish(topic);

    public void Publish<T>(Topic<T> topic, T content) => messenger.Publish(topic, content);

    public IDisposable Subscribe(Topic topic, Action handler) => Keep(messenger.Subscribe(topic, handler));

    public IDisposable Subscribe<T>(Topic<T> topic, Action<T> handler) => Keep(messenger.Subscribe(topic, handler));

    public IDisposable Subscribe<T>(Topic<T> topic, Action<T> handler, Predicate<T> predicate) =>
        Keep(messenger.Subscribe(topic, handler, predicate));

    public void UnsubscribeAll()
    {
        foreach (var subscription in _subscriptions)
            subscription.Dispose();
        _subscriptions.Clear();
    }

    private IDisposable Keep(IDisposable subscription)
    {
        _subscriptions.Add(subscription);
        return subscription;
    }
}
