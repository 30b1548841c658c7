using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Route;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Navigation;

namespace Movaria.Game.Lessons.Events;

/// <summary>What has become of a route's event. One that is ahead may have begun before: it waits for a car that has backed away.</summary>
public enum EventState
{
    Ahead,
    Running,
    Done,
    Missed,
}

/// <summary>
/// Something that happens on one stretch of a route. It is hidden until it is the next one, begins when the car drives into
/// its stretch, and says in each fixed step whether it goes on. Its children are shown and hidden with it.
/// </summary>
public abstract class RouteEvent : Component, IHotReload
{
    private RouteEventForbiddenArea[] _areas = [];

    public required Stretch Stretch { get; init; }

    /// <summary>The car must face the route's way to enter it.</summary>
    public bool MustAlign { get; init; }

    /// <summary>The route after it; null where the lesson's own goes on.</summary>
    public PathPointList? NextPoints { get; set; }

    /// <summary>What the instructor says while it runs.</summary>
    public virtual Advice? Hint => null;

    /// <summary>Something that the player is asked to do, rather than a surprise: an examiner says it too, and a lesson can end with it.</summary>
    public virtual bool IsAssignment => false;

    /// <summary>Until then the route ends here. The last event of a route must always be done.</summary>
    public virtual bool MustBeDone => false;

    /// <summary>What the map calls its place while the route ends there.</summary>
    public virtual string PlaceKey => GPSLineRenderer.Destination;

    /// <summary>The car is ahead of where it has to be, and right to back up to it.</summary>
    public virtual bool IsToReverse => false;

    /// <summary>A surprise has its turn once; everything else waits for a car that backs away from it or turns off.</summary>
    public virtual bool HappensOnce => false;

    /// <summary>Where a car that has driven past an assignment is put for another try, in metres of the route.</summary>
    public virtual float ReturnAt => Stretch.At - 20;

    /// <summary>When the lesson starts.</summary>
    public abstract void Initialize();

    public virtual void Prepare() => Show(true);

    public virtual void Hide() => Show(false);

    public virtual void StartEvent(MissionDataPipeline pipeline)
    {
        _areas = [.. Object.GetAllInChildren<RouteEventForbiddenArea>()];
        foreach (var area in _areas)
            area.HandleRouteEvent(this);
    }

    /// <summary>True while the event goes on.</summary>
    public abstract bool ProcessEvent();

    /// <summary>The car has driven past it while it went on: then it is over.</summary>
    public virtual EventState OnPassed() => EventState.Done;

    /// <summary>The car has left it out.</summary>
    public virtual void OnMissed() { }

    /// <summary>It doesn't run any more, be it over or not.</summary>
    public virtual void EndEvent()
    {
        foreach (var area in _areas)
            area.Alive?.Disable();
    }

    /// <summary>For an event that is over: it stays in sight, but can't begin again.</summary>
    public virtual void LazyHide() { }

    /// <summary>When the lesson ends, however it does.</summary>
    public abstract void Cleanup();

    public virtual void OnRestart()
    {
        Cleanup();
        Initialize();
    }

    public virtual void OnEnterForbiddenArea(RouteEventForbiddenArea area)
    {
        Log.Info($"MISSIONS: Entered forbidden area: {area.Object.Name}");
        MissionManager.Instance.PenalizePlayerCreditsValue(area.Penalty, area.PenaltyReason);
    }

    /// <summary>For who has got past it without a fault.</summary>
    protected void RewardAvoiding(int reward, string reason)
    {
        MissionManager.Instance.RewardPlayerCredits(reward, reason);
        Publish(Topics.Mission.TRAFFIC_EVENT_AVOIDED);
    }

    protected override void OnCreated() => Show(false);

    private void Show(bool isShown)
    {
        foreach (var child in Object.Children)
            child.Active = isShown;
    }
}

/// <summary>Over as soon as it is entered: a finish line.</summary>
public sealed class RouteEventPassthrough : RouteEvent
{
    public override bool IsAssignment => true;

    public override void Initialize() { }

    public override bool ProcessEvent() => false;

    public override void Cleanup() { }
}
