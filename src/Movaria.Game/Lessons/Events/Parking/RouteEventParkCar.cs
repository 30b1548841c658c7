using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>Goes on until the car stands still on a marked spot, facing the right way.</summary>
public sealed class RouteEventParkCar : RouteEvent
{
    private SceneObject? _parkingHighlight;
    private bool _popupShowded;
    private bool _hasOvershot;

    public required Transform ParkPosition { get; init; }

    /// <summary>What the instructor asks for.</summary>
    public required Advice Task { get; init; }

    public int Reward { get; init; } = 100;

    public string RewardReason { get; init; } = "CORRECT_PARKING";

    /// <summary>The square of how many metres the car may be off.</summary>
    public float PositionDelta { get; init; } = 1;

    /// <summary>In degrees.</summary>
    public float RotationDelta { get; init; } = 20;

    /// <summary>In m/s.</summary>
    public float VelocityDelta { get; init; } = 0.1f;

    /// <summary>For a spot along the way: leaving the active area ends the event, or the route could never go on.</summary>
    public bool CanBeMissed { get; init; }

    public override Advice Hint => _hasOvershot ? Advice.BackUp : Task;

    public override bool IsAssignment => true;

    public override void Initialize() { }

    public override void Prepare()
    {
        base.Prepare();
        if (_parkingHighlight.IsAlive || LevelManager.Instance.PlayerCar.Alive is not { Design.Size: var size })
            return;

        // Cut to the car, so that wholly inside the box is good enough, whatever is being driven.
        var box = GlowShapes.Box(size.Width + 0.4f * MathF.Sqrt(PositionDelta), size.Length + 1.8f * MathF.Sqrt(PositionDelta), height: 2.2f);
        _parkingHighlight = ParkPosition.Object.AddChild("Highlight").Add(new GlowMark { Shape = box }).Object;
        _parkingHighlight.Transform.LocalPosition = Vector3.UnitZ * (size.NoseZ - size.Length / 2);
    }

    public override bool ProcessEvent()
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } car)
            return true;

        _hasOvershot = ParkPosition.ToLocal(car.Transform.Position).Z > MathF.Sqrt(PositionDelta);
        if (CarStillGoing(car, out bool facingTheWrongWay))
            return IsInsideActiveArea || !CanBeMissed;

        if (!facingTheWrongWay)
        {
            MissionManager.Instance.RewardPlayerCreditsValue(Reward, RewardReason);
            return false;
        }

        if (!_popupShowded)
            Publish(Topics.UI.SHOW_PARKING_POPUP);
        _popupShowded = true;
        return true;
    }

    public bool CarStillGoing(VehicleController car, out bool facingTheWrongWay)
    {
        float alike = MathF.Min(1, MathF.Abs(Quaternion.Dot(car.Transform.Rotation, ParkPosition.Rotation)));
        facingTheWrongWay = float.RadiansToDegrees(2 * MathF.Acos(alike)) > RotationDelta;
        // Seen from above: how high a car's origin is must not eat the tolerance.
        var off = (car.Transform.Position - ParkPosition.Position) with { Y = 0 };
        return off.LengthSquared() > PositionDelta || car.Velocity.Length() > VelocityDelta;
    }

    public override void EndEvent()
    {
        base.EndEvent();
        LazyHide();
    }

    public override void LazyHide()
    {
        base.LazyHide();
        if (_parkingHighlight.Alive?.Get<GlowMark>() is { } mark)
            mark.IsLit = false;
    }

    public override void Cleanup() => _parkingHighlight.Alive?.Destroy();
}
