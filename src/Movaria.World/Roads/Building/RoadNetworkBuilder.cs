/*
 * Turns a map description into the finished network of roads, lanes, junctions and crossings. The
 * static Build checks the description and writes out its motorways; the other one reads it into
 * draft nodes and roads, which the planners adjust, and makes sections and junctions from them.
 * The steps share the lists of this object and each relies on the one before: junctions need all
 * sections, and railways, tracks and footpaths need lanes and turns. Numbers of roads, junctions,
 * lanes and crossings are their places in those lists.
 */
using Movaria.Roads.Checks;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Roads.Building;

/// <summary>Builds lanes, turns, signs and lights from the road description.</summary>
public sealed class RoadNetworkBuilder
{
    private const float KilometresPerHour = 1 / 3.6f;
    private readonly MapDescription _description;
    private readonly Relief _relief;
    private readonly List<DraftNode> _nodes = [];
    private readonly List<DraftRoad> _drafts = [];
    private readonly List<RoadSection> _roads = [];
    private readonly List<Junction> _junctions = [];
    /// <summary>
    /// Turns are in here too, numbered together with the lanes of the roads.
    /// </summary>
    private readonly List<Lane> _lanes = [];
    private readonly List<Crossing> _crossings = [];

    private RoadNetworkBuilder(MapDescription description) => (_description, _relief) = (description, new Relief(description));

    /// <param name="onChecked">Gets the description with its motorways written out, for what can be made beside the roads.</param>
    public static RoadNetwork Build(MapDescription description, Action<MapDescription>? onChecked = null)
    {
        // Motorways are checked by themselves first, since writing them out relies on them. What
        // comes out is then checked with the rest.
        Refuse(DescriptionCheck.FindFaultsOfMotorways(description));
        description = MotorwayPlanner.WriteOut(description);
        Refuse(DescriptionCheck.FindFaults(description));
        onChecked?.Invoke(description);
        return new RoadNetworkBuilder(description).Build();

        void Refuse(IEnumerable<string> faults)
        {
            // The first fault ends the build; later ones are not reported.
            if (faults.FirstOrDefault() is { } fault)
                throw new InvalidDataException($"maps/{description.Name}.json, {fault}");
        }
    }

    private RoadNetwork Build()
    {
        ReadDescription();
        // Copied to a list, because Expand is handed _nodes itself and the loop must not depend on
        // it staying the same.
        var roundabouts = _nodes.Where(node => node.Description.Control == JunctionControl.Roundabout).ToList();
        for (var i = 0; i < roundabouts.Count; i++)
            RoundaboutExpander.Expand(roundabouts[i], i, _nodes, _drafts);
        // BuildRoad needs heading, shift and setback of both ends of a road, so all nodes are
        // planned before the first road is built.
        foreach (var node in _nodes)
            EndPlanner.Plan(node);

        var sections = _drafts.ToDictionary(draft => draft, BuildRoad);
        foreach (var node in _nodes)
            BuildJunction(node, sections);
        foreach (var road in _roads)
            AddCrossingsAlong(road);
        var railways = _description.Railways.Select(railway => RailwayBuilder.Build(railway, _roads, _relief)).ToList();
        // Marks lanes of a one-way road that end in lower-ranked roads, such as the lane to an
        // exit. The cast holds because AddTurn puts nothing but turns behind a lane of a road.
        foreach (var lane in _lanes)
            lane.LeadsOff =
                lane.Road is { IsOneWay: true } road
                && lane.Left is not null
                && lane.Next.TrueForAll(next => ((TurnLane)next).To.Road!.Kind.Rank < road.Kind.Rank);
        FindTracks();

        return new RoadNetwork
        {
            Description = _description,
            Relief = _relief,
            Roads = _roads,
            Junctions = _junctions,
            Lanes = _lanes,
            Crossings = _crossings,
            Railways = railways,
            Trams = [.. _description.Trams.Select(tram => TramBuilder.Build(tram, _roads, _description.Name))],
            Footpaths = FootpathBuilder.Build(_roads, _junctions, _crossings),
            Index = new LaneIndex(_lanes),
        };
    }

    /// <summary>Two lorries could not pass each other there.</summary>
    private void FindTracks()
    {
        var others = _lanes.FindAll(lane => lane is not TurnLane);
        // Starts with the narrow lanes of tracks and works backwards: a lane is added once all its
        // turns lead to marked ones. If A leads just to B and B to a track, B is found in the
        // second round and A in the third. Dead ends have no turns and must be kept out, as
        // TrueForAll holds for an empty list.
        for (
            var found = others.FindAll(lane => lane is { IsWide: false, Road.Kind.Style: RoadStyle.Track });
            found.Count > 0;
            found = others.FindAll(lane => lane.Next.Count > 0 && lane.Next.TrueForAll(turn => ((TurnLane)turn).To.LeadsToTrack))
        )
        {
            found.ForEach(lane => lane.LeadsToTrack = true);
            // Without this the same lanes would be found again and the loop would not end.
            others.RemoveAll(lane => lane.LeadsToTrack);
        }
    }

    private void ReadDescription()
    {
        // Two nodes with the same id make this throw.
        var byId = _description.Nodes.ToDictionary(node => node.Id, node => new DraftNode(node, new Vector3(node.X, node.Y, node.Z)));
        _nodes.AddRange(byId.Values);
        foreach (var road in _description.Roads)
        {
            var (from, to) = (byId[road.From], byId[road.To]);
            // Points are x, z and perhaps a height. A missing height is shared out by number, not
            // by distance: three points between nodes at 0 and 8 m get 2, 4 and 6.
            var via = road
                .Via.Select(
                    (point, i) =>
                        new Vector3(
                            point[0],
                            point.Length > 2 ? point[2] : float.Lerp(from.Position.Y, to.Position.Y, (i + 1f) / (road.Via.Length + 1)),
                            point[1]
                        )
                )
                .ToArray();
            var draft = new DraftRoad(road, _description.Kinds[road.Kind], via) { Start = new DraftEnd(true), End = new DraftEnd(false) };
            // The ends need the draft and the draft needs the ends, so the way back is set
            // afterwards.
            draft.Start.Road = draft.End.Road = draft;
            draft.Start.Attach(from);
            draft.End.Attach(to);
            _drafts.Add(draft);
        }
    }

    private RoadSection BuildRoad(DraftRoad draft)
    {
        var (start, end) = (draft.Start, draft.End);
        Vector3[] points = [Shifted(start), .. draft.Via, Shifted(end)];
        // The curve is drawn from node to node and then shortened, so it keeps its shape whatever
        // room the junctions take.
        var axis = CurveBuilder.Through(points, start.Heading, end.Heading).Trim(start.Setback, end.Setback);
        axis = _relief.Lay(axis, new[] { draft.Description.Span, draft.Description.Tunnel }.OfType<float[]>());
        var road = new RoadSection(_roads.Count, draft.Description, draft.Kind, axis);
        _roads.Add(road);

        // A speed given for the road itself goes before that of its kind. 50 km/h become 13.9 m/s.
        var speed = (draft.Description.Speed ?? draft.Kind.Speed) * KilometresPerHour;
        AddLanes(road, road.Forward, draft.ForwardLanes, axis, speed);
        // On the reversed axis these lanes also lie to the right, and their curves run the way the
        // cars drive.
        if (!draft.IsOneWay)
            AddLanes(road, road.Backward, draft.BackwardLanes, axis.Reversed(), speed);
        return road;

        // The heading may be missing as long as there is no shift; a shift without one throws.
        static Vector3 Shifted(DraftEnd end) => end.Shift == 0 ? end.Node.Position : end.Node.Position + Ground.Right(end.Heading!.Value) * end.Shift;
    }

    private void AddLanes(RoadSection road, List<Lane> lanes, int count, Curve axis, float speed)
    {
        for (var i = 0; i < count; i++)
        {
            // Lane 0 is the outermost. Two lanes of 3.5 m without a median lie at 5.25 and 1.75 m
            // from the axis.
            var offset = road.Kind.Median / 2 + (count - i - 0.5f) * road.Kind.LaneWidth;
            var lane = new Lane(_lanes.Count, road, i, Banked(road, axis.Offset(offset), offset), speed);
            _lanes.Add(lane);
            lanes.Add(lane);
            if (i == 0)
                continue;
            // Neighbours are linked both ways; the outermost lane has no Right, the innermost no
            // Left.
            lane.Right = lanes[i - 1];
            lanes[i - 1].Left = lane;
        }
    }

    /// <summary>
    /// Each point is raised by the lift at its own place along the axis, so the bank may change on
    /// the way.
    /// </summary>
    private static Curve Banked(RoadSection road, Curve lane, float offset) =>
        road.Description.Bank is null
            ? lane
            : new Curve([.. lane.Points.ToArray().Select(p => p + new Vector3(0, road.Lift(road.Axis.Project(p).Along, offset), 0))]);

    private void BuildJunction(DraftNode node, Dictionary<DraftRoad, RoadSection> sections)
    {
        // The node's own height counts from the land, so both are added.
        var centre = node.Position + Vector3.UnitY * _relief.At(Ground.Flat(node.Position));
        var junction = new Junction(_junctions.Count, node.Description, centre) { Roundabout = node.Roundabout };
        _junctions.Add(junction);
        foreach (var end in node.Ends)
        {
            var road = sections[end.Road];
            // Points away from the junction; at the end of a road the axis points into it and is
            // turned round.
            var outward = end.Leaves ? road.Axis.DirectionAt(0) : -road.Axis.DirectionAt(road.Axis.Length);
            junction.Arms.Add(new Arm(road, end.Leaves, outward));
        }
        var isFork = EndPlanner.IsFork(node);
        if (isFork)
            RegulationPlanner.PutUpRampSigns(junction);
        else
            RegulationPlanner.PutUpSigns(junction);

        // The plan is finished before the first turn is added, since AddTurn changes the junction
        // and the lanes being planned.
        foreach (var turn in TurnPlanner.Plan(junction, isFork).ToList())
            AddTurn(junction, turn);
        ConflictFinder.Find(junction);
        SignalPlanner.Plan(junction);
        // The same condition as in Lead, which keeps turns straight where these crossings lie.
        if (junction.Arms.Count > 2)
            foreach (var arm in junction.Arms.Where(arm => arm.Road.Kind.Pavement > 0))
                AddCrossingAt(junction, arm);
        foreach (var turn in junction.Turns)
        {
            // Two long vehicles don't get round a corner side by side, nor into a street past one that turns out of it.
            var isCorner =
                turn.Direction != TurnDirection.Straight && (junction.Arms.Count == 2 || junction.Turns.Exists(other => other.FromArm == turn.ToArm));
            // Comes last because it needs the conflicts, signals and crossings. Between two arms
            // any bend is a corner; elsewhere it is one if some turn starts from the arm this one
            // enters.
            turn.IsFree = turn.Conflicts.Count == 0 && turn.Crossings.Count == 0 && !junction.HasLights && !isCorner;
        }
    }

    private void AddTurn(Junction junction, TurnPlanner.Turn plan)
    {
        var (from, to) = (plan.From, plan.To);
        // Leaves and arrives in the direction of the lanes, so cars pass from curve to curve
        // without a jerk.
        var curve = CurveBuilder.Turn(
            from.Curve.At(from.Length),
            from.Curve.DirectionAt(from.Length),
            to.Curve.At(0),
            to.Curve.DirectionAt(0),
            Lead(junction, plan.FromArm),
            Lead(junction, plan.ToArm),
            WidestRadius(junction, plan)
        );
        var turn = new TurnLane(
            _lanes.Count,
            junction,
            plan.FromArm,
            from,
            plan.ToArm,
            to,
            plan.Direction,
            curve,
            MathF.Min(from.SpeedLimit, to.SpeedLimit)
        )
        {
            Number = junction.Turns.Count,
            Start = junction,
            End = junction,
            Indicator = IndicatorFor(junction, plan),
        };
        // Must follow at once: the number above was taken from the count, and another lane added
        // in between would get the same one.
        _lanes.Add(turn);
        junction.Turns.Add(turn);
        // Entered on both sides, so that lanes can be followed forwards and backwards; LeadsOff
        // and FindTracks walk along Next.
        turn.Previous.Add(from);
        turn.Next.Add(to);
        from.Next.Add(turn);
        to.Previous.Add(turn);
        from.End = to.Start = junction;
    }

    /// <summary>Across a pedestrian crossing everybody drives straight.</summary>
    private static float Lead(Junction junction, Arm arm) =>
        junction.Arms.Count > 2 && arm.Road.Kind.Pavement > 0 ? EndPlanner.CrossingDepth - 0.9f : 0;

    /// <summary>Who turns right follows the kerb of the corner.</summary>
    private static float WidestRadius(Junction junction, TurnPlanner.Turn plan)
    {
        // Stands for no limit.
        if (plan.Direction != TurnDirection.Right || junction.Roundabout is not null || junction.Arms.Count < 3)
            return float.MaxValue;
        RoadKind from = plan.FromArm.Road.Kind,
            to = plan.ToArm.Road.Kind;
        var angle = float.DegreesToRadians(MathF.Abs(Ground.Turn(plan.FromArm.Outward, plan.ToArm.Outward)));
        // Kerb radius plus the way from the kerb to the middle of the lane, the smaller of the
        // two. With a margin of 0.5 m and an outer lane of 3.5 m that is 2.25, so a kerb of 6 m
        // allows 8.75.
        return RoadKind.CornerBetween(from, to, angle)
            + MathF.Min(from.Margin + from.LaneWidth * (plan.From.Index + 0.5f), to.Margin + to.LaneWidth * (plan.To.Index + 0.5f))
            + 0.5f;
    }

    private static Indicator IndicatorFor(Junction junction, TurnPlanner.Turn turn)
    {
        // Leaving the ring for a lower-ranked road is signalled; entering it or driving on is not.
        if (junction.Roundabout is not null)
            return turn.ToArm.Road.Kind.Rank < turn.FromArm.Road.Kind.Rank ? Indicator.Right : Indicator.Off;
        if (junction.Arms.Count < 3)
            return Indicator.Off;
        // A ramp may branch off so gently that it counts as straight; whoever takes it from a
        // one-way road signals all the same.
        var leavesMainRoad =
            turn.ToArm.Road.Kind.Rank < turn.FromArm.Road.Kind.Rank && turn.Direction == TurnDirection.Straight && turn.FromArm.Road.IsOneWay;
        return turn.Direction switch
        {
            TurnDirection.Left or TurnDirection.Back => Indicator.Left,
            TurnDirection.Right => Indicator.Right,
            _ => leavesMainRoad ? Indicator.Right : Indicator.Off,
        };
    }

    private void AddCrossingAt(Junction junction, Arm arm)
    {
        // People cross inside the junction, between the stop line and the corner.
        const float beforeStopLine = 2.2f;
        var end = arm.Leaves ? 0 : arm.Road.Axis.Length;
        var centre = arm.Road.Axis.At(end) - arm.Outward * beforeStopLine;
        // The heading is turned back to that of the axis, so Left and Right are the sides of the
        // road at either end.
        var crossing = AddCrossing(arm.Road, end, centre, arm.Leaves ? arm.Outward : -arm.Outward, junction, arm);
        arm.Crossing = crossing;
        // Turns must exist by now. One that leaves by this arm meets the crossing 2.2 m after its
        // start, one that enters it 2.2 m before its end.
        foreach (var turn in junction.Turns)
        {
            if (turn.FromArm == arm)
                turn.Crossings.Add(new CrossingPoint(crossing, beforeStopLine));
            if (turn.ToArm == arm)
                turn.Crossings.Add(new CrossingPoint(crossing, turn.Length - beforeStopLine));
        }
    }

    private void AddCrossingsAlong(RoadSection road)
    {
        foreach (var share in road.Description.Crossings)
        {
            var along = road.Axis.Length * share;
            var crossing = AddCrossing(road, along, road.Axis.At(along), road.Axis.DirectionAt(along), null, null);
            // Each lane has its own length in a bend, so the share is applied to that. Backward
            // lanes start from the other end: a share of 0.25 is 0.75 for them.
            foreach (var lane in road.Forward)
                lane.Crossings.Add(new CrossingPoint(crossing, lane.Length * share));
            foreach (var lane in road.Backward)
                lane.Crossings.Add(new CrossingPoint(crossing, lane.Length * (1 - share)));
        }
    }

    private Crossing AddCrossing(RoadSection road, float at, Vector3 centre, Vector3 heading, Junction? junction, Arm? arm)
    {
        var right = Ground.Right(heading);
        // The ends lie 0.4 m behind the kerbs, so the crossing reaches onto both pavements.
        // Without a junction it counts as one along the road, which is how FootpathBuilder tells
        // them apart.
        var crossing = new Crossing(
            _crossings.Count,
            road,
            at,
            centre - right * (road.KerbLeft + 0.4f),
            centre + right * (road.KerbRight + 0.4f),
            junction,
            arm
        );
        _crossings.Add(crossing);
        return crossing;
    }
}
