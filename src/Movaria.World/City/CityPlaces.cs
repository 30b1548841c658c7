using Movaria.City.Plan;
using Movaria.Physics.Bodies;
using Movaria.Roads.Description;
using Movaria.Roads.Network;
using Movaria.Traffic;

namespace Movaria.City;

/// <summary>A place and the way a vehicle stands there.</summary>
public readonly record struct Stand(Vector3 Position, Vector3 Heading, RoadSection Road)
{
    public Pose Pose => new(Position, Quaternion.CreateFromRotationMatrix(new VehiclePose(Position, Heading).Matrix));
}

public enum ZoneKind
{
    Tunnel,
    Bridge,
}

/// <summary>A stretch of road under cover or over water, as a box along it.</summary>
public readonly record struct Zone(ZoneKind Kind, Vector3 Centre, Vector3 Heading, Vector3 HalfSize)
{
    /// <summary>A street under a promenade, with columns for walls.</summary>
    public bool HasOpenSides { get; init; }
}

/// <summary>Where the game finds things in this city.</summary>
public sealed class CityPlaces
{
    /// <summary>Height of the river and the sea.</summary>
    public float WaterLevel { get; }

    /// <summary>All roads, and the houses beside them, lie below this height.</summary>
    public float Top { get; }

    /// <summary>Free lanes away from junctions, where a player's car may appear.</summary>
    public IReadOnlyList<Stand> CarStands { get; }

    /// <summary>Wide, straight ones with 60 m of room, for buses, lorries and trailers.</summary>
    public IReadOnlyList<Stand> BigStands { get; }

    /// <summary>Where the map's description lets a free ride begin.</summary>
    public IReadOnlyList<Stand> Starts { get; }
    public IReadOnlyList<Stand> BigStarts { get; }
    public IReadOnlyDictionary<string, Stand> Marks { get; }
    public IReadOnlyList<ParkingBay> ParkingBays { get; }
    public IReadOnlyList<ServiceLot> Services { get; }

    /// <summary>Where players sell their cars, with bays ten metres apart.</summary>
    public IReadOnlyList<ServiceLot> SaleZones { get; }
    public IReadOnlyList<DragStrip> Strips { get; }
    public IReadOnlyList<Zone> Zones { get; }
    public IReadOnlyList<RailCrossing> RailCrossings { get; }
    public IReadOnlyList<LoudPlace> LoudPlaces { get; }

    public CityPlaces(CityPlan plan)
    {
        WaterLevel = plan.WaterLevel;
        Top = plan.Network.Lanes.Max(lane => lane.Curve.Points[lane.Curve.Points.Length / 2].Y) + 100;
        var lanes = plan.Network.Lanes.Where(lane => lane is { Road.Kind.IsMotorway: false, Ring: null, Index: 0 } && lane.Length > 40).ToList();
        CarStands = [.. lanes.Select(lane => At(lane, lane.Length / 2))];
        BigStands =
        [
            .. lanes
                .Where(lane =>
                    lane.IsWide && lane.Length > 70 && Vector3.Dot(lane.Curve.DirectionAt(5), lane.Curve.DirectionAt(lane.Length - 5)) > .995f
                )
                .Select(lane => At(lane, lane.Length - 25)),
        ];
        Starts = [.. plan.Map.Starts.Select(start => At(plan, start))];
        BigStarts = [.. plan.Map.Starts.Where(start => start.Big).Select(start => At(plan, start))];
        ParkingBays = [.. plan.Roads.SelectMany(road => ParkingBay.Along(road, plan.Network, plan.Services, plan.Strips))];
        Services = [.. plan.Services.Where(lot => lot.Place.Kind != ServiceKind.Sale)];
        SaleZones = [.. plan.Services.Where(lot => lot.Place.Kind == ServiceKind.Sale)];
        Strips = plan.Strips;
        Marks = plan.Map.Marks.ToDictionary(mark => mark.Key, mark => At(plan, mark.Value));
        RailCrossings = [.. plan.Network.Railways.SelectMany(railway => railway.Crossings)];
        LoudPlaces = [.. LoudPlace.Of(plan)];
        Zones = [.. plan.Roads.SelectMany(ZonesOf)];
    }

    private static Stand At(CityPlan plan, StartPlace start)
    {
        var road = plan.Network.Roads.FirstOrDefault(road => road.Description.Id == start.Road);
        return (start.Side == Side.Right ? road?.Forward : road?.Backward)?.Find(lane => lane.Index == 0) is { } lane && start.Along < lane.Length
            ? At(lane, start.Along)
            : throw new InvalidDataException($"maps/{plan.Map.Name}.json, start on '{start.Road}': there is no such lane");
    }

    private static Stand At(Lane lane, float along) => new(lane.Curve.At(along), lane.Curve.DirectionAt(along), lane.Road!);

    private static IEnumerable<Zone> ZonesOf(RoadShape road)
    {
        var (kind, share) =
            road.Road.Tunnel is { } tunnel ? (ZoneKind.Tunnel, tunnel)
            : road.Road.Span is { } span ? (ZoneKind.Bridge, span)
            : road.Road.Bridge ? (ZoneKind.Bridge, [0f, 1f])
            : (ZoneKind.Bridge, Array.Empty<float>());
        if (share.Length < 2)
            yield break;
        // Curved stretches become several boxes.
        float from = share[0] * road.Length,
            to = share[1] * road.Length;
        var pieces = road.IsStraight ? 1 : Math.Max(1, (int)((to - from) / 30));
        for (var i = 0; i < pieces; i++)
        {
            float a = from + (to - from) * i / pieces,
                b = from + (to - from) * (i + 1) / pieces;
            float left = road.Back(-1),
                right = road.Back(1);
            var heading = road.Direction((a + b) / 2);
            yield return new Zone(
                kind,
                road.Place((a + b) / 2, (left + right) / 2) + new Vector3(0, 2.8f, 0),
                new Vector3(heading.X, 0, heading.Y),
                new Vector3((right - left) / 2, 3.5f, (b - a) / 2 + 1)
            )
            {
                HasOpenSides = road.IsStreet,
            };
        }
    }
}
