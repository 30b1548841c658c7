using Movaria.Rendering.Plain;
using Movaria.Rendering.Scene;

namespace Movaria.World.Tests;

public sealed class PlainSkyTests
{
    private const int Width = 96,
        Height = 54;

    /// <summary>Too few rows would cut the tops off the hills.</summary>
    [Theory]
    [InlineData(0, 0, 40)]
    [InlineData(.3f, 0, 22)]
    [InlineData(-.4f, 0, Height)]
    [InlineData(0, .5f, Height)]
    [InlineData(1.2f, 0, 0)]
    public void FairSkyBeginsAboveTheHighestHills(float upwards, float roll, int mostRows)
    {
        const float climb = .13f;
        var camera = new Camera(default, Vector3.Normalize(new(.2f, upwards, 1))) { Up = Vector3.Normalize(new(roll, 1, 0)) };
        var rows = PlainSky.RowsWithHills(camera, Width, Height, climb);
        Assert.InRange(rows, 0, mostRows);

        Matrix4x4.Invert(camera.View * camera.Projection(Width / (float)Height), out var toWorld);
        for (var row = rows; row < Height; row++)
        for (var column = 0; column < Width; column++)
        {
            var far = Vector4.Transform(new Vector4((column + .5f) / Width * 2 - 1, (row + .5f) / Height * 2 - 1, 1, 1), toWorld);
            Assert.True(Vector3.Normalize(far.AsVector3() / far.W).Y >= climb, $"hill at {column}, {row}");
        }
    }
}
