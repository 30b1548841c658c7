using Movaria.City.Drawing;
using Movaria.City.Solids;
using Movaria.Physics.Bodies;
using Movaria.Physics.Contacts;
using Movaria.Traffic;

namespace Movaria.Game.City.Props;

/// <summary>The body of a prop near the player. It sleeps until something touches it, and serves one prop after the other.</summary>
public sealed class DynamicObject : Body, IDissolves
{
    /// <summary>From this many m/s on a touch is a hit.</summary>
    public const float HitSpeed = 5;

    public static readonly Topic<DynamicObject> OnHit = new("propHit");

    private const float SecondsToVanish = 10;

    private Matrix4x4 _scale;
    private Pose _restPose;
    private bool _wasLit;
    private float _sinceHit;

    public required PropShape Shape { get; init; }

    public PlacedProp? Prop { get; private set; }

    public bool IsTree => Prop?.Model.StartsWith("Tree", StringComparison.Ordinal) == true;

    public bool WasHit { get; private set; }

    /// <summary>Has been pushed from its place.</summary>
    public bool IsLoose { get; private set; }

    /// <summary>What the traffic has to steer around, once a parked car has been pushed.</summary>
    private Obstacle? Obstacle { get; set; }

    /// <summary>Becomes the body of a prop, at rest in that prop's place.</summary>
    public void PutInPosition(PlacedProp prop)
    {
        Release();
        Prop = prop;
        Matrix4x4.Decompose(prop.Home, out var scale, out var rotation, out var position);
        (_scale, _restPose) = (Matrix4x4.CreateScale(scale), new Pose(position, rotation));
        Transform.Pose = _restPose;
        Object.Active = true;
        Rest(_restPose, Shape.Mass > 0 && !Shape.IsRooted);
    }

    /// <summary>Gives its prop another place, a few metres away at most. It stands there once it has been put back.</summary>
    public void UpdateOriginalPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        _restPose = new Pose(position, rotation);
        Prop?.Home = _scale * _restPose.Matrix;
    }

    /// <summary>Leaves its prop as good as new, and waits for the next.</summary>
    public void Release()
    {
        if (Prop is not { } prop)
            return;

        Dissolve(1, default);
        if (IsLoose)
            (prop.Shown.Transform, prop.Shown.Visible) = (prop.Home, true);
        if (WasHit && !prop.IsCar)
            prop.Mend(_wasLit);
        if (Obstacle is not null)
            CityMap.Instance.Traffic.Obstacles.Remove(Obstacle);
        (Prop, Obstacle, WasHit, IsLoose, Rigid.LiftsNothing) = (null, null, false, false, false);
        Object.Active = false;
    }

    /// <summary>A post must be free before a fast car arrives: afterwards it would have been a wall for one step.</summary>
    public void Expect(float speed)
    {
        bool givesWay = speed >= HitSpeed;
        if (Shape.IsRooted && !IsLoose && givesWay != (Rigid.Motion == BodyMotion.Dynamic))
            Rest(Rigid.Pose, givesWay);
    }

    public void Touch()
    {
        if (IsLoose || Prop is null)
            return;

        IsLoose = true;
        if (Prop.IsCar)
            CityMap.Instance.Traffic.Obstacles.Add(Obstacle = new Obstacle { Position = Transform.Position, Heading = Transform.Forward });
    }

    /// <summary>A lamp goes out; all but a car is cleared away after a while.</summary>
    public void Hit()
    {
        Touch();
        if (WasHit || Prop is null)
            return;

        (WasHit, _sinceHit) = (true, 0);
        // A broken fence panel or post that gets under a fast car would throw it into the air.
        Rigid.LiftsNothing = Shape.IsRooted;
        if (!Prop.IsCar)
            _wasLit = Prop.Break();
        Publish(OnHit, this);
    }

    public void Dissolve(float left, Vector3 eye) => Prop?.Shown.Dissolve(left, eye);

    protected override void OnCreated()
    {
        if (Shape.Mass > 0)
            Collided += OnCollided;
    }

    protected override void OnShown(float fraction)
    {
        if (!IsLoose || Prop is not { Shown.Visible: true } prop)
            return;

        prop.Shown.Transform = _scale * Transform.Matrix;
        if (Obstacle is not null)
            (Obstacle.Position, Obstacle.Heading) = (Transform.Position, Transform.Forward);
    }

    /// <summary>Once a fixed step.</summary>
    internal void Age(float seconds, Vector3 eye)
    {
        if (!WasHit || Prop is not { IsCar: false, Shown.Visible: true } prop || (_sinceHit += seconds) < SecondsToVanish - 1)
            return;

        prop.Shown.Dissolve(SecondsToVanish - _sinceHit, eye);
        if (_sinceHit < SecondsToVanish)
            return;

        prop.Shown.Visible = false;
        Object.Active = false;
    }

    private void OnCollided(CollisionReport report)
    {
        if (report.Other is null || report.Impulse <= 0 || Rigid.Motion != BodyMotion.Dynamic)
            return;

        // Props may stand in each other, like a bench under a tree; that must not throw them about.
        if (report.OtherObject?.Get<DynamicObject>() is { IsLoose: false })
        {
            if (!IsLoose)
                Rest(_restPose, canMove: true);
        }
        else if (Shape.IsRooted || report.RelativeVelocity.Length() >= HitSpeed)
            Hit();
        else
            Touch();
    }

    private void Rest(in Pose pose, bool canMove)
    {
        Rigid.Motion = BodyMotion.Static;
        PutAt(pose);
        if (!canMove)
            return;

        Rigid.Motion = BodyMotion.Dynamic;
        Rigid.Velocity = Rigid.AngularVelocity = Vector3.Zero;
        Rigid.SleepAtOnce();
    }
}
