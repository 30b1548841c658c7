/*
 * Moves one animal of a herd as a kinematic body. The controller sets its destination, speed and
 * tilt; each fixed step eases the tilt, lets Walk update heading and pace, and moves the body onto
 * the ground below its next place. The animator gets the resulting speed for the legs and is
 * placed once each late frame. Walking ends when the destination is reached, and the animal then
 * stands until it is sent again.
 */
using Movaria.City.Plan;
using Movaria.Game.City.Ambient;
using Movaria.Game.City.Traffic;
using Movaria.People.Animals;
using Movaria.Physics.Bodies;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.City.Herds;

public interface IHerdAnimal : IComponent
{
    Vector3 FrontLegsPosition { get; }
    Vector3 BackLegsPosition { get; }
    Vector3 Position { get; }

    /// <summary>On its way to a place.</summary>
    bool IsWalking { get; }

    void SetDestination(Vector3 destination);

    /// <summary>Tilts it slowly.</summary>
    void SetXRotation(float xRotation);

    void SetSpeed(float speed);
}

/// <summary>Walks straight to where it is sent, waits for who is in its way, and grazes.</summary>
public sealed class HerdAnimal : Component, IHerdAnimal
{
    private const float angleLerpTime = 0.3f,
        TurnPerSecond = 1.6f,
        Arrived = 0.15f,
        Ahead = 1.1f,
        StepHeight = 1.5f;

    /// <summary>
    /// Needed only for the ray that finds the ground.
    /// </summary>
    [Inject]
    private PhysicsModule _physics;
    private Body _body = null!;
    private Vector3 _destination;
    /// <summary>
    /// Whether the last step walked or tilted, which calls for one more move of the body.
    /// </summary>
    private bool _moved;
    /// <summary>
    /// _speed is the wanted pace and _pace the present one; _steps is how fast the feet move in a
    /// turn. Tilts are in degrees, but _heading is in radians.
    /// </summary>
    private float _speed = 1,
        _pace,
        _tilt,
        _wantedTilt,
        _heading,
        _steps;

    public required HerdController Herd { get; init; }

    public required AnimalModel Model { get; init; }

    public required AnimalAnimator Animator { get; init; }

    /// <summary>
    /// The controller measures the ground under this point and BackLegsPosition to work out the
    /// tilt, so both must lie along the animal's own Z axis.
    /// </summary>
    public Vector3 FrontLegsPosition => Transform.ToWorld(new Vector3(0, 0, 0.35f * Length));

    public Vector3 BackLegsPosition => Transform.ToWorld(new Vector3(0, 0, -0.35f * Length));

    public Vector3 Position => Transform.Position;

    public bool IsWalking { get; private set; }

    /// <summary>
    /// Kind.Length is a multiple of the height, so the product is in metres.
    /// </summary>
    private float Length => Model.Kind.Length * Model.Kind.Height;

    /// <summary>
    /// Puts together all components of an animal on its object. The angle and the body come before
    /// the HerdAnimal, because its OnCreated reads both.
    /// </summary>
    public static HerdAnimal AddTo(SceneObject home, HerdController herd, AnimalModel model, Model look)
    {
        var kind = model.Kind;
        home.Transform.Angles = new Vector3(0, Chance.Of("herds").Next(360), 0);
        var animator = home.Add(
            new AnimalAnimator
            {
                Model = model,
                Look = look,
                Size = float.Lerp(0.9f, 1.05f, Random.Shared.NextSingle()),
            }
        );
        home.Add(new AnimatorActivatorTarget { Animator = animator });
        var size = new Vector3(2 * kind.Width, 2 * kind.Depth, 1.1f * kind.Length) * kind.Height;
        home.Add(
            new Body
            {
                Definition = new BodyDefinition
                {
                    Motion = BodyMotion.Kinematic,
                    Colliders = [new BoxCollider(size) { Offset = new Vector3(0, 0.7f * kind.Height, 0) }],
                },
            }
        );
        var animal = home.Add(
            new HerdAnimal
            {
                Herd = herd,
                Model = model,
                Animator = animator,
            }
        );
        home.Add(new DistanceBasedActivator());
        return animal;
    }

    /// <summary>It still has to cross the road on its way.</summary>
    public bool Crosses(Pasture pasture) => pasture.Aside(_destination) * pasture.Aside(Position) < 0;

    /// <summary>
    /// Also switches the animator on, since a resting animal may have it off and would otherwise
    /// glide with stiff legs.
    /// </summary>
    public void SetDestination(Vector3 destination)
    {
        (_destination, IsWalking, Animator.Enabled) = (destination, true, true);
        Animator.BeginAnywhere();
    }

    public void SetXRotation(float xRotation) => _wantedTilt = xRotation;

    public void SetSpeed(float speed) => _speed = speed;

    protected override void OnCreated()
    {
        _body = Object.GetRequired<Body>();
        _heading = float.DegreesToRadians(Transform.Angles.Y);
    }

    protected override void OnFixedStep()
    {
        // The shorter way round, between -180 and 180: from 10 to 350 degrees gives (340 + 540) %
        // 360 - 180 = -20.
        float apart = (_wantedTilt - _tilt + 540) % 360 - 180;
        bool tilts = MathF.Abs(apart) > 0.05f;
        // Covers a share of what is left, so it slows towards the end: a step of 0.03 s takes a
        // tenth. The clamp prevents overshooting.
        _tilt += apart * Math.Clamp(Time.Delta / angleLerpTime, 0, 1);
        if (IsWalking)
            Walk();
        // An animal that turns on the spot has no pace, but its legs must still step.
        Animator.Speed = MathF.Max(_pace, _steps);
        // One last time when it stands: the body would go on as it was told.
        if (IsWalking || tilts || _moved)
            _body.Rigid.MoveTo(new Pose(GroundUnder(_body.Rigid.Pose.Position + Way * _pace * Time.Delta), Turned));
        _moved = IsWalking || tilts;
    }

    protected override void OnLateFrame() => Animator.Place();

    /// <summary>
    /// Heading 0 looks along +Z and a quarter turn along +X, which matches Atan2(way.X, way.Z) in
    /// Walk.
    /// </summary>
    private Vector3 Way => new(MathF.Sin(_heading), 0, MathF.Cos(_heading));

    private Quaternion Turned => Quaternion.CreateFromYawPitchRoll(_heading, float.DegreesToRadians(_tilt), 0);

    /// <summary>
    /// Updates heading, pace and steps only; OnFixedStep moves the body afterwards.
    /// </summary>
    private void Walk()
    {
        var way = (_destination - _body.Rigid.Pose.Position) with { Y = 0 };
        // The remainder gives the shorter turn, within half a circle: from heading 3 to -3 it is
        // 0.28, not -6. Height is left out, so a slope doesn't count as distance.
        float distance = way.Length(),
            wanted = MathF.Atan2(way.X, way.Z),
            turn = MathF.IEEERemainder(wanted - _heading, MathF.Tau);
        // Leaving here also keeps the division by distance below away from zero.
        if (distance < Arrived)
        {
            (IsWalking, _pace, _steps) = (false, 0, 0);
            return;
        }

        float turned = Math.Clamp(turn, -TurnPerSecond * Time.Delta, TurnPerSecond * Time.Delta);
        _heading += turned;
        // The speed of a foot half a length from the middle: 1.6 radians a second on a 2 m animal
        // gives 1.6 m/s.
        _steps = MathF.Abs(turned) / Time.Delta * Length / 2;
        // It turns on the spot before it sets off, so that it walks straight and never round and round its goal.
        bool waits = MathF.Abs(turn) > 0.5f || MustWait(_body.Rigid.Pose.Position + way / distance * (Length / 2 + Ahead));
        // Slows down near the goal: at a speed of 1 m/s this begins 0.6 m before it.
        float pace = waits ? 0 : MathF.Min(_speed, 0.4f + distance);
        // Gains at most 1.5 m/s each second but loses up to 4, so it stops from 1 m/s in a quarter
        // of a second.
        _pace += Math.Clamp(pace - _pace, -4 * Time.Delta, 1.5f * Time.Delta);
    }

    /// <summary>It stops before a car or a busy road. Who touches its side, or finds it on the road, doesn't hold it there.</summary>
    private bool MustWait(Vector3 next)
    {
        // Both tests ask the same: is the next place blocked while the present one is not? Without
        // the second half an animal already on the road would stand there for good.
        var here = _body.Rigid.Pose.Position;
        return TrafficManager.InstanceOrNull?.Player is { } player && player.Outline.Grown(0.5f) is var car && car.Covers(next) && !car.Covers(here)
            || Herd.HoldsBack is { } holdsBack && holdsBack(next) && !holdsBack(here);
    }

    /// <summary>
    /// The ray runs from 1.5 m above to 1.5 m below the place. If it meets no road layer, the
    /// animal keeps its height.
    /// </summary>
    private Vector3 GroundUnder(Vector3 place) =>
        _physics.RayCast(place + Vector3.UnitY * StepHeight, -Vector3.UnitY, 2 * StepHeight, Layers.Roads, out var hit) ? hit.Point : place;
}
