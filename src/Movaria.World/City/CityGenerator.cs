/*
 * Builds a whole city from a road network. Generate derives a CityPlan, and Pieces walks its
 * roads, forks, junctions, blocks, landmarks, services and tracks, yielding build actions that are
 * not run yet. They are grouped by the grid cell their point falls in, and each group then fills
 * one CityChunk on one thread. Lettering, prop models and open land are made in tasks alongside
 * and joined where their results are needed. Actions of different chunks run at the same moment,
 * so the plan, the signs and the helper builders they share must bear use from several threads.
 */
using Movaria.City.Blocks;
using Movaria.City.Circuits;
using Movaria.City.Landmarks;
using Movaria.City.Landscape;
using Movaria.City.Landscape.Land;
using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.City.Services;
using Movaria.City.Signs;
using Movaria.City.Solids;
using Movaria.City.Surfaces;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.City;

/// <summary>Turns the road network into meshes, props and colliders. Chunks do not touch each other, so several cores help.</summary>
public static class CityGenerator
{
    /// <summary>
    /// Side of a chunk's square cell. CityScene also takes it as the extra distance before a loaded
    /// chunk is dropped.
    /// </summary>
    public const float ChunkSize = 192;

    /// <summary>
    /// At only picks the chunk, so what Build adds may reach past that cell's edge. Order ranks the
    /// work inside a chunk: 0 for blocks and service lots, 1 for roads, forks and junctions, 2 for
    /// pylons, ramp boards, landmarks without a block, and tracks.
    /// </summary>
    private sealed record Piece(Vector2 At, Action<CityChunk> Build, int Order);

    /// <param name="cores">How many may build the chunks, which is most of the work.</param>
    public static GeneratedCity Generate(MapDescription description, int cores)
    {
        var props = Task.Run(PropModels.All);
        // Assigned in the callback below, which has to run before Build returns, since the next
        // call hands the task on.
        Task<SignAtlas> lettering = null!;
        var network = RoadNetworkBuilder.Build(description, whole => lettering = Task.Run(() => new SignAtlas(whole)));
        return Generate(network, lettering, props, cores);
    }

    /// <summary>
    /// For a network that is already built; lettering and props start together here, and every
    /// processor may build chunks.
    /// </summary>
    public static GeneratedCity Generate(RoadNetwork network) =>
        Generate(network, Task.Run(() => new SignAtlas(network.Description)), Task.Run(PropModels.All), Environment.ProcessorCount);

    private static GeneratedCity Generate(RoadNetwork network, Task<SignAtlas> lettering, Task<Dictionary<string, MeshData[]>> props, int cores)
    {
        var plan = new CityPlan(network);
        // Runs beside the chunk building and is joined only when the GeneratedCity is put
        // together.
        var land = Task.Run(() => network.Relief.IsFlat ? Countryside.Make(plan) : OpenLand.Make(plan));
        // Worked out once from the finished models, on the thread that finishes them where
        // possible. Chunks wait for it at feet.Result, and a failure in the prop task comes to
        // light there too.
        var feet = props.ContinueWith(models => new FootShades(models.Result), TaskContinuationOptions.ExecuteSynchronously);
        // Blocks until the lettering is ready, because the builders made in Pieces take the atlas
        // itself and not its task.
        var signs = lettering.Result;
        var style = new CityStyle(network.Description.Look);
        // Each worker thread uses its own set of builders again for chunk after chunk, so a chunk
        // must have taken what it needs from them by the end of Finish.
        using var builders = new ThreadLocal<MeshBuilder[]>(CityChunk.NewBuilders);
        // GroupBy reads every piece before it gives out the first group, so no build action runs
        // while Pieces is still being walked. AsOrdered keeps the chunks in the order in which
        // their cells first appear, whichever thread finishes first.
        var chunks = Pieces(plan, signs)
            .GroupBy(piece => Cell(piece.At))
            .AsParallel()
            .AsOrdered()
            .WithDegreeOfParallelism(cores)
            .Select(group =>
            {
                // The middle of the cell: cell (0, -1) gives (.5, -.5) * 192 = (96, -96).
                var chunk = new CityChunk((new Vector2(group.Key.X, group.Key.Z) + new Vector2(.5f)) * ChunkSize)
                {
                    Builders = builders.Value!,
                    Style = style,
                };
                // OrderBy is stable, so pieces of equal order are built in the sequence in which
                // Pieces yielded them.
                foreach (var piece in group.OrderBy(piece => piece.Order))
                    piece.Build(chunk);
                // Comes after all pieces, when the chunk's contents are complete, and before
                // Finish closes it.
                feet.Result.Build(chunk);
                chunk.Finish();
                return chunk;
            })
            .ToList();
        // The packed model takes all meshes of a prop, its shape only the first.
        var models = props
            .Result.AsParallel()
            .ToDictionary(prop => prop.Key, prop => new PropModel(new PackedModel(prop.Value), PropShape.Of(prop.Key, prop.Value[0])));
        return new GeneratedCity(plan, chunks, land.Result.Tiles, land.Result.Plants, models, signs, new CityPlaces(plan));
    }

    private static IEnumerable<Piece> Pieces(
        RoadShape road,
        CityPlan plan,
        OpenRoad open,
        MotorwaySurface motorways,
        CircuitMarkings circuit,
        SignAtlas signs
    )
    {
        const float stretch = 110;
        // Cuts the road at its stations into stretches of at least 110, save perhaps the last.
        // Stations 0, 40, 80, 120, 160 give 0 to 120 and 120 to 160. Neighbours share the station
        // between them, so no gap opens.
        for (int first = 0, last; first < road.Stations.Length - 1; first = last)
        {
            last = first + 1;
            while (last < road.Stations.Length - 1 && road.Stations[last] - road.Stations[first] < stretch)
                last++;
            // The action runs long after the loop has moved on, so it must capture these copies
            // and not the loop's own variables.
            var (from, to) = (first, last);
            yield return new Piece(
                Ground.Flat(road.Place((road.Stations[from] + road.Stations[to]) / 2, 0)),
                chunk =>
                {
                    open.Build(chunk, road, from, to);
                    OpenFurniture.Dress(chunk, road, road.Stations[from], road.Stations[to], plan);
                    TownSign.Build(chunk, road, road.Stations[from], road.Stations[to], plan, signs);
                    if (road.Kind.Style == RoadStyle.Circuit)
                    {
                        circuit.Build(chunk.MarksBuilder, road, from, to);
                        CircuitFurniture.Dress(chunk, road, road.Stations[from], road.Stations[to], plan, signs);
                    }
                    else if (!road.IsMotorway)
                        OpenMarkings.Build(chunk.MarksBuilder, road, from, to, plan.Map.Signs);
                    // Motorway marks are laid one interval between stations at a time; for any
                    // other road the condition ends the loop at once.
                    for (var i = from; i < to && road.IsMotorway; i++)
                        motorways.Marks(chunk.MarksBuilder, road, road.Stations[i], road.Stations[i + 1], i);
                },
                1
            );
        }
    }

    /// <summary>
    /// Lets build run with heights taken from the block: a single level, or a function of the
    /// position where the ground slopes.
    /// </summary>
    private static void Lay(CityChunk chunk, Block block, Action build)
    {
        // Water lies level, whatever the streets on its banks do.
        if (block.IsLevel || block.Use == LandUse.Water)
            chunk.Raise(block.Level, build);
        else
            chunk.Lay(block.HeightAt, build);
    }

    /// <summary>
    /// Floor and not a plain cast, which rounds towards zero: x = -10 belongs to cell -1, but a
    /// cast would put it in cell 0 with x = 10. The vector's Y is the world's Z.
    /// </summary>
    private static (int X, int Z) Cell(Vector2 p) => ((int)MathF.Floor(p.X / ChunkSize), (int)MathF.Floor(p.Y / ChunkSize));

    private static IEnumerable<Piece> Pieces(CityPlan plan, SignAtlas signs)
    {
        // Made once and captured by the actions of all chunks, so their build methods are called
        // from several threads.
        var (motorways, blocks, street, junctions, gardens) = (
            new MotorwaySurface(plan),
            new BlockBuilder(plan, signs),
            new StreetFurniture(plan),
            new JunctionFurniture(signs, plan.Map.Signs, plan.Map.Land?.Cover, plan.Blocks),
            new Gardens(plan)
        );
        var railways = plan.Network.Railways.SelectMany(railway => railway.Crossings).ToList();
        var (open, circuit) = (new OpenRoad(plan, motorways, new Medians(plan)), new CircuitMarkings(plan));
        foreach (var road in plan.Roads)
        {
            // Open roads are dealt with completely here and skip the street and motorway branches
            // below, which is why the ramp's board appears in both places.
            if (road.Kind.IsOpen)
            {
                foreach (var piece in Pieces(road, plan, open, motorways, circuit, signs))
                    yield return piece;
                if (road.Kind.Style == RoadStyle.Ramp)
                    yield return new Piece(Ground.Flat(road.Place(0, 0)), chunk => MotorwayFurniture.Board(chunk, road, plan, signs), 2);
                continue;
            }
            if (!road.IsMotorway)
            {
                // A street is one piece however long it is, and lands in the chunk that holds its
                // middle.
                yield return new Piece(
                    Ground.Flat(road.Place(road.Length / 2, 0)),
                    chunk =>
                    {
                        // Listed once, because markings and furniture must agree on the same bays.
                        var bays = ParkingBay.Along(road, plan.Network, plan.Services, plan.Strips).ToList();
                        StreetSurface.Build(chunk.GroundBuilder, road, railways);
                        if (!plan.Network.Relief.IsFlat)
                            open.Verges(chunk, road);
                        RoadMarkings.Build(chunk.MarksBuilder, road, bays, plan.Map.Signs);
                        JunctionMarkings.Crossings(chunk.MarksBuilder, road, railways);
                        street.Dress(chunk, road, bays);
                        if (chunk.Style.HasPotholes)
                            Potholes.Build(chunk, road);
                        CoveredStreet.Build(chunk, road);
                        Roadworks.Build(chunk, road, plan.Map.Roadworks);
                    },
                    1
                );
                continue;
            }
            const int stretch = 12;
            // Cuts by number of intervals, not by length: 30 stations give 0 to 12, 12 to 24 and
            // 24 to 29.
            for (var i = 0; i < road.Stations.Length - 1; i += stretch)
            {
                var (first, last) = (i, Math.Min(i + stretch, road.Stations.Length - 1));
                yield return new Piece(
                    Ground.Flat(road.Place((road.Stations[first] + road.Stations[last]) / 2, 0)),
                    chunk =>
                    {
                        motorways.Build(chunk.GroundBuilder, chunk.SolidBuilder, chunk.MarksBuilder, road, first, last);
                        MotorwayWorks.Tunnel(chunk.GroundBuilder, chunk.SolidBuilder, road, first, last);
                        MotorwayFurniture.Lamps(chunk, road, road.Stations[first], road.Stations[last]);
                    },
                    1
                );
            }
            // The span is given in shares of the road's length: .25 to .75 on a road of 400 has
            // its middle at 200. That point only chooses the chunk, as the pylons are built for
            // the road in one go.
            if (road.Road.Span is { } span)
                yield return new Piece(
                    Ground.Flat(road.Place((span[0] + span[1]) / 2 * road.Length, 0)),
                    chunk => MotorwayWorks.Pylons(chunk.SolidBuilder, road),
                    2
                );
            if (road.Kind.Style == RoadStyle.Ramp)
                yield return new Piece(Ground.Flat(road.Place(0, 0)), chunk => MotorwayFurniture.Board(chunk, road, plan, signs), 2);
        }
        foreach (var fork in plan.Forks)
            yield return new Piece(
                Ground.Flat(fork.Centre),
                chunk =>
                {
                    if (fork.IsOpen)
                        open.Fork(chunk, fork, OpenRoad.MaterialOf(fork.Paving));
                    else
                        MotorwaySurface.Fork(chunk.GroundBuilder, chunk.SolidBuilder, fork);
                    MotorwaySurface.Marks(chunk.MarksBuilder, fork);
                },
                1
            );
        foreach (var junction in plan.Junctions)
            yield return new Piece(
                Ground.Flat(junction.Centre),
                chunk =>
                {
                    StreetSurface.Build(chunk.GroundBuilder, junction, open.IslandOf(junction));
                    if (!plan.Network.Relief.IsFlat)
                        open.Verges(chunk, junction);
                    JunctionMarkings.Build(chunk.MarksBuilder, junction);
                    junctions.Dress(chunk, junction);
                },
                1
            );
        // Gardens are dressed inside the same Lay as the block, so that both get the same heights.
        foreach (var block in plan.Blocks)
            yield return new Piece(block.Centre, chunk => Lay(chunk, block, () =>
                    {
                        blocks.Build(chunk, block);
                        gardens.Dress(chunk, block);
                    }), 0);
        foreach (var (place, _) in plan.Landmarks.Where(landmark => landmark.Block is null))
        {
            var at = new Vector2(place.X, place.Z);
            // Seeded from the place, so a landmark looks the same each time the city is generated:
            // (10, 20) gives 50.
            var dice = new Dice((int)(place.X * 3 + place.Z));
            // A negative Inland puts the landmark at water level. Without a sea the comparison
            // with null is false, and the relief decides.
            var ground = plan.Map.Sea?.Inland(at) < 0 ? plan.WaterLevel : plan.Network.Relief.At(at);
            yield return new Piece(
                at,
                chunk => chunk.Raise(ground, () => Landmark.Of(place.Kind).Build(chunk, Landmark.SiteOf(place, 0), null, ref dice)),
                2
            );
        }
        foreach (var lot in plan.Services)
            yield return new Piece(
                lot.Plot.Centre,
                chunk =>
                {
                    ServiceBuilder.Build(chunk, lot, signs);
                    open.Verges(chunk.GroundBuilder, lot);
                },
                0
            );
        // Each of these brings its own point and action; order 2 builds them after the blocks and
        // roads of the chunk.
        foreach (
            var (middle, build) in RailwayTrack
                .Pieces(plan)
                .Concat(TramTrack.Pieces(plan))
                .Concat(ElevatedTrack.Pieces(plan))
                .Concat(DragStripBuilder.Pieces(plan))
        )
            yield return new Piece(middle, build, 2);
    }
}
