using Movaria.Game.Cameras;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests.Cameras;

public sealed class PhotoCameraTests
{
    [Fact]
    public void Photographs_are_taken_one_in_each_frame_in_the_order_of_the_requests()
    {
        using var game = GameSetup.Create();
        var taken = new List<(int Pixels, long Frame)>();
        var camera = game.World.Create("Photographer").Add(new PhotoCamera());
        foreach (int pixels in (int[])[16, 8, 32])
        {
            camera.RequestPhoto(new(Vector3.UnitY * 200, Quaternion.Identity, FieldOfView: 40, pixels, picture =>
                {
                    taken.Add((picture.Width, game.Time.Frame));
                    picture.Dispose();
                }));
        }

        Assert.Empty(taken);
        for (int frame = 0; frame < 5; frame++)
            game.Step();
        long first = taken[0].Frame;
        Assert.Equal([(16, first), (8, first + 1), (32, first + 2)], taken);
    }
}
