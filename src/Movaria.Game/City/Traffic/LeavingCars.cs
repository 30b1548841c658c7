using Movaria.City.Drawing;
using Movaria.Game.City.Props;
using Movaria.Traffic;

namespace Movaria.Game.City.Traffic;

/// <summary>Now and then a parked car in sight of the player signals and drives off. It is back when nobody looks.</summary>
internal sealed class LeavingCars : Component
{
    private const float SecondsBetween = 12,
        Nearest = 42,
        Farthest = 100,
        RoomAhead = 9;

    private readonly List<PlacedProp> _away = new(64);
    private PlacedProp[] _parked = [];
    private CityMap _map = null!;
    private double _nextTry;

    protected override void OnStarted()
    {
        _map = CityMap.Instance;
        _parked = [.. _map.Scene.Props.Where(prop => prop.IsCar)];
        Chance.Of("leaving cars").Shuffle(_parked);
    }

    protected override void OnFixedStep()
    {
        if (Time.Now < _nextTry || _map.Traffic.Options.VehicleCount == 0)
            return;

        BringBack();
        _nextTry = Time.Now + (LetOneLeave() ? SecondsBetween : 2);
    }

    private void BringBack()
    {
        for (int i = _away.Count - 1; i >= 0; i--)
        {
            var home = _away[i].Home.Translation;
            if (Vector3.Distance(home, _map.Focus) < Farthest * 2 || _map.IsInSight(home))
                continue;

            DynamicLoadrixManager.Instance.BringBack(_away[i]);
            _away.RemoveAt(i);
        }
    }

    private bool LetOneLeave()
    {
        var (focus, props) = (_map.Focus, DynamicLoadrixManager.Instance);
        foreach (var car in _parked)
        {
            var pose = new VehiclePose(car.Home.Translation, car.Home.Z.AsVector3());
            if (Vector3.Distance(pose.Position, focus) is < Nearest or > Farthest || !props.IsUntouched(car) || !_map.IsInSight(pose.Position))
                continue;
            if (IsBoxedIn(pose) || _map.Traffic.PullOut(_map.Fleet[car.Model].Type, pose) is not { } vehicle)
                continue;

            Object.GetRequired<TrafficCars>().PaintLike(vehicle, car.Shown);
            props.TakeAway(car);
            _away.Add(car);
            return true;
        }

        return false;
    }

    private bool IsBoxedIn(VehiclePose pose)
    {
        var ahead = pose.Position + pose.Heading * (RoomAhead / 2 + 1);
        foreach (var other in _parked)
        {
            if (other.Shown.Visible && Vector3.Distance(other.Home.Translation, ahead) < RoomAhead / 2)
                return true;
        }

        return false;
    }
}
