using System.Reflection;
using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Engine.Host;

/// <summary>
/// What one folder of the game brings along: its services, templates and scenes. It is found by being there, so
/// no list has to know it.
/// </summary>
public abstract class Feature
{
    /// <summary>One of each class of an assembly that derives from a base, in the order of their names.</summary>
    public static IReadOnlyList<T> FindAll<T>(Assembly assembly) =>
        [
            .. assembly
                .GetTypes()
                .Where(type => !type.IsAbstract && type.IsAssignableTo(typeof(T)))
                .OrderBy(type => type.Name, StringComparer.Ordinal)
                .Select(type => (T)Activator.CreateInstance(type)!),
        ];

    public virtual void AddServices(IServiceCollection services) { }

    /// <summary>Registers templates, scenes and loaders. It runs before the first picture: nothing heavy here.</summary>
    public virtual void AddAssets(Assets assets) { }
}
