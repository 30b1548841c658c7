using System.Text.Json;
using System.Text.Json.Nodes;
using CloudJson = Movaria.Services.Json;

namespace Movaria.Game.Online.Watching;

/// <summary>Hears one kind of change of a watched value.</summary>
public interface IListener : IDisposable
{
    void Register(DatabaseQuery queryReference, Log log);

    void Reset();
}

/// <summary>Reads what has changed as a <typeparamref name="T"/>. What can't be read comes as its default.</summary>
public abstract class Listener<T> : IListener
{
    private IDisposable? _watch;
    private Log? _log;

    protected Action<T?>? Subscribers { get; set; }

    internal void Unsubscribe(Action<T?> callback) => Subscribers -= callback;

    public void Register(DatabaseQuery queryReference, Log log)
    {
        // Else news of the path before would go on.
        Reset();
        _log = log;
        _watch = queryReference.Watch(Hear);
    }

    public virtual void Reset()
    {
        _watch?.Dispose();
        _watch = null;
    }

    public void Dispose()
    {
        Subscribers = null;
        Reset();
    }

    protected abstract void Hear(JsonNode? value);

    protected void Tell(JsonNode? value)
    {
        // What was deleted tells nothing.
        if (value is null)
            return;
        var read = Read(value);
        try
        {
            Subscribers?.Invoke(read);
        }
        catch (Exception e)
        {
            _log?.Error(e, "A listener of the back end has failed");
        }
    }

    private static T? Read(JsonNode value)
    {
        try
        {
            return value.Deserialize<T>(CloudJson.Options);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return default;
        }
    }
}

public sealed class ValueChanged<T> : Listener<T>
{
    public event Action<T?> OnValueChanged
    {
        add => Subscribers += value;
        remove => Subscribers -= value;
    }

    protected override void Hear(JsonNode? value) => Tell(value);
}

/// <summary>Tells each child that wasn't there before.</summary>
public sealed class ChildAdded<T> : ChildListener<T>
{
    public event Action<T?> OnChildAdded
    {
        add => Subscribers += value;
        remove => Subscribers -= value;
    }

    protected override bool IsNews(string? before, string now) => before is null;
}

/// <summary>Tells each child that was there already and isn't what it was.</summary>
public sealed class ChildChanged<T> : ChildListener<T>
{
    public event Action<T?> OnChildChanged
    {
        add => Subscribers += value;
        remove => Subscribers -= value;
    }

    protected override bool IsNews(string? before, string now) => before is not null && before != now;
}

/// <summary>The base of those that watch a list. The game watches single values only; a list of messages would need one.</summary>
public abstract class ChildListener<T> : Listener<T>
{
    private Dictionary<string, string> _known = [];

    public override void Reset()
    {
        base.Reset();
        _known = [];
    }

    protected abstract bool IsNews(string? before, string now);

    protected override void Hear(JsonNode? value)
    {
        var before = _known;
        var children = value as JsonObject ?? [];
        _known = children.ToDictionary(child => child.Key, child => child.Value?.ToJsonString() ?? "");
        foreach (var (name, child) in children)
        {
            if (IsNews(before.GetValueOrDefault(name), _known[name]))
                Tell(child);
        }
    }
}

/// <summary>
/// For whoever watches a value only for a while, and wants nothing to remain of it. The game's screens take their listeners off
/// themselves, or dispose all of a value at once.
/// </summary>
public static class WatchingExtensions
{
    /// <summary>Takes off one subscriber, and the listener with him.</summary>
    public static void ResetListener<T>(this DataListener? dataListener, Listener<T>? listener, Action<T?> callback)
    {
        if (listener is null)
            return;
        listener.Unsubscribe(callback);
        dataListener?.RemoveListener(listener);
    }
}
