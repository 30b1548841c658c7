using Movaria.Game.Core;

namespace Movaria.Game.Lessons.Route;

/// <summary>How far the running lesson has come.</summary>
public sealed class RouteModel : BaseModel
{
    /// <summary>From the first step of a lesson to its end.</summary>
    public Observable<bool> IsOnRoute { get; } = new(false);

    /// <summary>The first of the route's points that hasn't been passed.</summary>
    public Observable<int> NextNodeID { get; } = new(0);

    /// <summary>How many positions of the road path lie behind the car.</summary>
    public Observable<int> SkippedNodes { get; } = new(0);
}
