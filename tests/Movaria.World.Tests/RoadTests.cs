using System.Text;
using Movaria.Engine.Files;
using Movaria.Roads.Building;
using Movaria.Roads.Checks;
using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.World.Tests;

public class RoadTests
{
    private static readonly RoadNetwork Network = Washington.Network;

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void TheRoadsHaveNoFaults(string map) => Assert.Empty(NetworkCheck.FindFaults(Maps.Of(map).Network));

    /// <summary>The lights of a road with a single lane have no arrows.</summary>
    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void WhereARoadHasOneLaneItsLightCountsForAllTurns(string map)
    {
        foreach (var junction in Maps.Of(map).Network.Junctions)
        foreach (var arm in junction.Arms.Where(arm => arm.Incoming.Count == 1))
        foreach (var phase in junction.Phases)
            Assert.Single(junction.Turns.Where(turn => turn.FromArm == arm).Select(turn => phase.Green >> turn.Number & 1).Distinct());
    }

    [Theory]
    [MemberData(nameof(Maps.All), MemberType = typeof(Maps))]
    public void WhoChangesLanesStaysAbreast(string map) => Assert.All(Maps.Of(map).Network.Lanes.Where(lane => lane.Left is not null), lane =>
        {
            for (var along = lane.Length / 8; along < lane.Length; along += lane.Length / 4)
                Assert.InRange(
                    Vector3.Distance(lane.Curve.At(along), lane.Left!.Curve.At(lane.Left.Abreast(lane, along))),
                    lane.Road!.Kind.LaneWidth - 0.3f,
                    lane.Road.Kind.LaneWidth + 1
                );
        });

    [Theory]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"oneWay"}""", "leads nowhere")]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"street"},{"id":"cd","from":"c","to":"d","kind":"street"}""", "overlap")]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"street","via":[[50,5],[52,-5]]}""", "bends")]
    [InlineData("""{"id":"ae","from":"a","to":"e","kind":"street"}""", "only")]
    public void FaultsInADescriptionAreFound(string roads, string fault) =>
        Assert.Contains(NetworkCheck.FindFaults(Village(roads)), found => found.Contains(fault));

    [Theory]
    [InlineData("""{"id":"ax","from":"a","to":"x","kind":"street"}""", "road 'ax': ends at node 'x'")]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"alley"}""", "road 'ab': is of kind 'alley'")]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"street","via":[[5]]}""", "road 'ab': [5] is no point")]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"street","tunnel":[0.9,0.2]}""", "road 'ab': [0.9, 0.2] is no stretch")]
    [InlineData(
        """], "motorways": [{"id":"m","kind":"street","ramp":"street","points":[[0,0],[9,0],[9,9],[0,9]]}""",
        "motorway 'm': kind 'street' must be"
    )]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"street"},{"id":"ab","from":"c","to":"d","kind":"street"}""", "road 'ab': there is another")]
    [InlineData("""], "strips": [{"road":"ax"}""", "drag strip 1: lies on road 'ax'")]
    [InlineData("""], "roadworks": [{"road":"ax"}""", "roadworks 1: lies on road 'ax'")]
    [InlineData("""{"id":"ab","from":"a","to":"b","kind":"street"}], "strips": [{"road":"ab","at":2}""", "drag strip 1: 2 is no share")]
    [InlineData("""], "trams": [{"roads":["ax","bx"]}""", "tram 1: lies on road 'ax'")]
    [InlineData("""], "rivers": [{"points":[[5]]}""", "river 1: [5] is no point")]
    [InlineData("""], "railways": [{"points":[[5,5]]}""", "railway 1: needs at least 2 points")]
    public void ANameThatStandsForNothingIsToldWithFileAndEntry(string roads, string fault) =>
        Assert.StartsWith($"maps/Village.json, {fault}", Assert.Throws<InvalidDataException>(() => Village(roads)).Message);

    [Fact]
    public void OnlyRoadsAtTheSameHeightAreNear()
    {
        var bridges = Network
            .Lanes.Where(lane => lane.Road is { Kind.IsMotorway: true })
            .Select(lane => lane.Curve.At(lane.Length / 2))
            .Where(point => point.Y > 5);
        foreach (var point in bridges)
        {
            Assert.True(Network.Index.Nearest(point, 3, includeTurns: false)!.Value.Lane.Road!.Kind.IsMotorway);
            Assert.False(Network.Index.Nearest(point with { Y = 0 }, 3, includeTurns: false)?.Lane.Road!.Kind.IsMotorway ?? false);
        }
    }

    private static RoadNetwork Village(string roads)
    {
        var json = $$"""
            {
              "name": "Village",
              "kinds": { "street": {}, "oneWay": { "lanes": [1, 0] } },
              "nodes": [{"id":"a","x":0,"z":0}, {"id":"b","x":100,"z":0}, {"id":"c","x":50,"z":-50}, {"id":"d","x":50,"z":50}, {"id":"e","x":9,"z":0}],
              "roads": [{{roads}}]
            }
            """;
        return RoadNetworkBuilder.Build(Json.Read<MapDescription>(Encoding.UTF8.GetBytes(json)));
    }
}
