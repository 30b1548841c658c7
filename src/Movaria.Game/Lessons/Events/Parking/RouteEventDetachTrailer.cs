using Movaria.Game.City.Props;
using Movaria.Game.Driving;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Lessons.Events.Parking;

/// <summary>A bay at the kerb in which the trailer is left, with free kerb behind it so that car and trailer can pull in forwards.</summary>
internal sealed class DetachTrailerLayout : EventLayout
{
    private const float RoomBehind = 18;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var bay = ParkLayout.ClearBay(point, stop);
        DynamicLoadrixManager.Instance.ClearParkedCars(bay.ToWorld(-Vector3.UnitZ * RoomBehind), RoomBehind);
        // A trailer isn't left from the other side of the road.
        AddArea(point, new RouteEventForbiddenArea(), Zone(width: 2, length: 14, right: -4));
        point.Add(
            new RouteEventDetachTrailer
            {
                Stretch = stop.Stretch(StopLayout.WarningBefore(stop), after: ParkingSpot.JustPast),
                ParkPosition = bay,
                Task = Advice.Park,
                PositionDelta = 4,
            }
        );
    }
}

/// <summary>Goes on until car and trailer stand as they should and the trailer has been uncoupled. A car without one only has to stop.</summary>
public sealed class RouteEventDetachTrailer : RouteEventParkCar, IRewardPenaltyCapable
{
    private static readonly Verdict detachTrailer = new(nameof(detachTrailer), "DETACH_TRAILER");

    /// <summary>In m/s: a car that has stopped for it once may move so fast without losing its turn.</summary>
    private const float Creeping = 0.5f;

    private bool _canUncouple;

    public override Advice Hint => _canUncouple ? Advice.Uncouple : base.Hint;

    public override bool ProcessEvent()
    {
        if (LevelManager.Instance.PlayerCar is not { } car)
            return true;

        // Who has let go of it where he should is done, even if the car then rolls a little.
        if (_canUncouple && car.Get<TowTrailer>() is not { IsAttached: true })
            return !Complete(car);
        if (_canUncouple && MathF.Abs(car.Speed) < Creeping)
            return true;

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
