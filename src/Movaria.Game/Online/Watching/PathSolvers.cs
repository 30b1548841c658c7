namespace Movaria.Game.Online.Watching;

/// <summary>Turns a path into what is watched.</summary>
public interface IPathSolver
{
    DatabaseQuery Resolve(string path, DatabaseReference rootDatabaseReference);
}

public sealed class DefaultPath : IPathSolver
{
    public DatabaseQuery Resolve(string path, DatabaseReference rootDatabaseReference) => rootDatabaseReference.Child(path);
}

/// <summary>Only the last children of a node: for a list that grows, such as messages. What the game watches are single values.</summary>
public sealed class LimitToLast(int limit) : IPathSolver
{
    public DatabaseQuery Resolve(string path, DatabaseReference rootDatabaseReference) => rootDatabaseReference.Child(path).LimitToLast(limit);
}
