/*
 * Replaces each motorway of a map, given as a closed line with exits, tunnels and viaducts, by
 * plain nodes and roads added to the description. WriteOut runs one planner per motorway. Plan
 * first lets Cross add the bridge and ramps of each exit, then collects the places where a
 * carriageway changes, sorts them, and writes one road per direction from each place to the next.
 * Roads and nodes find each other by id alone, so the names made in Cross, Plan and NodeAt must
 * agree. Positions are metres along the line and wrap around at its end.
 */
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Building;

/// <summary>Writes out a motorway's carriageways, forks, ramps and bridges as if each had been described by hand.</summary>
internal sealed class MotorwayPlanner
{
    /// <summary>Along the motorway from the bridge to the forks, and aside from the line to the roundabouts.</summary>
    private const float ToFork = 190,
        ToRoundabout = 92,
        BridgeHeight = 7,
        RoundaboutHeight = 5;

    /// <summary>A carriageway's points are this far apart.</summary>
    private const float Spacing = 70;

    /// <summary>The way of a ramp from the fork to the roundabout: along, aside, height.</summary>
    private static readonly (float Along, float Aside, float Height)[] RampWay = [(150, 12, 0), (116, 26, 0), (62, 76, 4.2f)];

    private readonly Motorway _motorway;
    /// <summary>
    /// Null for a motorway without an interchange; its carriageways then get height 0 at their
    /// points.
    /// </summary>
    private readonly InterchangePlanner? _interchange;
    private readonly Curve _line;

    /// <summary>So much wider than three lanes is a carriageway; its ramps keep as much farther off.</summary>
    private readonly float _extraWidth;
    private readonly List<RoadNode> _nodes = [];
    private readonly List<Road> _roads = [];

    private MotorwayPlanner(Motorway motorway, RoadKind kind)
    {
        const float threeLanes = 13.7f;
        // Lanes of one direction and the margin. Four lanes of 3.75 m with a margin of 2.5 m make
        // 17.5 m, so ramps move 3.8 m farther out; narrower carriageways leave them where they
        // are.
        var width = kind.Lanes[0] * kind.LaneWidth + kind.Margin;
        _extraWidth = MathF.Max(0, width - threeLanes);
        _motorway = motorway;
        Vector3[] points = [.. motorway.Points.Select(p => new Vector3(p[0], 0, p[1]))];
        // The first point is also the last. Both ends get the direction from its one neighbour to
        // the other, or the line would have a kink there.
        var seam = Vector3.Normalize(points[1] - points[^1]);
        _line = CurveBuilder.Through([.. points, points[0]], seam, seam);
        // Throws if the line doesn't cross itself. Aside reads _line, which is why the line is
        // made before.
        if (motorway.Interchange is not null)
            _interchange = new InterchangePlanner(motorway, _line, width, Aside);
    }

    public static MapDescription WriteOut(MapDescription map)
    {
        foreach (var motorway in map.Motorways)
        {
            var planner = new MotorwayPlanner(motorway, map.Kinds[motorway.Kind]);
            planner.Plan();
            // A new description takes the place of the old one each time, so the caller's map
            // stays as it was and the next motorway is added to the result so far.
            map = map with { Nodes = [.. map.Nodes, .. planner._nodes], Roads = [.. map.Roads, .. planner._roads] };
        }
        return map;
    }

    private void Plan()
    {
        // These ramps already name the fork nodes, which are added at the end of this method.
        foreach (var exit in _motorway.Exits)
            Cross(exit, _line.Project(new Vector3(exit.X, 0, exit.Z)).Along);
        // Where a carriageway changes: forks, tunnels and bridges. Between two changes it is one road.
        var cuts = new List<(float At, string? Right, string? Left)>();
        foreach (var exit in _motorway.Exits)
        {
            var at = _line.Project(new Vector3(exit.X, 0, exit.Z)).Along;
            // The left carriageway runs against the line. Where the right one has its exit, before
            // the bridge, the left one has its entry.
            cuts.Add((Round(at - ToFork), $"{exit.Id}.right.off", $"{exit.Id}.left.on"));
            cuts.Add((Round(at + ToFork), $"{exit.Id}.right.on", $"{exit.Id}.left.off"));
        }
        // Ends of tunnels and viaducts get no names here; NodeAt makes them up from the position.
        foreach (var stretch in _motorway.Tunnels.Concat(_motorway.Viaducts))
            cuts.AddRange([(EndsOf(stretch).From, null, null), (EndsOf(stretch).To, null, null)]);
        if (_interchange is not null)
        {
            cuts.AddRange(_interchange.Cuts.Select(cut => (Round(cut.At), (string?)cut.Right, (string?)cut.Left)));
            _roads.AddRange(_interchange.Ramps());
        }
        // The loop below takes neighbours in the list for neighbours on the road.
        cuts.Sort((a, b) => a.At.CompareTo(b.At));
        for (var i = 0; i < cuts.Count; i++)
        {
            // After the last cut comes the first, which closes the ring.
            var (here, next) = (cuts[i], cuts[(i + 1) % cuts.Count]);
            // Rounding mends the step over the seam: on a line of 5000 m, from 4800 to 300 is
            // -4500, which becomes 500, and the middle falls on 50.
            var length = Round(next.At - here.At);
            var middle = Round(here.At + length / 2);
            // Measured from the start of the stretch, so it may lie over the seam: from 4900 to
            // 200 of 5000 m is 300 long, and a middle at 50 is 150 into it. Tunnels and viaducts
            // have cuts at their ends, so the middle speaks for the whole road. Unlimited
            // stretches make no cuts; there the middle alone decides.
            bool IsOn(Stretch stretch) => EndsOf(stretch) is var (from, to) && Round(middle - from) < Round(to - from);
            foreach (var side in new[] { 1, -1 })
            {
                var (from, to) = side > 0 ? (here, next) : (next, here);
                // May lie beyond the end of the line; Aside and Round bring it back.
                float begin = side > 0 ? here.At : here.At + length;
                // The nodes hold the ends, so Via has the points between: 300 m is split in four,
                // with points at 75, 150 and 225. Below 140 m there are none.
                _roads.Add(
                    new Road
                    {
                        Id = $"{_motorway.Id}.{(side > 0 ? "right" : "left")}.{i}",
                        Name = side > 0 ? _motorway.Name : _motorway.NameBack ?? _motorway.Name,
                        Kind = _motorway.Kind,
                        From = NodeAt(from, side),
                        To = NodeAt(to, side),
                        NoLimit = _motorway.Unlimited.Exists(IsOn),
                        Via =
                        [
                            .. Enumerable
                                .Range(1, Math.Max(0, (int)(length / Spacing) - 1))
                                .Select(k => begin + side * length * k / (int)(length / Spacing))
                                .Select(at => (Place: Aside(at, side * _motorway.Median / 2), Height: _interchange?.HeightAt(Round(at)) ?? 0))
                                .Select(p => new[] { p.Place.X, p.Place.Z, p.Height }),
                        ],
                        Tunnel = _motorway.Tunnels.Exists(IsOn) ? [.02f, .98f] : null,
                        Span = _motorway.Viaducts.Exists(IsOn) ? [.02f, .98f] : null,
                    }
                );
            }
        }
        // NodeAt gives the same id here as for the roads above, so each From and To finds its
        // node.
        foreach (var (cut, side) in cuts.SelectMany(cut => new[] { (cut, 1), (cut, -1) }))
            AddNode(NodeAt(cut, side), Aside(cut.At, side * _motorway.Median / 2));
    }

    /// <summary>
    /// A cut at 1234.6 without a name becomes "right@1235" or "left@1235" after the motorway's id.
    /// </summary>
    private string NodeAt((float At, string? Right, string? Left) cut, int side) =>
        (side > 0 ? cut.Right : cut.Left) ?? $"{_motorway.Id}.{(side > 0 ? "right" : "left")}@{cut.At:0}";

    /// <summary>The bridge, its roundabouts, and the four ramps.</summary>
    private void Cross(Exit exit, float at)
    {
        // Side 1 is driven along the line, -1 against it; multiplying by it mirrors places both
        // along and aside.
        foreach (var (name, side) in new[] { ("right", 1), ("left", -1) })
        {
            var end = $"{exit.Id}.{name}";
            var place = Aside(at, side * ToRoundabout);
            _nodes.Add(
                new RoadNode
                {
                    Id = end,
                    X = place.X,
                    Z = place.Z,
                    Y = RoundaboutHeight,
                    Control = JunctionControl.Roundabout,
                    Radius = 22,
                }
            );
            // RampWay leads from the fork to the roundabout. The exit takes it as it stands,
            // before the bridge; the entry lies behind the bridge and is driven the other way,
            // hence the Reverse.
            var way = RampWay.Select(step => (Before: Ramp(step, -1), After: Ramp(step, 1))).ToList();
            AddRamp("off", $"{exit.Name} Exit", end + ".off", end, way.Select(step => step.Before));
            AddRamp("on", $"{exit.Name} Entry", end, end + ".on", way.Select(step => step.After).Reverse());

            // For the left side, 150 m before the bridge is at + 150, as its cars come from
            // farther along the line. The pattern matches anything and just names the place.
            float[] Ramp((float Along, float Aside, float Height) step, int way) =>
                Aside(at + side * way * step.Along, side * (step.Aside + _extraWidth + _motorway.Median / 2)) is var p ? [p.X, p.Z, step.Height] : [];

            void AddRamp(string which, string text, string from, string to, IEnumerable<float[]> via) =>
                _roads.Add(
                    new Road
                    {
                        Id = $"{end}.{which}-ramp",
                        Name = text,
                        Kind = _motorway.Ramp,
                        From = from,
                        To = to,
                        Via = [.. via],
                    }
                );
        }
        // From one roundabout to the other over the line. This point lifts the road from 5 to 7 m
        // above the motorway.
        var middle = Aside(at, 0);
        _roads.Add(
            new Road
            {
                Id = $"{exit.Id}.bridge",
                Kind = exit.Bridge,
                From = $"{exit.Id}.right",
                To = $"{exit.Id}.left",
                Via =
                [
                    [middle.X, middle.Z, BridgeHeight],
                ],
            }
        );
    }

    private void AddNode(string id, Vector3 p) =>
        _nodes.Add(
            new RoadNode
            {
                Id = id,
                X = p.X,
                Z = p.Z,
            }
        );

    /// <summary>
    /// To is smaller than From where the stretch lies over the seam, so lengths must go through
    /// Round.
    /// </summary>
    private (float From, float To) EndsOf(Stretch stretch) =>
        (_line.Project(new Vector3(stretch.From[0], 0, stretch.From[1])).Along, _line.Project(new Vector3(stretch.To[0], 0, stretch.To[1])).Along);

    /// <summary>
    /// Right is meant looking along the line, whichever way the cars drive; negative values lie to
    /// the left. Positions past either end are allowed.
    /// </summary>
    private Vector3 Aside(float at, float right) => _line.At(Round(at)) + Ground.Right(_line.DirectionAt(Round(at))) * right;

    /// <summary>The line is closed.</summary>
    private float Round(float at) => (at % _line.Length + _line.Length) % _line.Length;
}
