using Movaria.Rendering.Scene;

namespace Movaria.World.Tests;

public sealed class SkylineTests
{
    /// <summary>From 30 to 40 m ahead, 20 m wide and 10 m high; a second one joins it on the right.</summary>
    private static readonly Occluder[] Houses = [House(-10, 10), House(10, 30)];

    [Theory]
    [InlineData(0, 2, 60, true)] // right behind it
    [InlineData(10, 2, 60, true)] // behind the joint of both
    [InlineData(0, 2, 25, false)] // before it
    [InlineData(0, 30, 60, false)] // higher than the roof
    [InlineData(0, 30, 400, true)] // as high, but far behind
    [InlineData(-21, 2, 60, false)] // looks out at the side
    [InlineData(0, -7, 60, false)] // in an underpass
    public void HidesWhatStandsBehindAHouse(float x, float y, float z, bool isHidden)
    {
        var camera = new Camera(new Vector3(0, 2, 0), Vector3.UnitZ);
        Assert.Equal(isHidden, SkylineFrom(camera).Hides(new Vector3(x, y, z), 1));
        Assert.Equal(isHidden, SkylineFrom(camera).Hides(new Vector3(x, y, z), Vector3.One));
    }

    [Theory]
    [InlineData(-5, 0, 0, 1)] // in a tunnel below the houses
    [InlineData(2, 35, 0, 1)] // in a house
    [InlineData(2, 0, -1, .2f)] // looking down at the road
    public void HidesNothingFromACameraThatIsNotInTheStreet(float height, float z, float down, float ahead)
    {
        var camera = new Camera(new Vector3(0, height, z), Vector3.Normalize(new Vector3(0, down, ahead)));
        Assert.False(SkylineFrom(camera).Hides(new Vector3(0, height, z + 60), 1));
    }

    /// <summary>The way over the water begins lower, so the roof hides less of what is high.</summary>
    [Fact]
    public void AMirrorImageShowsWhatTheWaterSees()
    {
        var camera = new Camera(new Vector3(0, 2, 0), Vector3.UnitZ);
        var tower = new Vector3(0, 18, 75);
        Assert.True(SkylineFrom(camera).Hides(tower with { Y = 14 }, 1));
        Assert.False(SkylineFrom(camera).Hides(tower with { Y = 25 }, 1));
        Assert.True(SkylineFrom(camera, mirrorHeight: 0).Hides(tower, 1));
    }

    private static Occluder House(float left, float right) => new(new(left, 30), new(right, 30), new(right, 40), new(left, 40), 0, 10);

    private static Skyline SkylineFrom(Camera camera, float? mirrorHeight = null)
    {
        var skyline = new Skyline();
        skyline.Draw([Houses], camera, aspect: 1.8f, mirrorHeight);
        return skyline;
    }
}
