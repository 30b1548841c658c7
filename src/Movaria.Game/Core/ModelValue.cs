namespace Movaria.Game.Core;

/// <summary>
/// A value that has no listeners: it is asked whether it has changed. The game's values tell their listeners; this is for
/// code that looks once a frame.
/// </summary>
public sealed class ModelValue<T>(T value = default!)
{
    private T _lastValue = value;

    public T Value { get; set; } = value;

    /// <summary>True once for each change; a change that was undone in the meantime is none.</summary>
    public bool ValueChanged()
    {
        if (EqualityComparer<T>.Default.Equals(Value, _lastValue))
            return false;

        _lastValue = Value;
        return true;
    }
}
