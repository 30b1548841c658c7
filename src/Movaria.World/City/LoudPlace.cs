/*
 * Gathers the points of a city from which sound comes, each with a kind and a position in the
 * world. Of walks through the map's description and the plan's landmarks and yields places lazily,
 * so the work is done anew with each enumeration. Above sets a place on or over the terrain,
 * Beside puts it at the edge of a road.
 */
using Movaria.City.Landmarks;
using Movaria.City.Plan;
using Movaria.Roads.Description;

namespace Movaria.City;

public enum LoudPlaceKind
{
    Industry,
    Roadworks,
    Church,
    Stands,
    Fair,
    WindTurbine,
}

/// <summary>Something that is heard from where it stands.</summary>
public readonly record struct LoudPlace(LoudPlaceKind Kind, Vector3 Position)
{
    private const float Belfry = 17,
        TurbineHub = 84;

    internal static IEnumerable<LoudPlace> Of(CityPlan plan)
    {
        var map = plan.Map;
        foreach (var works in map.Districts.Where(district => district.Use == LandUse.Industrial))
            yield return new(LoudPlaceKind.Industry, Above(works.X, works.Z, 0));
        // At is a share of the road's length: .25 on a road of 800 m means 200 m. The stands below
        // give metres already.
        foreach (var works in map.Roadworks)
            yield return new(LoudPlaceKind.Roadworks, Beside(RoadOf(works.Road), works.At * RoadOf(works.Road).Length, works.Side));
        // Stands in a row cheer together.
        foreach (var row in (map.Track?.Stands ?? []).GroupBy(stand => (stand.Road, stand.Side)))
            yield return new(LoudPlaceKind.Stands, Beside(RoadOf(row.Key.Road), row.Average(stand => stand.Along), row.Key.Side));
        foreach (var site in map.Sites)
        {
            if (site.Kind == SiteKind.Church)
                yield return new(LoudPlaceKind.Church, Above(site.X, site.Z, Belfry));
            else if (site.Kind == SiteKind.WindTurbine)
                yield return new(LoudPlaceKind.WindTurbine, Above(site.X, site.Z, TurbineHub));
        }

        foreach (var (place, _) in plan.Landmarks)
        {
            var (landmark, ground) = (Landmark.Of(place.Kind), Above(place.X, place.Z, 0).Y);
            // Landmarks without a sound are passed over; the others are heard from SoundAhead
            // metres along their own z.
            if (landmark.Sound is { } kind)
                yield return new(kind, Landmark.SiteOf(place, ground).At(0, 0, landmark.SoundAhead));
        }

        // Throws if no road of the plan has this id.
        RoadShape RoadOf(string id) => plan.Roads.First(road => road.Road.Id == id);

        Vector3 Above(float x, float z, float height) => new(x, plan.Network.Relief.At(new(x, z)) + height, z);

        static Vector3 Beside(RoadShape road, float along, Side side)
        {
            var way = side == Side.Right ? 1 : -1;
            // Kerb is negative on the left, so the run-off takes the same sign to lead away from
            // the road.
            return road.Place(along, road.Kerb(way) + way * road.Kind.RunOff);
        }
    }
}
