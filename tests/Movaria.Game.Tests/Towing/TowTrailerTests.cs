using Movaria.Game.Cameras;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Tests.Towing;

public sealed class TowTrailerTests
{
    [Fact]
    public void The_camera_rises_over_a_trailer_in_its_place_and_comes_down_again()
    {
        using var game = StartedGame.InFreeRide("fell");
        var host = game.Host;
        var car = LevelManager.Instance.PlayerCar!;
        host.StepFor(3);
        var eye = car.Object.GetInChildren<CameraController>()!.MainCamera.Transform;
        float height = eye.Position.Y;

        var factory = host.Get<TrailerFactory>();
        var below = eye.Position - Vector3.UnitY * (height - car.Transform.Position.Y);
        host.Finish(factory.Bring("semi-trailer", Pose.At(below - car.Transform.Forward * 2.4f, car.Transform.Angles)));
        var trailer = factory.Trailers[^1];
        host.StepFor(1.5f);
        Assert.InRange(eye.Position.Y, trailer.Transform.Position.Y + trailer.Spec.FloorHeight + trailer.Spec.Size.Y, height + 5);

        trailer.Object.Destroy();
        host.StepFor(2);
        Assert.Equal(height, eye.Position.Y, 0.1f);
    }

    [Fact]
    public void A_trailer_comes_along_wherever_its_car_is_put_and_is_free_once_the_car_has_gone()
    {
        using var game = StartedGame.InFreeRide("fell");
        var host = game.Host;
        var car = LevelManager.Instance.PlayerCar!;
        var tow = car.Object.GetRequired<TowTrailer>();
        var button = car.Object.GetRequired<CarContainer>().CarState.ShowTrailerButton;
        var trailer = Bring("box");
        host.StepFor(0.2f);
        Assert.False(button.Value);

        car.Teleport(
            new Pose(
                trailer.Transform.Pose.ToWorld(new Vector3(0, 0, trailer.Spec.DrawbarLength - tow.Attachment.Z + 0.6f)),
                trailer.Transform.Rotation
            )
        );
        host.StepFor(0.5f);
        Assert.True(button.Value);
        tow.SyncTrailers();
        AssertOnBall();

        host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        host.StepFor(0.5f);
        AssertOnBall();
        car.Teleport(Pose.At(car.Transform.Position + new Vector3(0, 0, 30)));
        AssertOnBall();
        // Getting out and in again.
        car.Sleep();
        host.StepFor(0.5f);
        car.Wake();
        host.StepFor(0.5f);
        AssertOnBall();

        car.Object.DestroyNow();
        host.StepFor(0.5f);
        Assert.Null(trailer.Car);
        Assert.False(host.Get<CameraData>().HasTrailerAttached);
        Assert.Empty(game.Complaints);

        TrailerController Bring(string name)
        {
            var factory = host.Get<TrailerFactory>();
            host.Finish(factory.Bring(name, Pose.At(car.Transform.Position + new Vector3(0, 0, 25))));
            return factory.Trailers[^1];
        }

        void AssertOnBall()
        {
            Assert.Equal(trailer, tow.Trailer);
            Assert.InRange(Vector3.Distance(trailer.Coupling, tow.Transform.ToWorld(tow.Attachment)), 0, 0.05f);
            Assert.True(host.Get<CameraData>().HasTrailerAttached);
        }
    }
}
