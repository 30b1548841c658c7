using System.Diagnostics.CodeAnalysis;

namespace Movaria.Engine.Scenes;

/// <summary>Something that can be destroyed while others still hold a reference to it.</summary>
public interface ILifetime
{
    bool IsDestroyed { get; }
}

/// <summary>
/// Base for interfaces that components implement, so that a field of such a type can be tested like a component:
/// <c>interface IVehicle : IComponent</c>.
/// </summary>
public interface IComponent : ILifetime
{
    SceneObject Object { get; }
}

/// <summary>
/// The one way to ask whether a stored reference still counts. A destroyed object is not null, so a plain
/// null test would find it; <c>_car.Alive?.Honk()</c> does not.
/// </summary>
public static class LifetimeExtensions
{
    extension<T>(T? target)
        where T : class, ILifetime
    {
        /// <summary>The object itself, or null when it is null or destroyed.</summary>
        public T? Alive => target is { IsDestroyed: false } ? target : null;
    }

    extension([NotNullWhen(true)] ILifetime? target)
    {
        public bool IsAlive => target is { IsDestroyed: false };
    }
}
