using Movaria.Game.Lessons.Loading;
using Movaria.Roads.Navigation;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>How far along its route the car is, and what there is to say about that stretch.</summary>
internal sealed class RouteProgress(LessonRoute route)
{
    private const float LeadMetres = 28,
        LeadSeconds = 2.6f,
        InSight = 130,
        OnRoute = 20,
        LongestTip = 300;

    // Enough to get over the widest junction, for a car that is put down behind it.
    private const int NodesAhead = 12;

    private readonly List<Cue> _cues = Cue.Along(route);
    private readonly List<(float Start, float End, Advice Tip)> _tips = [.. TipsAlong(route)];
    private int _node;
    private int _cue;
    private float _announcedTo;

    public float Metres { get; private set; }

    public WaypointNodePlay Node => route.Nodes[_node];

    /// <summary>The next one, once it is time to get ready for it.</summary>
    public Cue? Cue => _cue < _cues.Count && _cues[_cue].Start <= MathF.Max(_announcedTo, Metres + _cues[_cue].Lead) ? _cues[_cue] : null;

    /// <summary>Where to go there is told sooner.</summary>
    public Advice? NextWay => _cue < _cues.Count && _cues[_cue].Start < Metres + InSight ? _cues[_cue].Way : Cue?.Way;

    public bool IsNearEnd => route.Length < Metres + InSight;

    /// <summary>All that the lesson teaches.</summary>
    public IEnumerable<Advice> Tips => _tips.Select(place => place.Tip);

    public bool HasTips => _tips.Count > 0;

    /// <summary>What the lesson teaches in this block.</summary>
    public Advice? Tip
    {
        get
        {
            foreach (var (start, end, tip) in _tips)
            {
                if (Metres >= start && Metres < end)
                    return tip;
            }

            return null;
        }
    }

    public void Track(Vector3 car, float speed)
    {
        float nearest = MathF.Min(OnRoute, Vector3.Distance(car, Node.worldPosition));
        for (int node = _node + 1, last = Math.Min(_node + NodesAhead, route.Nodes.Count - 1); node <= last; node++)
        {
            if (Vector3.Distance(car, route.Nodes[node].worldPosition) is var distance && distance < nearest)
                (_node, nearest) = (node, distance);
        }

        Metres = route.Metres[_node] + Math.Clamp(Vector3.Dot(car - Node.worldPosition, Node.Direction), -10, 10);
        // What has been announced stays so while the car slows down for it.
        _announcedTo = MathF.Max(_announcedTo, Metres + LeadMetres + LeadSeconds * speed);
        while (_cue < _cues.Count && _cues[_cue].End < Metres)
            _cue++;
    }

    private static IEnumerable<(float, float, Advice)> TipsAlong(LessonRoute route) =>
        from stop in route.Stops
        where stop.Place.TipKey is not null
        let start = stop.Metres - MathF.Min(stop.Node.Along, LongestTip / 2)
        let end = stop.Metres + MathF.Min(stop.Node.Lane.Length - stop.Node.Along, LongestTip / 2)
        select (start, end, new Advice(stop.Place.TipKey!, Symbol.Lightbulb));
}
