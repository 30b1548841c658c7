using Movaria.City.Blocks;
using Movaria.City.Landmarks;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>The network with its drawn geometry worked out: roads, junctions, and the blocks of land between them.</summary>
public sealed class CityPlan
{
    public RoadNetwork Network { get; }
    public MapDescription Map => Network.Description;
    public IReadOnlyList<RoadShape> Roads { get; }
    public IReadOnlyList<JunctionShape> Junctions { get; }

    /// <summary>Where motorways split and join.</summary>
    public IReadOnlyList<ForkShape> Forks { get; }
    public IReadOnlyList<Block> Blocks { get; }

    /// <summary>The limit of each town: the land outside it is open country and sea.</summary>
    public IReadOnlyList<Block> Towns { get; }
    public IReadOnlyList<(Curve Line, float Width)> Rivers { get; }

    /// <summary>Height of all open water.</summary>
    public float WaterLevel => Map.Land?.Water ?? BlockGround.WaterLevel;

    /// <summary>Tracks of the railways.</summary>
    public IReadOnlyList<Trace> Tracks { get; }
    public IReadOnlyList<ServiceLot> Services { get; }

    public IReadOnlyList<DragStrip> Strips { get; }
    public IReadOnlyList<Pasture> Pastures { get; }
    public IReadOnlyList<ElevatedLine> Elevated { get; }

    /// <summary>Each with the block that it stands on, if there is one.</summary>
    public IReadOnlyList<(LandmarkPlace Place, Block? Block)> Landmarks { get; }

    private readonly (Trace Line, float Width)[] _rivers;
    private readonly (Vector2 Middle, float HalfWidth)[] _decks;

    public CityPlan(RoadNetwork network)
    {
        Network = network;
        var shapes = network.Roads.Where(road => road.Kind.Style != RoadStyle.Ring).ToDictionary(road => road, road => new RoadShape(road));
        Roads = [.. shapes.Values];
        var nodes = Map.Nodes.ToDictionary(node => node.Id);
        var (forks, meetings) = (network.Junctions.Where(IsFork).ToList(), network.Junctions.Where(junction => !IsFork(junction)).ToList());
        Junctions =
        [
            .. meetings
                .GroupBy(junction => junction.Roundabout ?? -1 - junction.Id)
                .Select(parts => new JunctionShape([.. parts], nodes[parts.First().Node.Id.Split('/')[0]], road => shapes[road])),
        ];
        Forks = [.. forks.Select(junction => new ForkShape(junction, road => shapes[road]))];
        Rivers =
        [
            .. Map.Rivers.Select(river => (CurveBuilder.Through([.. river.Points.Select(p => new Vector3(p[0], 0, p[1]))], null, null), river.Width)),
        ];
        _rivers = [.. Rivers.Select(river => (new Trace(river.Line), river.Width))];
        Tracks = [.. network.Railways.Select(railway => new Trace(railway.Track))];
        _decks =
        [
            .. from road in Roads
            where road.IsMotorway
            from along in road.Stations
            select (Ground.Flat(road.Place(along, road.Middle)), road.Kerb(1) - road.Middle),
        ];
        (Blocks, Towns) = BlockFinder.Find(this);
        Landmarks =
        [
            .. Map.Landmarks.Select(place => (place, Blocks.FirstOrDefault(block => Polygon.Contains(block.Outline, new(place.X, place.Z))))),
        ];
        Elevated = [.. Map.Elevated.Select(railway => new ElevatedLine(railway, network))];
        Pastures = [.. Map.Herds.Select(herd => new Pasture(herd, Roads.First(road => road.Road.Id == herd.Road)))];
        Strips = [.. Map.Strips.Select(place => new DragStrip(place, Roads.First(road => road.Road.Id == place.Road), RowOf(place)))];
        Services = [.. Map.Services.Select(service => new ServiceLot(service, Roads.First(road => road.Road.Id == service.Road)))];
    }

    /// <summary>Strips at the same street lie side by side.</summary>
    private int RowOf(RoadsidePlace strip) => Map.Strips.TakeWhile(other => !ReferenceEquals(other, strip)).Count(other => other.Road == strip.Road);

    private static bool IsFork(Junction junction) => junction.Roundabout is null && junction.Arms.TrueForAll(arm => arm.Road.Kind.IsMotorway);

    /// <summary>Metres to the nearest river bank; negative in the water.</summary>
    public float ToRiver(Vector2 p)
    {
        var nearest = float.MaxValue;
        foreach (var (line, width) in _rivers)
            nearest = MathF.Min(nearest, line.Distance(p) - width / 2);
        return nearest;
    }

    /// <summary>Whether all within so many metres lies inside one town.</summary>
    public bool IsInTown(Vector2 p, float radius)
    {
        foreach (var town in Towns)
            if (
                Vector2.Clamp(p, town.Bounds.Low + new Vector2(radius), town.Bounds.High - new Vector2(radius)) == p
                && Polygon.Contains(town.Outline, p)
                && Polygon.Distance(town.Outline, p) > radius
            )
                return true;
        return false;
    }

    /// <summary>Metres to the nearest bank or shore; negative in the water.</summary>
    public float ToWater(Vector2 p) => MathF.Min(ToRiver(p), Map.Sea?.Inland(p) ?? float.MaxValue);

    /// <summary>Under or on a motorway, or within so many metres of its edge.</summary>
    public bool IsByMotorway(Vector2 p, float margin)
    {
        foreach (var (middle, halfWidth) in _decks)
            if (Vector2.DistanceSquared(middle, p) < (halfWidth + margin) * (halfWidth + margin))
                return true;
        return false;
    }

    /// <summary>Within so many metres of the middle of a railway track.</summary>
    public bool IsByTrack(Vector2 p, float margin)
    {
        foreach (var track in Tracks)
            if (track.Distance(p, margin) < margin)
                return true;
        return false;
    }

    /// <summary>Within so many metres of the room that a landmark needs.</summary>
    public bool IsByLandmark(Vector2 p, float margin)
    {
        foreach (var (place, _) in Landmarks)
            if (Landmark.Of(place.Kind).Room is > 0 and var room && Vector2.Distance(p, new(place.X, place.Z)) < room + margin)
                return true;
        return false;
    }

    /// <summary>Where animals graze nothing else grows.</summary>
    public bool IsOnPasture(Vector2 p)
    {
        foreach (var pasture in Pastures)
            if (pasture.Covers(p, margin: 2))
                return true;
        return false;
    }

    /// <summary>Whether the road stands on a deck there, and not on the land or on a bank.</summary>
    public bool IsRaised(RoadShape road, float along)
    {
        const float tallestBank = 8,
            headroom = 4;
        if (Network.Relief.IsFlat)
            return false;
        var p = road.Place(along, road.Middle);
        if (p.Y - Network.Relief.At(Ground.Flat(p)) > tallestBank || _rivers.Length > 0 && ToRiver(Ground.Flat(p)) < 8)
            return true;
        // A bank leaves room for the road below, and for its own slope.
        foreach (var below in Network.Index.Near(p, 28, includeTurns: false, height: 3 * tallestBank))
            if (
                p.Y - below.Lane.Curve.At(below.Along).Y is > headroom and var height
                && below.Offset < 12 + 2 * height
                && below.Lane.Road != road.Section
            )
                return true;
        return false;
    }

    /// <summary>What is built around here; both sides of a street get the same answer, so districts change inside the blocks.</summary>
    public LandUse UseAt(Vector2 p) => DistrictAt(p, float.MaxValue)?.Use ?? default;

    /// <summary>Null if no district is within so many metres.</summary>
    public District? DistrictAt(Vector2 p, float reach)
    {
        // A plain loop: the street's sound asks while driving, which leaves no garbage.
        var (nearest, least) = ((District?)null, reach * reach);
        for (var i = 0; i < Map.Districts.Count; i++)
        {
            var district = Map.Districts[i];
            var distance = Vector2.DistanceSquared(p, new Vector2(district.X, district.Z));
            if (distance < least)
                (nearest, least) = (district, distance);
        }
        return nearest;
    }
}
