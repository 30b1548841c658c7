namespace Movaria.Game.Core;

public delegate void ValueChanged<in T>(T value);

/// <summary>A value that tells its listeners each time it is set, also when it stays the same.</summary>
public class Observable<T> : IBindable
{
    public Observable() { }

    public Observable(T value) => (Value, IsSet) = (value, true);

    public event ValueChanged<T>? OnValueChanged;

    public T Value { get; protected set; } = default!;

    /// <summary>Whether it has ever been given a value.</summary>
    public bool IsSet { get; protected set; }

    public void Set(T value)
    {
        (Value, IsSet) = (value, true);
        OnValueChanged?.Invoke(value);
    }

    void IBindable.BindTo(IModel model) => OnValueChanged += _ => model.SetDirty();
}

/// <summary>An observable of any type, as a model sees it.</summary>
internal interface IBindable
{
    void BindTo(IModel model);
}
