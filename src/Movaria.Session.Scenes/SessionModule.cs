using Movaria.Session.Links;
using Movaria.Session.Motion;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;

namespace Movaria.Session.Scenes;

/// <summary>
/// Runs the session within the game's frame. Register it after the physics, so that it sees where bodies have come to.
/// </summary>
public sealed class SessionModule(World world, Clock clock, Dispatcher dispatcher, Log log) : FrameModule, IDisposable
{
    private readonly Dictionary<Type, Action<SceneObject, Replica>> _looks = [];
    private readonly List<SharedObject> _shared = [];

    public NetSession? Session { get; private set; }

    /// <summary>Rooms in this game that have no thread of their own, as in a play: they go on with the frames.</summary>
    public RoomHost? Rooms { get; set; }

    /// <summary>
    /// Where a car has to stop on its way from one place to another, if it has to: a ray through the physics. Keeps the
    /// cars of others out of the houses when their news are late.
    /// </summary>
    public Func<Vector3, Vector3, Vector3?>? FindStop { get; set; }

    /// <summary>How the objects of other players look: a template that also gets what is known of them.</summary>
    public void Show<T>(Action<SceneObject, T> furnish)
        where T : Replica => _looks[typeof(T)] = (thing, replica) => furnish(thing, (T)replica);

    /// <summary>Leaves the present room, if there is one, and enters another.</summary>
    public NetSession Join(Link link, SessionOptions options)
    {
        Session?.Dispose();
        Session = new NetSession(link, options with { Report = line => log.Warning(line), InBackground = dispatcher.InBackground });
        Session.Spawned += OnSpawned;
        Session.Despawned += OnDespawned;
        return Session;
    }

    /// <summary>Does nothing outside of a room.</summary>
    public void Leave()
    {
        Session?.Dispose();
        Session = null;
    }

    /// <summary>Lets the others see an own object, until it is destroyed.</summary>
    public T Share<T>(SceneObject thing, T replica)
        where T : Replica
    {
        NetSession session = Session ?? throw new InvalidOperationException("join a room first");
        Pose at = thing.Transform.Pose;
        session.Spawn(replica, new MotionSample(session.Now, at.Position, at.Rotation, default, default));
        thing.Add(new SharedObject { Replica = replica });
        return replica;
    }

    public void Dispose() => Session?.Dispose();

    protected override void BeginFrame()
    {
        Rooms?.Step(clock.RealNow);
        Session?.Update(clock.RealNow);
    }

    protected override void FixedStep(float seconds)
    {
        Session?.BeginStep();
        foreach (SharedObject shared in FindShared())
        {
            if (shared.Replica.IsMine)
                shared.Follow(seconds);
        }
    }

    protected override void Interpolate(float fraction)
    {
        foreach (SharedObject shared in FindShared())
        {
            if (shared.Replica is { IsAlive: true, IsMine: false })
                shared.Show(Session!.Now);
        }
    }

    private List<SharedObject> FindShared()
    {
        _shared.Clear();
        return world.FindAll(into: _shared);
    }

    private void OnSpawned(Replica replica)
    {
        if (replica.IsMine || !_looks.TryGetValue(replica.GetType(), out Action<SceneObject, Replica>? furnish))
            return;
        replica.Motion.FindStop = FindStop;
        SceneObject thing = world.Create($"{replica.GetType().Name} of {replica.Owner}", thing =>
        {
            thing.Add(new SharedObject { Replica = replica });
            furnish(thing, replica);
        });
        thing.KeepAcrossScenes();
    }

    private void OnDespawned(Replica replica)
    {
        foreach (SharedObject shared in world.FindAll<SharedObject>(Include.Inactive))
        {
            if (shared.Replica == replica && replica.Owner != replica.Session.LocalPlayer)
                shared.Object.Destroy();
        }
    }
}
