using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;

namespace Movaria.Engine.Bodies;

/// <summary>
/// Makes its object solid while it is active, on the object's layer. The object follows the body; where game code
/// sets the object's pose, the body jumps there.
/// </summary>
public class Body : Component
{
    [Inject]
    private PhysicsModule _physics;
    private Action<CollisionReport>? _collided,
        _tell;
    private uint _shownVersion;
    private bool _restsAsShown;

    /// <summary>Pose, layer and owner come from the object. Classes that make their own body leave it out.</summary>
    public BodyDefinition? Definition { get; init; }

    /// <summary>Out of the world while the component is not active.</summary>
    public PhysicsBody Rigid { get; private set; } = null!;

    /// <summary>For each thing that touches a moving body, once a step.</summary>
    public event Action<CollisionReport> Collided
    {
        add
        {
            _collided += value;
            AskForReports();
        }
        remove
        {
            _collided -= value;
            AskForReports();
        }
    }

    protected PhysicsModule Physics => _physics;

    /// <summary>Puts the body into the world; a vehicle has its own way.</summary>
    protected virtual PhysicsBody Enter()
    {
        var definition = Definition ?? throw new InvalidOperationException($"{this} has no definition.");
        if (Rigid is null)
            return _physics.World.AddBody(definition with { Pose = Transform.Pose, Layer = Object.Layer.Number });

        _physics.World.PutBack(Rigid, Transform.Pose, definition.Motion);
        return Rigid;
    }

    protected virtual void Leave() => _physics.World.TakeOut(Rigid);

    /// <summary>Puts object and body somewhere at once; also a body that is static.</summary>
    protected void PutAt(in Pose pose)
    {
        Rigid.Teleport(pose);
        Transform.Pose = pose;
        _shownVersion = Transform.Version;
    }

    /// <summary>Game code has moved the object.</summary>
    protected virtual void JumpTo(in Pose pose) => Rigid.Teleport(pose);

    /// <summary>The object has been put so far between the last two steps (0 to 1): wheels can follow.</summary>
    protected virtual void OnShown(float fraction) { }

    protected override void OnEnabled()
    {
        Rigid = Enter();
        Rigid.Owner = Object;
        AskForReports();
        _shownVersion = Transform.Version;
        if (Definition?.Motion != BodyMotion.Static)
            _physics.Movers.Add(this);
    }

    protected override void OnDisabled()
    {
        _physics.Movers.Remove(this);
        Leave();
    }

    protected override void OnDestroyed()
    {
        if (Rigid is not null)
            _physics.World.Remove(Rigid);
    }

    internal void Show(float fraction)
    {
        bool rests = !Rigid.IsAwake && Rigid.PreviousPose == Rigid.Pose;
        if (Transform.Version != _shownVersion)
            JumpTo(Transform.Pose);
        else if (!rests || !_restsAsShown || Transform.Position != Rigid.Pose.Position)
            Transform.Pose = Rigid.InterpolatedPose(fraction);
        (_shownVersion, _restsAsShown) = (Transform.Version, rests);
        OnShown(fraction);
    }

    // Reports cost something, so the body makes them only while somebody listens.
    private void AskForReports()
    {
        Rigid?.Collided -= _tell;
        if (_collided is not null)
            Rigid?.Collided += _tell ??= TellCollision;
    }

    private void TellCollision(CollisionReport report) => Tell(_collided, report);
}
