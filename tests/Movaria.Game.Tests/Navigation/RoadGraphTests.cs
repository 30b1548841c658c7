using Movaria.Game.Navigation;
using Movaria.Game.Startup;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using Movaria.Roads.Navigation;

namespace Movaria.Game.Tests.Navigation;

public sealed class RoadGraphTests
{
    private static readonly WaypointNodePlay[] Nodes = Load();

    [Fact]
    public void Every_node_has_a_way_in_and_a_way_on_and_its_road_code()
    {
        foreach (var node in Nodes)
        {
            Assert.NotEmpty(node.prev);
            Assert.InRange(node.neighbours.Count, 1, 12);
            Assert.InRange(Vector3.Distance(node.worldPosition, Nodes[node.neighbours[0]].worldPosition), 0, 5);
            WaypointNodePlay.DecodeRoad(node.laneID, out int road, out _);
            Assert.Equal(node.Lane.Road?.Number ?? -1, road);
        }
    }

    [Fact]
    public void Of_the_ways_on_from_a_node_the_one_that_leads_in_a_direction_is_found()
    {
        foreach (var node in Nodes.Where(node => node.neighbours.Count > 1))
        {
            foreach (int index in node.neighbours)
            {
                var way = Vector3.Normalize(Nodes[index].worldPosition - node.worldPosition);
                var best = node.BestNeighbourInDirection(Nodes, way, limit: 0.1f)!;
                Assert.Equal(1, Vector3.Dot(way, Vector3.Normalize(best.worldPosition - node.worldPosition)), 1e-4f);
                Assert.Null(node.BestNeighbourInDirection(Nodes, Vector3.UnitY, 0.1f));
            }
        }
    }

    [Fact]
    public void Routes_follow_the_edges_and_also_lead_round_the_block_to_the_node_before_the_start()
    {
        var (search, random) = (new PathfindingDots(Nodes), new Random(3));
        for (int i = 0; i < 40; i++)
        {
            var start = Nodes[random.Next(Nodes.Length)];
            var end = Nodes[i % 2 == 0 ? start.prev[0] : random.Next(Nodes.Length)];
            var path = search.Find(start, end);
            Assert.Equal((start, end), (path[0], path[^1]));
            Assert.All(path.Zip(path.Skip(1)), step => Assert.Contains(step.Second.listIndex, step.First.neighbours));
        }
    }

    [Fact]
    public void The_octree_finds_what_looking_at_every_node_finds()
    {
        var (octree, random) = (new WaypointsOctree(Nodes), new Random(5));
        for (int i = 0; i < 100; i++)
        {
            var place = new Vector3(random.Next(-800, 800), random.Next(8), random.Next(-800, 800));
            var near = Nodes.Where(node => Vector3.Distance(node.worldPosition, place) <= 40).ToList();
            Assert.Equal(near, octree.GetAllNearest(place, 40).OrderBy(node => node.listIndex));
            Assert.Equal(near.Min(Away), Away(octree.GetNearest(place, 40)));
            Assert.Null(octree.GetNearest(place, 40, _ => false));
            var way = Vector3.Normalize(new Vector3(random.Next(1, 9), 0, random.Next(-9, 9)));
            Assert.Equal(Nodes.Where(node => FromRay(node) <= 12).Min(Away), Away(octree.GetNearest(place, way, 12)));

            float FromRay(WaypointNodePlay node) =>
                Vector3.Distance(node.worldPosition, place + way * MathF.Max(0, Vector3.Dot(node.worldPosition - place, way)));

            float? Away(WaypointNodePlay? node) => node is null ? null : Vector3.Distance(node.worldPosition, place);
        }
    }

    [Theory]
    [InlineData(0.53f, true)]
    [InlineData(0.6f, false)]
    public void A_followed_node_stays_until_the_next_is_clearly_nearer(float share, bool stays)
    {
        var place = Vector3.Lerp(Nodes[0].worldPosition, Nodes[1].worldPosition, share);
        Assert.Same(Nodes[stays ? 0 : 1], new WaypointsOctree(Nodes).GetNearestBiased(place, Nodes[0], 3, 0.8f, 1));
    }

    [Fact]
    public void A_line_is_shortened_to_what_lies_ahead()
    {
        Vector2[] line = [new(1, 0), new(2, 0), new(3, 0)];
        Assert.Equal([line[1], line[2]], GPSUtils.RemoveElementsUntilIndex(line, 1));
        foreach (int index in (int[])[-1, 3])
            Assert.Equal("index", Assert.Throws<ArgumentOutOfRangeException>(() => GPSUtils.RemoveElementsUntilIndex(line, index)).ParamName);
    }

    [Fact]
    public void One_search_runs_at_a_time_and_answers_in_a_later_frame()
    {
        using var game = GameSetup.Create();
        var roads = game.World.Create("Roads").Add(new PathFindingData { allWaypointNodesPlay = Nodes });
        var answers = new List<List<Vector3>?>();

        Assert.Equal(Nodes[7].neighbours, roads.GetNeighbors(7)!.Select(node => node.listIndex));
        Assert.Null(roads.GetNeighbors(-1));
        Assert.True(roads.GetPath(7, 7, answers.Add));
        Assert.False(roads.GetPath(0, 9, answers.Add));
        Assert.Empty(answers);
        Assert.True(game.StepUntil(() => !roads.Busy));
        Assert.False(roads.GetPath(0, -1, answers.Add));

        Assert.Equal(
            [
                [Nodes[7].worldPosition],
                null,
            ],
            answers
        );
    }

    private static WaypointNodePlay[] Load()
    {
        using var game = new GameHost();
        return RoadGraph.Build(RoadNetworkBuilder.Build(game.Get<Assets>().Read<MapDescription>("maps/WashingtonDC")));
    }
}
