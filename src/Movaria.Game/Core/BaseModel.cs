namespace Movaria.Game.Core;

public interface IModel
{
    event Action? OnDirty;

    void SetDirty();
}

/// <summary>
/// A group of observables that describe one thing; setting any of the public ones raises <see cref="OnDirty"/>.
/// They are bound before the body of a derived constructor runs: give them their values where they are declared.
/// </summary>
public abstract class BaseModel : IModel
{
    protected BaseModel()
    {
        foreach (var field in GetType().GetFields().Where(field => IsObservable(field.FieldType)))
            Bind(field.GetValue(this), field.FieldType, created => field.SetValue(this, created), $"field {field}");
        foreach (var property in GetType().GetProperties().Where(property => IsObservable(property.PropertyType)))
            Bind(property.GetValue(this), property.PropertyType, created => property.SetValue(this, created), $"property {property}");
    }

    public event Action? OnDirty;

    public void SetDirty() => OnDirty?.Invoke();

    private static bool IsObservable(Type type) => type.IsAssignableTo(typeof(IBindable));

    // One that can't be bound, such as an empty property without a setter, doesn't keep the others.
    private void Bind(object? observable, Type type, Action<object> store, string member)
    {
        try
        {
            if (observable is null)
                store(observable = Activator.CreateInstance(type)!);
            ((IBindable)observable).BindTo(this);
        }
        catch (Exception)
        {
            GameHost.Current.Log.Warning($"Failed to bind {member}");
        }
    }
}
