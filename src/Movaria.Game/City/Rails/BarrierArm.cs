using Movaria.City.Drawing;
using Movaria.City.Props;
using Movaria.Game.States;
using Movaria.Physics.Bodies;

namespace Movaria.Game.City.Rails;

/// <summary>A lowered barrier. It stops a car that rolls against it, and breaks off under a fast one until it is lowered the next time.</summary>
public sealed class BarrierArm : Body
{
    /// <summary>From this many m/s on it breaks.</summary>
    private const float HitSpeed = 5;

    /// <summary>Of the skirt that hangs from it, so that no bonnet slips under.</summary>
    private const float Depth = 0.45f;

    private bool _isFree;

    public required PlacedProp Arm { get; init; }

    /// <summary>In metres.</summary>
    public required float Length { get; init; }

    public bool IsBroken { get; private set; }

    /// <summary>It is made out of the way, and put into the way with <see cref="Lower"/>.</summary>
    public static BarrierArm AddTo(SceneObject crossing, PlacedProp arm)
    {
        Matrix4x4.Decompose(arm.Home, out var scale, out var rotation, out var position);
        float length = RailBarrier.Length * scale.X;
        BarrierArm body = null!;
        crossing.AddChild("Arm", home =>
        {
            // Who drives through it is blamed for the red lamps already.
            (home.Layer, home.Tag, home.Active, home.Transform.Pose) = (Layers.Props, Tag.IgnoreRules, false, new Pose(position, rotation));
            body = home.Add(
                new BarrierArm
                {
                    Arm = arm,
                    Length = length,
                    Definition = new BodyDefinition
                    {
                        Motion = BodyMotion.Static,
                        Mass = 14,
                        Colliders = [new BoxCollider(new Vector3(length, Depth, 0.12f)) { Offset = new Vector3(-length / 2, -Depth / 2 + 0.06f, 0) }],
                    },
                }
            );
        });
        return body;
    }

    /// <summary>Whole again, and solid unless a car stands under it.</summary>
    public void Lower()
    {
        if (Object.Active || LevelManager.InstanceOrNull?.PlayerCar.Alive is { } car && IsUnder(car.Transform.Position))
            return;

        Matrix4x4.Decompose(Arm.Home, out _, out var rotation, out var position);
        (Transform.Pose, IsBroken, _isFree, Object.Active) = (new Pose(position, rotation), false, false, true);
    }

    /// <summary>A broken one lies where it is for a while.</summary>
    public void Raise() => Object.Active = IsBroken && Object.Active;

    /// <summary>Before the next train, or once nobody sees it.</summary>
    public void Mend() => (IsBroken, Object.Active) = (false, false);

    /// <param name="lowered">How far it is down, from 0 to 1.</param>
    public void Show(float lowered)
    {
        // Its pieces on the road are as long as it was.
        var size = Matrix4x4.CreateScale(Length / RailBarrier.Length);
        var down = Matrix4x4.CreateRotationZ(RailBarrier.Swing);
        Arm.Shown.Transform = IsBroken ? down * size * Transform.Matrix : Matrix4x4.CreateRotationZ(lowered * RailBarrier.Swing) * Arm.Home;
    }

    protected override void OnCreated() => Collided += report => IsBroken |= _isFree && report.Impulse > 0;

    // A barrier must be free before a fast car arrives: afterwards it would have been a wall for one step.
    protected override void OnFixedStep()
    {
        bool givesWay = MathF.Abs(LevelManager.InstanceOrNull?.PlayerCar.Alive?.Speed ?? 0) >= HitSpeed;
        if (IsBroken || givesWay == _isFree)
            return;

        (_isFree, Rigid.Motion) = (givesWay, givesWay ? BodyMotion.Dynamic : BodyMotion.Static);
        if (!givesWay)
            return;

        Rigid.Velocity = Rigid.AngularVelocity = Vector3.Zero;
        Rigid.SleepAtOnce();
    }

    private bool IsUnder(Vector3 car) => Transform.ToLocal(car) is { X: < 1, Z: > -3.5f and < 3.5f } place && place.X > -Length - 1;
}
