using Movaria.City;
using Movaria.City.Blocks;
using Movaria.City.Props;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.World.Tests;

public class CityTests
{
    private const float HalfCar = .95f;

    /// <summary>What is drawn is what is driven: every lane and turn lies between the kerbs, with room for a car.</summary>
    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void NobodyDrivesOverAKerb(string map)
    {
        var city = Maps.Of(map).City;
        var plan = city.Plan;
        var roads = plan
            .Roads.Where(road => !road.IsMotorway)
            .Select(road =>
                (
                    Middle: Ground.Flat(road.Axis.At(road.Length / 2)),
                    Reach: road.Length / 2 + 15,
                    Outline: road.Edge(road.Kerb(1)).Concat(road.Edge(road.Kerb(-1)).AsEnumerable().Reverse()).Select(Ground.Flat).ToList()
                )
            );
        var paved = roads
            .Concat(
                plan.Junctions.Select(junction =>
                    (
                        Middle: Ground.Flat(junction.Centre),
                        Reach: junction.Outline.Max(p => Vector3.Distance(p, junction.Centre)) + 3,
                        Outline: junction.Outline.Select(Ground.Flat).ToList()
                    )
                )
            )
            .ToList();
        var islands = plan.Junctions.Where(junction => junction.IsRoundabout).ToList();
        var faults = new SortedSet<string>();
        foreach (var lane in city.Plan.Network.Lanes)
        {
            if (lane is TurnLane turn ? turn.From.Road!.Kind.IsMotorway || turn.To.Road!.Kind.IsMotorway : lane.Road!.Kind.IsMotorway)
                continue;
            for (var s = 0f; s <= lane.Length; s += 1.5f)
                foreach (var side in new[] { -HalfCar, HalfCar })
                {
                    var p = Ground.Flat(lane.Curve.At(s) + Ground.Right(lane.Curve.DirectionAt(s)) * side);
                    var isPaved = paved.Exists(area =>
                        Vector2.Distance(area.Middle, p) < area.Reach
                        && (Polygon.Contains(area.Outline, p) || Polygon.Distance(area.Outline, p) < .15f)
                    );
                    var isOnIsland = islands.Exists(ring => Vector2.Distance(Ground.Flat(ring.Centre), p) < ring.Island);
                    if (!isPaved || isOnIsland)
                        faults.Add(
                            lane is TurnLane t
                                ? $"the turn from {t.From.Road!.Description.Id} to {t.To.Road!.Description.Id} at {p}"
                                : $"{lane} at {p}"
                        );
                }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults.DistinctBy(fault => fault.Split(" at ")[0])));
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void NothingStandsOnALane(string map)
    {
        var city = Maps.Of(map).City;
        var faults = new List<string>();
        void Check(string what, Vector2 p, float room, float? foot = null)
        {
            var ground = foot ?? city.Plan.Network.Relief.At(p);
            if (
                city.Plan.Network.Index.Nearest(Ground.Up(p, ground), 20) is { } near
                && near.Offset < room
                && near.Lane.Curve.At(near.Along).Y < ground + 3
            )
                faults.Add($"{what} at {p} on {near.Lane}");
        }
        foreach (var plant in city.CountryTrees)
            Check(plant.Model, Ground.Flat(plant.Transform.Translation), plant.Model.StartsWith("Site") ? 16 : 2, plant.Transform.M42);
        foreach (var chunk in city.Chunks)
        {
            foreach (var home in chunk.Colliders.Concat(chunk.Enclosures))
                for (var corner = 0; corner < 4; corner++)
                    Check("a house", home.Footprint[corner], 2);
            foreach (var prop in chunk.Props)
                if (prop.Model is not "Lamp")
                    Check(prop.Model, Ground.Flat(prop.Transform.Translation), 1.25f);
            foreach (var car in chunk.ParkedCars)
                Check("a parked car", Ground.Flat(car.Position), 1.9f);
            foreach (var (a, _, _, d) in chunk.Barriers)
                for (var share = 0f; share <= 1; share += .1f)
                    if (Vector3.Lerp(a, d, share) is var p)
                        Check("a guard rail", Ground.Flat(p), 1.9f, p.Y);
        }
        Assert.Empty(faults);
    }

    [Theory]
    [InlineData("outsideGermany")]
    [InlineData("outsideUSA")]
    [InlineData("Highway_Europe")]
    [InlineData("Highway_USA")]
    public void ASignStandsWhereTheLimitChangesAtTheEdgeOfATown(string map)
    {
        var city = Maps.Of(map).City;
        var signs = city.Chunks.SelectMany(chunk => chunk.Props).ToLookup(prop => prop.Model, prop => prop.Transform.Translation);
        var isEuropean = city.Plan.Map.Signs == SignCustom.European;
        var edges = city
            .Plan.Network.Lanes.OfType<TurnLane>()
            .Where(turn => turn.Junction.Arms.Count == 2 && turn.From.SpeedLimit != turn.To.SpeedLimit)
            // In Europe the board with the town's name says it to those who come in.
            .Where(turn => !isEuropean || turn.To.Road!.Kind.IsOpen)
            .ToList();
        Assert.NotEmpty(edges);
        Assert.All(edges, edge =>
        {
            var sign = $"{(isEuropean ? "Round" : "Sign")}Limit{edge.To.SpeedLimit * 3.6f:0}";
            Assert.Contains(signs[sign], place => Vector3.Distance(place, edge.To.Curve.At(0)) < 16);
        });
    }

    /// <summary>Views and lessons rely on where trees stand, so a change elsewhere may not move them.</summary>
    [Fact]
    public void WoodsStayInPlaceWhenARailwayIsBuilt()
    {
        var city = Maps.Of("Tutorial").City;
        var built = CityGenerator.Generate(
            RoadNetworkBuilder.Build(
                city.Plan.Map with
                {
                    Railways =
                    [
                        new Railway
                        {
                            Points =
                            [
                                [-900, 330],
                                [0, 300],
                                [900, 330],
                            ],
                        },
                    ],
                }
            )
        );
        Assert.Equal(FarFromTrack(city), FarFromTrack(built));
        Assert.True(built.CountryTrees.Count < city.CountryTrees.Count);

        HashSet<(string, Vector2)> FarFromTrack(GeneratedCity from) =>
            [
                .. from
                    .CountryTrees.Select(tree => (tree.Model, Ground.Flat(tree.Transform.Translation)))
                    .Where(tree => !built.Plan.IsByTrack(tree.Item2, 60)),
            ];
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void EveryDriverSeesTheirLights(string map)
    {
        var (city, network) = (Maps.Of(map).City, Maps.Of(map).Network);
        var shown = city.Chunks.SelectMany(chunk => chunk.Props).Where(prop => prop.Signal is not null).ToLookup(prop => prop.Signal!.Value.Arm);
        foreach (
            var arm in network
                .Junctions.Where(junction => junction.HasLights)
                .SelectMany(junction => junction.Arms)
                .Where(arm => arm.Incoming.Count > 0)
        )
        {
            var lane = arm.Incoming[0];
            var eye = lane.Curve.At(lane.Length);
            // Somewhere ahead of the stop line, not too far to the side.
            Assert.Contains(shown[arm], signal =>
                Vector3.Dot(signal.Transform.Translation - eye, lane.Curve.DirectionAt(lane.Length)) is > 8 and < 90
            );
        }
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void EveryLampPostHasALightInItsHead(string map)
    {
        var city = Maps.Of(map).City;
        var heads = new Dictionary<string, Vector3> { ["Lamp"] = new(0, 8.2f, 2.7f), ["Lantern"] = new(0, 3.9f, 0) };
        foreach (var chunk in city.Chunks)
        foreach (var post in chunk.Props.Where(prop => heads.ContainsKey(prop.Model)))
            Assert.Contains(chunk.Lamps, lamp => Vector3.Distance(lamp.Position, Vector3.Transform(heads[post.Model], post.Transform)) < .3f);
    }

    [Fact]
    public void PlacesCanBeReachedByCar()
    {
        var places = Washington.City.Places;
        Assert.All(places.Services, lot => Assert.InRange(Washington.Network.Index.Nearest(lot.Bay.Position, 60)!.Value.Offset, 8, 40));
        Assert.Equal(4, places.Services.Select(lot => lot.Place.Kind).Distinct().Count());
        Assert.InRange(places.CarStands.Count, 100, 1000);
        Assert.InRange(places.BigStands.Count, 20, 1000);
        Assert.InRange(places.ParkingBays.Count, 500, 5000);
        Assert.Contains(places.Zones, zone => zone is { Kind: ZoneKind.Tunnel, HasOpenSides: false });
        Assert.Contains(places.Zones, zone => zone.Kind == ZoneKind.Bridge);
        Assert.NotEmpty(places.RailCrossings);
    }

    /// <summary>Neither the kerbs nor the rails make a step where they meet.</summary>
    [Fact]
    public void KerbsAreLoweredWhereRailsCross()
    {
        var ground = Washington.City.Chunks.SelectMany(chunk => chunk.Ground.Triangles).ToList();
        foreach (
            var crossing in Washington.Network.Railways.SelectMany(railway => railway.Crossings).Where(crossing => crossing.Road.Kind.Pavement > 0)
        )
        {
            var right = Ground.Right(crossing.Road.Axis.DirectionAt(crossing.At));
            foreach (var side in new[] { -crossing.Road.KerbLeft, crossing.Road.KerbRight })
            {
                var kerb = crossing.Position + right * side;
                Assert.InRange(HighestAt("Kerb", kerb), 0, .03f);
                Assert.InRange(HighestAt("Rail", kerb), .015f, .05f);
            }
        }

        // The lowest corner of what lies there tells, since a rail goes on upwards.
        float HighestAt(string material, Vector3 place) =>
            ground
                .Where(face => face.Material == material && new[] { face.A, face.B, face.C }.Any(corner => Vector3.Distance(corner, place) < 2))
                .Select(face => MathF.Max(face.A.Y, MathF.Max(face.B.Y, face.C.Y)))
                .DefaultIfEmpty(-1)
                .Min();
    }

    /// <summary>Where a ramp joins one has to find one's lane.</summary>
    [Theory]
    [InlineData("Highway_Europe")]
    [InlineData("Highway_USA")]
    public void LinesBetweenTheLanesRunOnBesideARamp(string map)
    {
        var (city, solid) = (Maps.Of(map).City, Maps.Of(map).Solid.Queries);
        var paint = city
            .Chunks.SelectMany(chunk => chunk.Markings.Triangles)
            .Where(face => face.Material == "Marking")
            .Select(face => (face.A + face.B + face.C) / 3)
            .ToLookup(p => (int)MathF.Floor(p.X / 50));
        var ramps = city.Plan.Network.Junctions.Where(junction =>
            junction.Arms.TrueForAll(arm => arm.Road.Kind.IsMotorway) && junction.Turns.Exists(turn => turn.Direction != TurnDirection.Straight)
        );
        var lines = ramps
            .SelectMany(ramp => ramp.Turns)
            .Where(turn => turn.Direction == TurnDirection.Straight && turn.From.Left is not null)
            .ToList();
        Assert.NotEmpty(lines);
        foreach (var lane in lines)
        foreach (var half in new[] { 0, .5f })
        {
            var along = Enumerable
                .Range(0, 16)
                .Select(i => lane.Length * (half + i / 32f))
                .Select(s => lane.Curve.At(s) - Ground.Right(lane.Curve.DirectionAt(s)) * lane.From.Road!.Kind.LaneWidth / 2)
                .ToList();
            var column = (int)MathF.Floor(along[0].X / 50);
            var marks = Enumerable
                .Range(column - 1, 3)
                .SelectMany(i => paint[i])
                .Where(p => along.Exists(q => Vector3.Distance(p, q) < .6f))
                .ToList();
            Assert.True(marks.Count > 0, $"{lane} has no line on its left");
            Assert.All(marks, p =>
            {
                Assert.True(solid.RayCast(p + Vector3.UnitY, -Vector3.UnitY, 2, new CastFilter(new LayerMask(uint.MaxValue)), out var hit));
                Assert.InRange(hit.Distance, 1.001f, 1.02f); // else it sinks into the asphalt, or floats
            });
        }
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void EveryMaterialAndModelExists(string map)
    {
        var city = Maps.Of(map).City;
        var known = StandardMaterials.All.Select(material => material.Name).ToHashSet();
        var models = PropModels.All();
        var meshes = city
            .Chunks.SelectMany(chunk => new[] { chunk.Ground, chunk.Markings, chunk.Structures, chunk.Buildings })
            .Concat(models.Values.Select(levels => new PackedModel(levels)))
            .Concat(city.Land.Select(tile => tile.Surface))
            .ToList();
        Assert.Subset(known, meshes.SelectMany(mesh => mesh.Slots).ToHashSet());
        Assert.All(meshes, mesh => Assert.DoesNotContain(mesh.Triangles, t => !float.IsFinite((t.A + t.B + t.C).Length())));
        Assert.All(city.Chunks.SelectMany(chunk => chunk.Props).Concat(city.CountryTrees).Select(prop => prop.Model).Distinct(), name =>
            Assert.Contains(name, models.Keys)
        );
    }

    /// <summary>Counts only faces that look up: a face wound the wrong way round is a hole to the eye and to the wheels.</summary>
    [Fact]
    public void NowhereInTownCanACarFallThroughTheGround()
    {
        const float cell = 4;
        var covered = new HashSet<(int, int)>();
        foreach (var (_, a, b, c) in Washington.City.Chunks.SelectMany(chunk => chunk.Ground.Triangles))
        {
            if (Vector3.Cross(b - a, c - a).Y <= 0)
                continue;
            Vector3 low = Vector3.Min(a, Vector3.Min(b, c)),
                high = Vector3.Max(a, Vector3.Max(b, c));
            for (var x = (int)MathF.Ceiling(low.X / cell); x * cell <= high.X; x++)
            for (var z = (int)MathF.Ceiling(low.Z / cell); z * cell <= high.Z; z++)
                if (IsInside(new Vector2(x, z) * cell, a, b, c))
                    covered.Add((x, z));
        }
        var limit = Washington.City.Plan.Towns[0].Outline;
        var holes =
            from x in Enumerable.Range(-200, 400)
            from z in Enumerable.Range(-200, 400)
            where !covered.Contains((x, z))
            select new Vector2(x, z) * cell;
        Assert.DoesNotContain(holes, p => Polygon.Contains(limit, p) && Polygon.Distance(limit, p) > 1);
    }

    private static bool IsInside(Vector2 p, Vector3 a, Vector3 b, Vector3 c)
    {
        return Side(a, b) <= 1e-3f && Side(b, c) <= 1e-3f && Side(c, a) <= 1e-3f;

        float Side(Vector3 from, Vector3 to) => (to.X - from.X) * (p.Y - from.Z) - (to.Z - from.Z) * (p.X - from.X);
    }
}
