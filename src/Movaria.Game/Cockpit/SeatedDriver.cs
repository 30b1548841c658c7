using Movaria.Cars.Interior;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.People;
using Movaria.People.Animation.Limbs;
using Movaria.People.Animation.Rig;
using Movaria.People.Drawing;
using Movaria.Rendering;

namespace Movaria.Game.Cockpit;

/// <summary>The person at the wheel. The car doesn't wait for him: he gets in as soon as he has been made.</summary>
public sealed class SeatedDriver : Placed
{
    private const float Gravity = 9.81f;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private DriverLook _look;
    private readonly RigPose _pose = new();
    private readonly Posture _posture = new();
    private CarState _carState = null!;
    private ImpulseCalculator? _impulse;
    private DrawnCharacter? _drawn;
    private Vector2 _load;

    public required Seating Seat { get; init; }

    public required SteeringWheelController Wheel { get; init; }

    /// <summary>Height of the floor under the pedals.</summary>
    public required float Floor { get; init; }

    /// <summary>Seen from his own object: it stands under the seat, since the renderer judges by it whether he is in the picture.</summary>
    private People.Animation.Limbs.Cockpit Controls =>
        new(
            Seat.Hip - Transform.LocalPosition,
            Seat.WheelCentre - Transform.LocalPosition,
            Vector3.Transform(Vector3.UnitZ, Degrees.ToRotation(Vector3.UnitX * Seat.Style.WheelTilt)),
            Seat.Style.WheelRadius,
            new Vector3(Seat.Hip.X, Floor + 0.13f, Seat.Hip.Z + 0.72f) - Transform.LocalPosition
        );

    protected override void OnStarted()
    {
        var container = Object.GetInParents<CarContainer>()!;
        (_carState, _impulse) = (container.CarState, container.Object.GetInChildren<ImpulseCalculator>());
        _look.Make().Forget();
    }

    protected override void OnLateFrame()
    {
        if (_look.Model is not { } model || Object.GetInParents<GuidedCar>() is { Enabled: false })
            return;

        _drawn ??= Seated(model);
        var felt = (_impulse.Alive?.Acceleration ?? default) / Gravity;
        _load = Vector2.Lerp(_load, Vector2.Clamp(new(felt.X, felt.Z), -Vector2.One, Vector2.One), Lag.Share(Time.Delta, 0.15f));
        var ahead = Seat.Eye - Transform.LocalPosition + new Vector3(Wheel.Angle * 0.06f, -0.3f, 12);
        DrivingPose.Sit(model.Skeleton, model.Size, Controls, Wheel.Angle, ahead, _load, (float)Time.Now, _pose, _posture);
        _drawn.Apply(_pose);
        if (_carState.IsInterior.Value)
            HideHead(_drawn);
    }

    protected override void OnMoved() => _drawn?.Place = Transform.Matrix;

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _drawn?.Object.Remove();
        _drawn = null;
    }

    /// <summary>The camera is in it: neck, head and face shrink to a point inside the collar.</summary>
    private static void HideHead(DrawnCharacter drawn)
    {
        const float Tiny = 1e-3f;
        var rows = drawn.Object.Joints(Bones.Count);
        var collar = drawn.Posture.Joints[(int)Bone.Neck];
        for (var bone = Bone.Neck; bone <= Bone.RightSmile; bone = bone == Bone.Head ? Bone.Jaw : bone + 1)
        {
            for (int axis = 0; axis < 3; axis++)
                rows[(int)bone * 3 + axis] = (rows[(int)bone * 3 + axis] * Tiny) with { W = collar[axis] };
        }
    }

    private DrawnCharacter Seated(CharacterModel model)
    {
        CharacterMaterials.Define(_renderer);
        return new DrawnCharacter(_renderer, model, Transform.Matrix);
    }
}
