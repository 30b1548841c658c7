using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>A box on the lane in which the trailer is left.</summary>
internal sealed class DetachTrailerLayout : EventLayout
{
    public override void Furnish(SceneObject point, RouteStop stop)
    {
        AddArea(point, new RouteEventActiveArea(), Zone(width: 32, length: 70, ahead: -19));
        point.Add(
            new RouteEventDetachTrailer
            {
                RouteCollider = point.Add(Zone(width: 24, length: 54, ahead: -23)),
                ParkPosition = point.AddChild("Spot").Transform,
                Task = Advice.StopHere,
                PositionDelta = 6.25f,
                CanBeMissed = !stop.IsLast,
            }
        );
    }
}

/// <summary>Goes on until car and trailer stand as they should and the trailer has been uncoupled. A car without one only has to stop.</summary>
public sealed class RouteEventDetachTrailer : RouteEventParkCar, IRewardPenaltyCapable
{
    private static readonly Verdict detachTrailer = new(nameof(detachTrailer), "DETACH_TRAILER");

    private bool _canUncouple;

    public override Advice Hint => _canUncouple ? Advice.Uncouple : base.Hint;

    public override bool ProcessEvent()
    {
        _canUncouple = false;
        bool goesOn = base.ProcessEvent();
        ShowButton(_canUncouple);
        return goesOn;
    }

    public override void EndEvent()
    {
        base.EndEvent();
        ShowButton(false);
    }

    public override void Cleanup()
    {
        base.Cleanup();
        ShowButton(false);
    }

    protected override bool Complete(VehicleController car)
    {
        _canUncouple = car.Get<TowTrailer>() is { IsAttached: true };
        if (_canUncouple)
            return false;

        MissionManager.Instance.RewardPlayerCredits(detachTrailer.Id, detachTrailer.Reason);
        return true;
    }

    private static void ShowButton(bool isShown)
    {
        if (LevelManager.Instance.PlayerCar?.Get<CarContainer>()?.CarState.ShowTrailerButton is { } button && button.Value != isShown)
            button.Set(isShown);
    }
}
