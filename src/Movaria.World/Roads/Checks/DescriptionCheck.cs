/*
 * Checks a map description and yields one readable message per fault; an empty sequence means that
 * none was found. FindFaultsOfMotorways looks at motorways alone, FindFaults at the rest, with
 * helpers that gather places on roads, lines of points and matters of look into common shapes.
 * Both are iterators, so nothing is checked until the result is enumerated. A fault doesn't stop
 * the search, so later checks must cope with what earlier ones reported.
 */
using System.Globalization;
using Movaria.City;
using Movaria.City.Buildings;
using Movaria.City.Landmarks;
using Movaria.City.Signs;
using Movaria.People.Animals;
using Movaria.Roads.Description;

namespace Movaria.Roads.Checks;

/// <summary>Finds names in a description that stand for nothing, or for two things. No network can be built from those.</summary>
public static class DescriptionCheck
{
    /// <summary>In km/h; traffic can't drive any slower.</summary>
    private const float SlowestRoad = 5;

    /// <summary>What must hold before motorways can be written out.</summary>
    public static IEnumerable<string> FindFaultsOfMotorways(MapDescription map)
    {
        foreach (var motorway in map.Motorways)
        {
            var name = $"motorway '{motorway.Id}'";
            if (motorway.Points.Length < 4)
                yield return $"{name}: a closed line needs at least 4 points";
            // The motorway's own kind and that of its ramps must meet the same terms: flagged as
            // motorway, with exactly two lane numbers, the second of them 0 for no lanes against.
            foreach (var kind in new[] { motorway.Kind, motorway.Ramp })
                if (!map.Kinds.TryGetValue(kind, out var found))
                    yield return $"{name}: is of kind '{kind}', which does not exist";
                else if (!found.IsMotorway || found.Lanes is not [_, 0])
                    yield return $"{name}: kind '{kind}' must be a one-way highway or ramp";
            // A tunnel or viaduct counts as much as an exit here; the message comes only if all
            // three lists are empty.
            if (motorway.Exits.Count + motorway.Tunnels.Count + motorway.Viaducts.Count == 0)
                yield return $"{name}: has no exit";
            // A motorway without an interchange passes, because the pattern doesn't match null.
            if (motorway.Interchange is { Towards.Length: not 4 })
                yield return $"{name}: its interchange leads towards four places";
        }
        var places = map.Motorways.SelectMany(motorway => motorway.Points.Select(p => (motorway.Id, Point: p)));
        foreach (var (id, point) in places.Where(place => place.Point.Length != 2))
            yield return $"motorway '{id}': [{string.Join(", ", point)}] is no point [x, z]";
    }

    public static IEnumerable<string> FindFaults(MapDescription map)
    {
        // Counting by name tolerates duplicates, where a plain dictionary of the items would
        // throw. The counts serve twice: above 1 they show a repeated name, and their keys tell
        // which names exist.
        var (nodes, roads) = (map.Nodes.CountBy(node => node.Id).ToDictionary(), map.Roads.CountBy(road => road.Id).ToDictionary());
        // Lanes must be exactly two numbers, so [1, 0] passes while [0, 1] and [2] don't. Speed
        // and width are looked at only once the lanes are right, so a kind gets one message at
        // most.
        foreach (var (name, kind) in map.Kinds)
            if (kind.Lanes is not [> 0, >= 0])
                yield return $"kind '{name}': lanes are [along, against], with at least one along";
            else if (kind.Speed < SlowestRoad || kind.LaneWidth <= 0)
                yield return $"kind '{name}': needs lanes of some width, and a speed from {SlowestRoad} km/h on";
        // A name used three times still gives one message, as the counts hold each name once.
        foreach (var (id, _) in nodes.Where(node => node.Value > 1))
            yield return $"node '{id}': there is another of that name";
        foreach (var (id, _) in roads.Where(road => road.Value > 1))
            yield return $"road '{id}': there is another of that name";
        foreach (var road in map.Roads)
        {
            foreach (var end in new[] { road.From, road.To }.Where(end => !nodes.ContainsKey(end)))
                yield return $"road '{road.Id}': ends at node '{end}', which does not exist";
            foreach (var point in road.Via.Where(point => point.Length is < 2 or > 3))
                yield return $"road '{road.Id}': [{string.Join(", ", point)}] is no point [x, z] or [x, z, y]";
            // OfType drops the null of a road without tunnel or span. [0.2, 0.8] passes; [0.6,
            // 0.4] fits the pattern but fails the comparison, and so would two equal shares.
            foreach (var stretch in new[] { road.Tunnel, road.Span }.OfType<float[]>())
                if (stretch is not [>= 0 and var from, <= 1 and var to] || from >= to)
                    yield return $"road '{road.Id}': [{string.Join(", ", stretch)}] is no stretch; it needs two rising shares from 0 to 1";
            if (!map.Kinds.ContainsKey(road.Kind))
                yield return $"road '{road.Id}': is of kind '{road.Kind}', which does not exist";
        }
        // In a ring of several lanes, TurnPlanner gives a ring lane a way out only if the road has
        // a lane of the same index, so a road that can be entered here needs at least as many
        // lanes as the ring. Lanes along leave a node where the road begins, lanes against where
        // it ends. With a ring of 2, [1, 1] is reported, but a road with no lane leading out is
        // accepted. Roads of unknown kind are filtered out first, as looking up their kind would
        // throw; they have their message already.
        foreach (var node in map.Nodes.Where(node => node is { Control: JunctionControl.Roundabout, Lanes: > 1 }))
        foreach (var road in map.Roads.Where(road => (road.From == node.Id || road.To == node.Id) && map.Kinds.ContainsKey(road.Kind)))
            if ((road.Lanes ?? map.Kinds[road.Kind].Lanes)[road.From == node.Id ? 0 : 1] is > 0 and var lanes && lanes < node.Lanes)
                yield return $"node '{node.Id}': of its {node.Lanes} lanes only {lanes} can leave on road '{road.Id}'";
        // Upper and lower case don't matter in names of trades.
        foreach (var trade in map.Shops.Keys.Where(trade => !Enum.TryParse<Trade>(trade, ignoreCase: true, out _)))
            yield return $"shops: there is no trade '{trade}'";
        foreach (var fault in FindFaultsOfLook(map))
            yield return fault;
        // A map without land has no swells to check. Numbers in messages count from 1, here and
        // below, while the index starts at 0. Exactly 100 m is still accepted.
        foreach (var (i, swell) in (map.Land?.Swells ?? []).Index().Where(swell => swell.Item.Length < 100))
            yield return $"land, swell {i + 1}: a length of {swell.Length} m is too short for roads to follow";
        // The time must be spelled exactly like one of the four words, capital included.
        foreach (var view in map.Views)
            if (view.Eye.Length != 3 || view.To.Length != 3 || view.Time is not ("Day" or "Sunset" or "Night" or "Rain"))
                yield return $"view '{view.Name}': needs an eye [x, height, z], a place to look at, and Day, Sunset, Night or Rain";
        // The share is tested only if the road exists, so a place gets one message at most. Both
        // ends, 0 and 1, are valid.
        foreach (var (what, road, at) in PlacesOnRoads(map))
            if (!roads.ContainsKey(road))
                yield return $"{what}: lies on road '{road}', which does not exist";
            else if (at is < 0 or > 1)
                yield return $"{what}: {at} is no share of a road, from 0 to 1";
        // TramBuilder takes the first road without asking and needs a turn from each road to the
        // next, so an empty list would fail there with a mere index error.
        foreach (var (i, _) in map.Trams.Index().Where(tram => tram.Item.Roads.Length < 2))
            yield return $"tram {i + 1}: names no roads on which it could go round";
        // The two tests are independent: a line can be reported for a malformed point and for
        // being too short. A malformed point still counts towards the length.
        foreach (var (what, points, fewest) in Lines(map))
        {
            foreach (var point in points.Where(point => point.Length != 2))
                yield return $"{what}: [{string.Join(", ", point)}] is no point [x, z]";
            if (points.Length < fewest)
                yield return $"{what}: needs at least {fewest} points";
        }
        foreach (var herd in map.Herds.Where(herd => !Species.All.ContainsKey(herd.Kind)))
            yield return $"herd by road '{herd.Road}': there is no '{herd.Kind}'; known are {string.Join(", ", Species.All.Keys)}";
    }

    /// <summary>Places with a share of the road's length. Those that are given in metres have 0 here, which is always valid.</summary>
    private static IEnumerable<(string What, string Road, float At)> PlacesOnRoads(MapDescription map) =>
        [
            .. map.Services.Select(service => ($"service '{service.Name}'", service.Road, service.At)),
            .. map.Herds.Select(herd => ($"herd of '{herd.Kind}'", herd.Road, herd.At)),
            .. map.Starts.Select((start, i) => ($"start {i + 1}", start.Road, 0f)),
            .. map.Marks.Select(mark => ($"mark '{mark.Key}'", mark.Value.Road, 0f)),
            .. map.Strips.Select((strip, i) => ($"drag strip {i + 1}", strip.Road, strip.At)),
            .. map.Roadworks.Select((works, i) => ($"roadworks {i + 1}", works.Road, works.At)),
            .. map.Trams.SelectMany((tram, i) => tram.Roads.Select(road => ($"tram {i + 1}", road, 0f))),
            .. map.Trams.SelectMany((tram, i) => tram.Stops.Select(stop => ($"tram {i + 1}, stop", stop.Road, stop.At))),
            .. map.Track is { } track ? track.Stands.Select(stand => stand.Road).Append(track.Road).Select(road => ("track", road, 0f)) : [],
        ];

    /// <summary>
    /// Brings different kinds of lines into one shape for a single check. Elevated railways appear
    /// twice, as their stations are points too; the minimum of 0 lets a railway have none.
    /// </summary>
    private static IEnumerable<(string What, float[][] Points, int Fewest)> Lines(MapDescription map) =>
        [
            .. map.Railways.Select((railway, i) => ($"railway {i + 1}", railway.Points, 2)),
            .. map.Rivers.Select((river, i) => ($"river {i + 1}", river.Points, 2)),
            .. map.Elevated.Select((railway, i) => ($"elevated railway {i + 1}", railway.Points, 3)),
            .. map.Elevated.Select((railway, i) => ($"elevated railway {i + 1}, station", railway.Stations, 0)),
        ];

    private static IEnumerable<string> FindFaultsOfLook(MapDescription map)
    {
        var look = map.Look;
        // Each row pairs the names used with the names known. Except compares without regard to
        // case and works on sets, so a wrong name repeated in a list is reported once.
        foreach (
            var (what, names, known) in new (string, IEnumerable<string>, IEnumerable<string>)[]
            {
                ("colours", look.Colours.Keys, CityStyle.ColourNames),
                ("flats", look.Flats, Apartments.Looks.Keys),
                ("towers", look.Towers, Tower.Looks.Keys),
            }
        )
        foreach (var name in names.Except(known, StringComparer.OrdinalIgnoreCase))
            yield return $"look, {what}: there is no '{name}'; known are {string.Join(", ", known)}";
        // Both tests are needed: the length alone would let \"GGGGGG\" through, and parsing alone
        // would accept \"FFF\".
        foreach (var (name, colours) in look.Colours)
        foreach (
            var colour in colours.DefaultIfEmpty("").Where(colour => colour.Length != 6 || !int.TryParse(colour, NumberStyles.HexNumber, null, out _))
        )
            yield return $"look, {name}: '{colour}' is no colour such as \"C98B6B\"";
        // Exactly two whole numbers are needed, the first at least 1 and the second no smaller:
        // [3, 3] passes, [5, 3] doesn't.
        if (look.FlatStoreys is not [>= 1 and var fewest, var most] || most < fewest)
            yield return "look, flatStoreys: needs the fewest and the most, from 1 on";
        if (look.Trees.Length == 0)
            yield return "look, trees: needs at least one";
        // Landmarks come from two places, the map's own list and single nodes; OfType skips the
        // nodes that have none. An unknown kind is reported once for each use.
        foreach (var kind in map.Landmarks.Select(place => place.Kind).Concat(map.Nodes.Select(node => node.Landmark).OfType<string>()))
            if (!Landmark.Names.Contains(kind, StringComparer.OrdinalIgnoreCase))
                yield return $"landmark '{kind}': there is none of that kind; known are {string.Join(", ", Landmark.Names)}";
    }
}
