using Movaria.City.Props;
using Movaria.Roads.Network;

namespace Movaria.City.Plan;

/// <summary>A marked place at the kerb.</summary>
/// <param name="Side">1 on the right of the road's axis, -1 on the left.</param>
public sealed record ParkingBay(RoadShape Road, int Side, float From, float To)
{
    private const float Length = 5.9f;

    public Vector3 Position => Road.Place((From + To) / 2, Road.Kerb(Side) - Side * Road.Kind.Margin * .5f);

    /// <summary>Cars stand in the direction of the traffic beside them.</summary>
    public Vector2 Heading => Road.Direction((From + To) / 2) * Side;

    /// <summary>Bays along one road; they leave room at corners, crossings, railways, tram stops and drives.</summary>
    public static IEnumerable<ParkingBay> Along(
        RoadShape road,
        RoadNetwork network,
        IReadOnlyList<ServiceLot> services,
        IReadOnlyList<DragStrip> strips
    )
    {
        if (!road.Kind.HasParking || road.Road.Bridge)
            yield break;
        var gaps = road
            .Road.Crossings.Select(share => (At: share * road.Length, Half: 6f))
            .Concat(
                network
                    .Railways.SelectMany(railway => railway.Crossings)
                    .Where(crossing => crossing.Road == road.Section)
                    .Select(crossing => (crossing.At, Half: 18f))
            )
            .Concat(
                network
                    .Trams.SelectMany(tram => tram.Stops)
                    .Where(stop => stop.Lane.Road == road.Section)
                    .Select(stop => (At: road.Axis.Project(stop.Lane.Curve.At(stop.Along)).Along, Half: 14f))
            )
            .Concat(
                network
                    .Description.Roadworks.Where(works => works.Road == road.Road.Id)
                    .Select(works => (At: works.At * road.Length, Half: Roadworks.HalfLength + 1))
            )
            .ToList();
        // A one-way street has its bays on the right.
        foreach (var side in road.Section.IsOneWay ? new[] { 1 } : [-1, 1])
            for (var s = 8f; s + Length < road.Length - 8; s += Length)
            {
                var bay = new ParkingBay(road, side, s, s + Length);
                if (gaps.Exists(gap => s + Length > gap.At - gap.Half && s < gap.At + gap.Half))
                    continue;
                if (services.Any(lot => lot.IsDrive(bay.Position)) || strips.Any(strip => strip.IsDrive(bay.Position)))
                    continue;
                yield return bay;
            }
    }
}
