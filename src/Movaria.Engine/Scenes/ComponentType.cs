/*
 * Keeps one record for each component class: which frame hooks it overrides and which fields want
 * a service. Of looks a class up and, on a miss, has Register scan its assembly under a lock;
 * Inject then fills the fields of a component being put on an object. Register replaces the array
 * of all records and never changes it in place, so readers need no lock, and ComponentTypes can
 * tell by the array's identity whether its stored answer still holds.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Movaria.Engine.Scenes;

[Flags]
internal enum Hooks : byte
{
    None = 0,
    Started = 1,
    FixedStep = 2,
    Frame = 4,
    LateFrame = 8,
}

/// <summary>
/// What the engine must know of a component class. Worked out for a whole assembly when its first component is
/// made, so that later, in the middle of a drive, nothing needs to be looked up by reflection.
/// </summary>
internal sealed class ComponentType
{
    private static readonly ConcurrentDictionary<Type, ComponentType> Known = new();
    private static readonly Lock Registration = new();
    private static volatile ComponentType[] _all = [];

    private readonly InjectedField[] _injectedFields;

    private ComponentType(Type type, int id)
    {
        // Has to come before the hooks are worked out, because Overrides reads it.
        Type = type;
        Id = id;
        Hooks =
            (Overrides("OnStarted") ? Hooks.Started : 0)
            | (Overrides("OnFixedStep") ? Hooks.FixedStep : 0)
            | (Overrides("OnFrame") ? Hooks.Frame : 0)
            | (Overrides("OnLateFrame") ? Hooks.LateFrame : 0);
        _injectedFields = FindInjectedFields(type);
    }

    public static ComponentType[] All => _all;

    public Type Type { get; }

    public int Id { get; }

    public Hooks Hooks { get; }

    public static ComponentType Of(Type type) => Known.TryGetValue(type, out var known) ? known : Register(type);

    public void Inject(Component component, IServiceProvider services)
    {
        foreach (var field in _injectedFields)
        {
            // Asks by the field's declared type. A missing service leaves a nullable field as it
            // was and is an error for others.
            object? service = services.GetService(field.Info.FieldType);
            if (service is not null)
                field.Info.SetValue(component, service);
            else if (!field.IsOptional)
                throw new InvalidOperationException(
                    $"{Type.Name}.{field.Info.Name} needs a {field.Info.FieldType.Name}, but no such service is registered. "
                        + "Register it, or make the field nullable if the component can do without."
                );
        }
    }

    private static ComponentType Register(Type type)
    {
        lock (Registration)
        {
            // A thread that waited for the lock may find its class known by now and adds nothing.
            // The class asked for is appended because a closed generic one isn't among the
            // assembly's types, which hold only its open definition.
            var added = type
                .Assembly.GetTypes()
                .Where(other => other.IsSubclassOf(typeof(Component)) && !other.IsAbstract && !other.ContainsGenericParameters)
                .Append(type)
                .Distinct()
                .Where(other => !Known.ContainsKey(other))
                .Select((other, index) => new ComponentType(other, _all.Length + index))
                .ToArray();
            // Published before Known is filled, so whoever gets a record from there finds it in
            // All, at the index that is its Id.
            _all = [.. _all, .. added];
            foreach (var one in added)
                Known[one.Type] = one;
            return Known[type];
        }
    }

    private static InjectedField[] FindInjectedFields(Type type)
    {
        var found = new List<InjectedField>();
        // Goes up class by class, since reflection on a derived class leaves out the private
        // fields of its bases. It stops short of Component, so the type must derive from that.
        for (var declaring = type; declaring != typeof(Component); declaring = declaring.BaseType!)
        {
            const BindingFlags declaredHere = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            foreach (var field in declaring.GetFields(declaredHere))
            {
                if (field.IsDefined(typeof(InjectAttribute)))
                    found.Add(new InjectedField(field));
            }
        }

        return [.. found];
    }

    /// <summary>
    /// Finds the most derived declaration, so a hook overridden in a base class counts for its
    /// subclasses too. The name must match a hook of Component exactly, or the lookup gives null
    /// and fails.
    /// </summary>
    private bool Overrides(string hook) =>
        Type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);

    private sealed class InjectedField(FieldInfo info)
    {
        private bool? _isOptional;

        public FieldInfo Info => info;

        // Slow to find out, and of interest only where a service is missing.
        public bool IsOptional => _isOptional ??= new NullabilityInfoContext().Create(info).ReadState == NullabilityState.Nullable;
    }
}

/// <summary>The component classes that a search for <typeparamref name="T"/> (class or interface) has to look at.</summary>
internal static class ComponentTypes<T>
{
    private static Answer _answer = new([], []);

    public static ComponentType[] Matching
    {
        get
        {
            // Read once, so that the comparison and the new answer rest on the same array even if
            // a registration comes between.
            var all = ComponentType.All;
            if (!ReferenceEquals(_answer.Asked, all))
                _answer = new Answer(all, [.. all.Where(type => typeof(T).IsAssignableFrom(type.Type))]);
            return _answer.Matching;
        }
    }

    private sealed record Answer(ComponentType[] Asked, ComponentType[] Matching);
}
