using Movaria.Game.Multiplayer.Culling;
using Movaria.Game.Startup;
using Movaria.Physics.Meshes;

namespace Movaria.Game.Tests.Multiplayer;

public sealed class OcclusionTests
{
    private static readonly Vector3 Low = new(-0.9f, 0, -2.2f),
        High = new(0.9f, 1.5f, 2.2f);

    /// <summary>Two houses with a gap of four metres, and in front of the left one a fence. Everything stands 20 to 30 m ahead.</summary>
    [Theory]
    [InlineData(-10, true)] // behind the left house, and its fence
    [InlineData(10, true)] // behind the right house
    [InlineData(0, false)] // seen through the gap
    [InlineData(5, false)] // one side of it behind the right house
    [InlineData(60, false)] // beside the houses
    public void ACarIsHiddenOnlyByOneHouseThatCoversIt(float aside, bool isHidden)
    {
        using var game = GameSetup.Create();
        var physics = game.Get<PhysicsModule>();
        physics.World.AddStaticMesh(Solids((-20, -2, 20, 1), (2, 20, 20, 2), (-20, -2, 15, 0)));
        var car = game.World.Create("Car");
        car.Transform.Position = new Vector3(aside, 0, 50);

        Assert.Equal(isHidden, new MultiplayerOcclusionRaycastsHandler(physics).IsHidden(new Vector3(0, 1.5f, 0), car.Transform, Low, High));
    }

    /// <summary>A row of houses: none of them covers a car whole, so it stays.</summary>
    [Fact]
    public void TwoHousesThatEachCoverAHalfHideNothing()
    {
        using var game = GameSetup.Create();
        var physics = game.Get<PhysicsModule>();
        physics.World.AddStaticMesh(Solids((-20, 0, 20, 1), (0, 20, 20, 2)));
        var car = game.World.Create("Car");
        car.Transform.Position = new Vector3(0, 0, 50);

        Assert.False(new MultiplayerOcclusionRaycastsHandler(physics).IsHidden(new Vector3(0, 1.5f, 0), car.Transform, Low, High));
    }

    /// <summary>Each is a front and a back wall, 4 m apart and 10 m high, from one X to another.</summary>
    private static StaticMeshDefinition Solids(params (float Left, float Right, float Near, ushort Part)[] walls)
    {
        List<Vector3> corners = [];
        List<int> indices = [];
        List<ushort> parts = [];
        foreach (var (left, right, near, part) in walls)
        {
            foreach (float z in (float[])[near, near + 4])
            {
                int first = corners.Count;
                corners.AddRange([new(left, 0, z), new(right, 0, z), new(right, 10, z), new(left, 10, z)]);
                indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                parts.AddRange([part, part]);
            }
        }

        return new StaticMeshDefinition
        {
            Vertices = [.. corners],
            Indices = [.. indices],
            Parts = [.. parts],
            Layer = Layers.Default.Number,
        };
    }
}
