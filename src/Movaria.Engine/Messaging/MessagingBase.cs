namespace Movaria.Engine.Messaging;

/// <summary>Base class for plain objects that subscribe to topics: it remembers the subscriptions and ends them all with one call.</summary>
public class MessagingBase(Messenger messenger)
{
    private readonly HashSet<IDisposable> _subscriptions = [];

    public void Publish(Topic topic) => messenger.Publish(topic);

    public void Publish<T>(Topic<T> topic, T content) => messenger.Publish(topic, content);

    public void Subscribe(Topic topic, Action handler) => _subscriptions.Add(messenger.Subscribe(topic, handler));

    public void Subscribe<T>(Topic<T> topic, Action<T> handler) => _subscriptions.Add(messenger.Subscribe(topic, handler));

    public void UnsubscribeAll()
    {
        foreach (var subscription in _subscriptions)
            subscription.Dispose();
        _subscriptions.Clear();
    }
}
