namespace Movaria.Game.Core;

/// <summary>Hands out the game's one model of each type, made when it is first asked for.</summary>
public sealed class Repository
{
    private readonly Dictionary<Type, IModel> _models = [];

    public static Repository Instance => GameHost.Current.Get<Repository>();

    public T Get<T>()
        where T : IModel, new()
    {
        if (!_models.TryGetValue(typeof(T), out var model))
            _models[typeof(T)] = model = new T();
        return (T)model;
    }
}
