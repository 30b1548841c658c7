/*
 * Resolves a path to a query and registers the listeners on it, so each holds its own watch.
 * Update stores the new query before it registers those present, and AddListener uses that stored
 * query for later ones. Removing or disposing ends the watches and drops the subscribers.
 */
namespace Movaria.Game.Online.Watching;

/// <summary>Watches one path for any number of listeners. Point it elsewhere with <see cref="Update(string, DatabaseReference)"/>.</summary>
public sealed class DataListener : IDisposable
{
    private readonly List<IListener> _listeners = [];
    private readonly Log _log;
    private DatabaseQuery? _query;

    public DataListener(string path, DatabaseReference rootDatabaseReference, IPathSolver pathSolver, Log log)
    {
        _log = log;
        Update(path, rootDatabaseReference, pathSolver);
    }

    public DataListener(string path, DatabaseReference rootDatabaseReference, IPathSolver pathSolver, IEnumerable<IListener> listeners, Log log)
        : this(path, rootDatabaseReference, pathSolver, log) => AddListeners(listeners);

    public void Update(string path, DatabaseReference rootDatabaseReference) => Update(path, rootDatabaseReference, new DefaultPath());

    public void Update(string path, DatabaseReference rootDatabaseReference, IPathSolver pathSolver)
    {
        _query = pathSolver.Resolve(path, rootDatabaseReference);
        // Loops over a copy, because a subscriber called during Register may add or remove
        // listeners, which would break a loop over the list itself.
        foreach (var listener in _listeners.ToArray())
            listener.Register(_query, _log);
    }

    /// <summary>The new listeners come to those that are there.</summary>
    public void Update(string path, DatabaseReference rootDatabaseReference, IPathSolver pathSolver, IEnumerable<IListener> listeners)
    {
        Update(path, rootDatabaseReference, pathSolver);
        // Comes after the move, so that the new listeners register once, on the new path only.
        AddListeners(listeners);
    }

    public void AddListener(IListener? listener)
    {
        if (listener is null)
            return;
        _listeners.Add(listener);
        // The query is null only after Dispose; a listener added then is kept and registers at the
        // next Update.
        if (_query is not null)
            listener.Register(_query, _log);
    }

    public void AddListeners(IEnumerable<IListener>? listeners)
    {
        foreach (var listener in listeners ?? [])
            AddListener(listener);
    }

    public void RemoveListener(IListener? listener)
    {
        if (listener is null)
            return;
        _listeners.Remove(listener);
        // Disposes even a listener that was not in the list, and its subscribers are lost.
        listener.Dispose();
    }

    /// <summary>They hear nothing until the next <see cref="Update(string, DatabaseReference)"/>, and keep their subscribers.</summary>
    public void ResetListeners() => _listeners.ForEach(listener => listener.Reset());

    public void Dispose()
    {
        _listeners.ForEach(listener => listener.Dispose());
        _query = null;
    }
}
