using Movaria.City;
using Movaria.City.Plan;
using Movaria.City.Solids;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;
using Movaria.Physics.Vehicles.Wheels;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.World.Tests;

/// <summary>The map as a car feels it.</summary>
public class SolidTests
{
    private static readonly CastFilter Everything = new(new LayerMask(uint.MaxValue));

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void EveryLaneIsPavedAtItsOwnHeightAndFreeOfWalls(string map)
    {
        var city = Maps.Of(map).City;
        var (solid, faults) = (Maps.Of(map).Solid.Queries, new List<string>());
        foreach (var lane in city.Plan.Network.Lanes)
        {
            // On a banked road one wheel is higher than the other.
            var lean = lane.Road?.Description.Bank is [.., var degrees] ? .8f * MathF.Tan(float.DegreesToRadians(degrees)) : 0;
            for (var along = 0f; along < lane.Length; along += 2)
            {
                var (point, ahead) = (lane.Curve.At(along), lane.Curve.DirectionAt(along));
                foreach (var wheel in new[] { point - Ground.Right(ahead) * .8f, point + Ground.Right(ahead) * .8f })
                    if (!solid.RayCast(wheel + Vector3.UnitY, -Vector3.UnitY, 1.2f + lean, Everything, out var road) || road.Distance < .8f - lean)
                        faults.Add($"{lane}: no road at {wheel}, but {(Surface)road.Surface} {1 - road.Distance:0.00} m above it");
                    else if ((Surface)road.Surface is Surface.Grass || (Surface)road.Surface is Surface.Gravel && !IsUnpaved(lane))
                        faults.Add($"{lane}: {(Surface)road.Surface} at {wheel}");
                    else if (solid.RayCast(wheel + Vector3.UnitY * .5f, ahead, 2, Everything, out _))
                        faults.Add($"{lane}: a wall at {wheel}");
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults.DistinctBy(fault => fault.Split(" at ")[0])));
    }

    private static bool IsUnpaved(Lane lane) =>
        lane is TurnLane turn ? IsUnpaved(turn.From) || IsUnpaved(turn.To) : lane.Road!.Kind.Paving is Paving.Gravel or Paving.Dirt;

    /// <summary>Whoever takes an exit late crosses the wedge between the two roads.</summary>
    [Theory]
    [InlineData("Highway_Europe")]
    [InlineData("Highway_USA")]
    public void WheelsRollFromTheMotorwayToItsRampWithoutAStep(string map)
    {
        const float stride = .1f;
        var (plan, solid, faults, wedges) = (Maps.Of(map).City.Plan, Maps.Of(map).Solid.Queries, new List<string>(), 0);
        foreach (var (left, right) in plan.Forks.Where(fork => fork.IsOpen).SelectMany(fork => fork.Pairs))
            for (var s = 10f; s < MathF.Min(left.Road.Length, right.Road.Length); s += 2)
            {
                Vector3 from = left.Place(s, left.Right - .5f),
                    to = right.Place(s, .5f - right.Left);
                var width = Vector3.Dot(to - from, Ground.Right(Ground.Up(left.Out(s))));
                if (width > 4)
                    break;
                if (width < 1)
                    continue;
                wedges++;
                float? last = null;
                for (var x = 0f; x < width; x += stride)
                {
                    var p = Vector3.Lerp(from, to, x / width);
                    // From lower than the tops of the rails that stand there.
                    var height = solid.RayCast(p + Vector3.UnitY * .4f, -Vector3.UnitY, 5, Everything, out var hit) ? p.Y + .4f - hit.Distance : -99;
                    if (MathF.Abs(height - (last ?? height)) > .1f)
                        faults.Add($"{left.Road.Road.Id} and {right.Road.Road.Id}: {height - last:0.00} m at {p}, {width - 1:0.0} m apart");
                    last = height;
                }
            }
        Assert.True(wedges > 0);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>A car that comes down the hill over a tunnel would fall out of the world.</summary>
    [Fact]
    public void TheGroundHasNoHoleAroundTheMouthOfATunnel()
    {
        const int reach = 24;
        var (plan, solid, holes) = (Maps.Of("Highway_Europe").City.Plan, Maps.Of("Highway_Europe").Solid.Queries, new List<Vector3>());
        var mouths = plan
            .Roads.Where(road => road.Road.Tunnel is not null)
            .SelectMany(road => road.Road.Tunnel!, (road, share) => road.Place(share * road.Length, road.Middle))
            .ToList();
        Assert.NotEmpty(mouths);
        foreach (var mouth in mouths)
            for (var x = -reach; x <= reach; x++)
            for (var z = -reach; z <= reach; z++)
                if (mouth + new Vector3(x, 60, z) is var sky && !solid.RayCast(sky, -Vector3.UnitY, 100, Everything, out _))
                    holes.Add(sky);
        Assert.Empty(holes);
    }

    [Theory]
    [InlineData("RaceTrack_01", -1)]
    [InlineData("RaceTrack_02", 1)]
    public void CarsDriveFromThePitLaneIntoTheGaragesAndNowhereElse(string map, int side)
    {
        const float deep = 4,
            bumper = .5f;
        var (plan, solid, faults, open) = (Maps.Of(map).City.Plan, Maps.Of(map).Solid.Queries, new List<string>(), 0);
        var road = plan.Roads.First(road => road.Road.Id == plan.Map.Track!.Road);
        for (var along = 20f; along < 180; along += .25f)
        {
            var (edge, outwards) = (road.Place(along, road.Kerb(side) + side * road.Kind.RunOff), road.Outwards(along, side));
            if (!solid.RayCast(edge - outwards + Vector3.UnitY * bumper, outwards, 12, Everything, out var end))
                faults.Add($"a way out at {along}");
            else if (end.Distance > 1 + deep)
            {
                open++;
                float last = edge.Y;
                for (var x = 0f; x < deep; x += .1f)
                {
                    var eye = edge + outwards * x + Vector3.UnitY;
                    var height = solid.RayCast(eye, -Vector3.UnitY, 5, Everything, out var floor) ? eye.Y - floor.Distance : -99;
                    if (MathF.Abs(height - last) > .1f)
                        faults.Add($"a step of {height - last:0.00} m at {along}, {x:0.0} m from the lane");
                    last = height;
                }
            }
        }
        Assert.True(open > 80, $"{open} places are open");
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void NoSlitIsLeftBetweenTheFrontWallsOfTwoTunnels()
    {
        const float before = 25;
        var (plan, solid, slits) = (Maps.Of("Highway_Europe").City.Plan, Maps.Of("Highway_Europe").Solid.Queries, new List<string>());
        var tunnels = plan.Roads.Where(road => road.Road.Tunnel is not null).ToList();
        Assert.NotEmpty(tunnels);
        foreach (var road in tunnels)
        foreach (var (mouth, way) in new[] { (road.Road.Tunnel![0] * road.Length, 1), (road.Road.Tunnel[1] * road.Length, -1) })
        foreach (var height in new[] { 2, 5, 8 })
            // From the wall beside this road to the one beside the other.
            for (var aside = .8f; aside < 2.2f; aside += .05f)
            {
                var eye = road.Place(mouth - way * before, road.Kerb(-1) - aside) + Vector3.UnitY * height;
                var wall = road.Place(mouth, road.Kerb(-1) - aside) + Vector3.UnitY * height;
                if (!solid.RayCast(eye, Vector3.Normalize(wall - eye), before + 6, Everything, out _))
                    slits.Add($"{road.Road.Id} at {mouth:0}: {aside:0.00} m beside the road, {height} m up");
            }
        Assert.True(slits.Count == 0, string.Join("\n", slits));
    }

    [Theory]
    [InlineData("Highway_Europe")]
    [InlineData("Highway_USA")]
    [InlineData("outsideGermany")]
    public void AServiceBesideACountryRoadHasItsShopAndNoStepInItsDrives(string map)
    {
        var (city, solid, steps) = (Maps.Of(map).City, Maps.Of(map).Solid.Queries, new List<string>());
        var houses = city.Chunks.SelectMany(chunk => chunk.Colliders).ToList();
        foreach (var lot in city.Plan.Services.Where(lot => lot.IsInOpenLand))
        {
            Assert.Contains(houses, house => lot.Contains(house.Footprint.Centre) && MathF.Abs(house.Foot - lot.Level) < .2f);
            foreach (var drive in new[] { -ServiceLot.Drive, ServiceLot.Drive })
            {
                float? last = null;
                for (var z = -1f; z < 6; z += .1f)
                {
                    var sky = lot.Frame.At(drive, 3, z);
                    var height = solid.RayCast(sky, -Vector3.UnitY, 5, Everything, out var hit) ? sky.Y - hit.Distance : -99;
                    if (MathF.Abs(height - (last ?? height)) > .05f)
                        steps.Add($"{lot.Place.Name}: {height - last:0.00} m at {sky}");
                    last = height;
                }
            }
        }
        Assert.True(steps.Count == 0, string.Join("\n", steps));
    }

    [Theory]
    [InlineData("WashingtonDC")]
    [InlineData("outsideGermany")]
    [InlineData("outsideUSA")]
    public void NoLandCoversARailway(string map)
    {
        var (solid, covered) = (Maps.Of(map).Solid.Queries, new List<Vector3>());
        foreach (var track in Maps.Of(map).Network.Railways.Select(railway => railway.Track))
            for (var along = 0f; along < track.Length - 5; along += 3)
                foreach (var side in new[] { -1.5f, 0, 1.5f })
                {
                    var p = track.At(along) + Ground.Right(track.DirectionAt(along)) * side;
                    if (solid.RayCast(p + Vector3.UnitY * 2, -Vector3.UnitY, 3, Everything, out var hit) && (Surface)hit.Surface == Surface.Grass)
                        covered.Add(p);
                }
        Assert.Empty(covered);
    }

    [Theory]
    [InlineData("outsideGermany")]
    [InlineData("outsideUSA")]
    public void GrassByALevelCrossingStandsOnTheGroundAndNotOnTheTrack(string map)
    {
        var (city, solid, faults, near) = (Maps.Of(map).City, Maps.Of(map).Solid.Queries, new List<string>(), 0);
        foreach (var (_, a, b, c) in city.Chunks.SelectMany(chunk => chunk.Markings.Triangles).Where(triangle => triangle.Material == "TallGrass"))
        {
            var foot = new[] { a, b, c }.MinBy(p => p.Y);
            if (!city.Plan.IsByTrack(Ground.Flat(foot), 16))
                continue;
            near++;
            var depth = solid.RayCast(foot + Vector3.UnitY * 2, -Vector3.UnitY, 4, Everything, out var hit) ? 2 - hit.Distance : -99;
            if (MathF.Abs(depth) > .2f || city.Plan.IsByTrack(Ground.Flat(foot), 3))
                faults.Add($"{depth:0.00} m under the ground at {foot}");
        }
        Assert.True(near > 0);
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void HousesFaceOutwards()
    {
        // A wall pushes along its face: one that is wound the wrong way round would swallow a car.
        var houses = CitySolids.Houses(
            Washington.City with
            {
                Chunks = [HouseOf(new(0, 0), new(9, 0), new(9, 9), new(0, 9)), HouseOf(new(0, 0), new(0, 9), new(9, 9), new(9, 0))],
            }
        );
        Assert.Equal(20, houses.Triangles.Count());
        Assert.All(houses.Triangles, face =>
            Assert.True(Vector3.Dot(Vector3.Cross(face.B - face.A, face.C - face.A), face.A - new Vector3(4, 2, 4)) > 0)
        );

        static CityChunk HouseOf(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
            new(default) { Colliders = { new BuildingCollider(new(a, b, c, d), 8) } };
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void NoStartIsBlockedOrInAJunction(string map)
    {
        var city = Maps.Of(map).City;
        var (places, chunks) = (city.Places, city.Chunks);
        var things = chunks
            .SelectMany(chunk => chunk.ParkedCars.Select(car => car.Position).Concat(chunk.Props.Select(prop => prop.Transform.Translation)))
            .ToList();
        Assert.True(places.BigStarts.Count > 0);
        foreach (var start in places.Starts)
        {
            var half = places.BigStarts.Contains(start) ? new Vector3(1.3f, 2, 7) : new Vector3(1.05f, 2, 3);
            var (pose, name) = (start.Pose, $"the start on {start.Road.Description.Id}");
            var (lane, along, _) = city.Plan.Network.Index.Nearest(start.Position, 1, start.Heading)!.Value;
            Assert.True(along > half.Z + 3 && lane.Length - along > 30, $"{name} is {along:0} m into {lane.Length:0} m");
            Assert.False(lane.Crossings.Exists(crossing => MathF.Abs(crossing.At - along) < half.Z + 3), $"{name} is on a crossing");
            Assert.False(
                things.Exists(thing => Vector3.LessThanAll(Vector3.Abs(pose.ToLocal(thing)), half + new Vector3(.9f, 0, 2))),
                $"{name} is taken"
            );
            Assert.True(Vector3.Dot(pose.ToWorld(Vector3.UnitZ) - start.Position, start.Heading) > .999f, $"{name} faces the wrong way");
        }
    }

    [Theory]
    [InlineData("WashingtonDC")]
    [InlineData("Chicago")]
    [InlineData("Madrid")]
    [InlineData("Montreal")]
    public void ACityHasRoomForRacesAndSales(string map)
    {
        var city = Maps.Of(map).City;
        var places = city.Places;
        Assert.True(places.Starts.Count >= 8 && places.BigStarts.Count >= 8);
        Assert.NotEmpty(places.SaleZones);
        Assert.Equal(2, places.Strips.Count);
        Assert.False(places.Strips[0].Plot.Overlaps(places.Strips[1].Plot));
        foreach (var strip in places.Strips)
        {
            Assert.DoesNotContain(city.Plan.Network.Lanes, lane => Enumerable.Range(0, (int)lane.Length).Any(s => IsOn(lane.Curve.At(s))));
            Assert.DoesNotContain(city.Chunks.SelectMany(chunk => chunk.Props).Concat(city.CountryTrees), thing =>
                thing.Model != "Lamp" && IsOn(thing.Transform.Translation)
            );
            // A route to the strip ends there.
            var street = city.Plan.Network.Index.Nearest(strip.Entrance, includeTurns: false)!.Value;
            Assert.True(strip.IsDrive(street.Lane.Curve.At(street.Along)));
            // Straight and flat from behind the start line until the cars stand.
            for (var z = -20f; z < DragStrip.Length + DragStrip.RunOut - 1; z += 10)
            {
                var from = strip.Frame.At(2.5f, 6, z);
                Assert.True(Maps.Of(map).Solid.Queries.RayCast(from, -Vector3.UnitY, 10, Everything, out var hit));
                Assert.True(MathF.Abs(from.Y - hit.Distance - strip.Frame.Origin.Y - .15f) < .05f, $"{from} is {from.Y - hit.Distance:0.00} m high");
            }

            bool IsOn(Vector3 p) => strip.Contains(Ground.Flat(p), margin: -DragStrip.Gap);
        }
    }
}
