using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Navigation.Guidance;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>Goes on until the car stands still on a marked spot, facing the right way.</summary>
public sealed class RouteEventParkCar : RouteEvent
{
    /// <summary>The metres that it takes to line a car up with the spot.</summary>
    private const float RunUp = 6;

    private SceneObject? _parkingHighlight;
    private bool _popupShowded;
    private Advice? _correction;
    private ParkingSpot? _spot;

    public required Transform ParkPosition { get; init; }

    /// <summary>What the instructor asks for.</summary>
    public required Advice Task { get; init; }

    public int Reward { get; init; } = 100;

    public string RewardReason { get; init; } = "CORRECT_PARKING";

    /// <summary>The square of how many metres the car may be off.</summary>
    public float PositionDelta { get; init; } = 1;

    /// <summary>In degrees.</summary>
    public float RotationDelta { get; init; } = 20;

    /// <summary>For a spot along the way: leaving the active area ends the event, or the route could never go on.</summary>
    public bool CanBeMissed { get; init; }

    /// <summary>From the car to the spot, which the car itself hides from its driver at the end.</summary>
    public float MetresLeft { get; private set; }

    public override Advice Hint => _correction ?? Task;

    public override bool IsAssignment => true;

    private ParkingSpot Spot => _spot ??= new(ParkPosition, PositionDelta, RotationDelta);

    public override void Initialize() { }

    public override void Prepare()
    {
        base.Prepare();
        if (_parkingHighlight.IsAlive || LevelManager.Instance.PlayerCar.Alive is not { Design.Size: var size })
            return;

        // Cut to the car, so that wholly inside the box is good enough, whatever is being driven.
        var box = GlowShapes.Box(
            size.Width + 0.4f * MathF.Sqrt(PositionDelta),
            size.Length + 1.8f * MathF.Sqrt(PositionDelta),
            height: size.Height + 1.2f
        );
        _parkingHighlight = ParkPosition.Object.AddChild("Highlight").Add(new GlowMark { Shape = box }).Object;
        _parkingHighlight.Transform.LocalPosition = Vector3.UnitZ * (size.NoseZ - size.Length / 2);
    }

    public override bool ProcessEvent()
    {
        if (LevelManager.Instance.PlayerCar.Alive is not { } car)
            return true;

        bool isGoing = Spot.CarStillGoing(car, out bool facingTheWrongWay);
        var off = Spot.OffsetOf(car);
        MetresLeft = off.Length();
        _correction = Correction(off, facingTheWrongWay, stands: car.SpeedKmh < 1);
        if (isGoing && CanBeMissed && !IsInsideActiveArea)
        {
            LevelManager.Instance.UI.Alive?.Notification.Show(Localized.Text("BOX_MISSED"), isPositive: false);
            return false;
        }

        if (isGoing)
            return true;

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

    // What is said to a standing car holds while it does as it was told.
    private Advice? Correction(Vector3 off, bool isAskew, bool stands)
    {
        float tolerance = MathF.Sqrt(PositionDelta);
        if (off.Length() <= tolerance && !isAskew)
            return Advice.StopNow;
        if (off.Z > tolerance)
            return Advice.BackUp;

        bool isLinedUp = MathF.Abs(off.X) < 0.8f * tolerance && !isAskew;
        if (!isLinedUp && off.Z > -RunUp && (stands || _correction == Advice.ComeInAgain))
            return Advice.ComeInAgain;
        return isLinedUp && off.Z < 0 && (stands || _correction == Advice.Closer) ? Advice.Closer : null;
    }
}
