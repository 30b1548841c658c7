using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Game.Towing;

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
    public void Over_any_trailer_the_driver_sees_the_roof_of_his_car()
    {
        using var game = StartedGame.InFreeRide("fell");
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        var tow = car.Object.GetRequired<TowTrailer>();
        var eye = car.Object.GetInChildren<CameraController>()!.MainCamera.Transform;
        var roof = new Vector3(0, 0.95f * car.Design.Size.Height, car.Design.Size.TailZ);
        foreach (string name in (string[])["box", "car-carrier"])
        {
            var trailer = BringTrailer(game, name);
            tow.SyncTrailers(trailer);
            host.StepFor(3);
            var (middle, size) = trailer.TrailerBounds;
            var (from, to) = (trailer.Transform.ToLocal(eye.Position), trailer.Transform.ToLocal(car.Transform.ToWorld(roof)));
            float front = middle.Z + size.Z / 2,
                overFront = Vector3.Lerp(from, to, (front - from.Z) / (to.Z - from.Z)).Y;
            Assert.InRange(overFront, middle.Y + size.Y / 2, from.Y);
            tow.DetachTrailers();
            trailer.Object.DestroyNow();
        }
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
        car.Object.DestroyNow();
        host.StepFor(0.5f);
        Assert.Null(trailer.Car);
        Assert.False(host.Get<CameraData>().HasTrailerAttached);
        Assert.Empty(game.Complaints);

        TrailerController Bring(string name) => BringTrailer(game, name);

        void AssertOnBall()
        {
            Assert.Equal(trailer, tow.Trailer);
            Assert.InRange(Vector3.Distance(trailer.Coupling, tow.Transform.ToWorld(tow.Attachment)), 0, 0.05f);
            Assert.True(host.Get<CameraData>().HasTrailerAttached);
        }
    }

    [Fact]
    public void A_trailer_at_an_angle_stays_so_while_the_driver_gets_out_and_in_again()
    {
        using var game = StartedGame.InFreeRide("fell");
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        var tow = car.Object.GetRequired<TowTrailer>();
        var trailer = BringTrailer(game, "box");
        var heading = trailer.Transform.Rotation * Degrees.ToRotation(Vector3.UnitY * 40);
        car.Teleport(new Pose(trailer.Coupling - Vector3.Transform(tow.Attachment, heading), heading));
        tow.SyncTrailers();
        host.StepFor(2);
        var (stood, car1) = (trailer.Transform.Pose, car.Transform.Pose);

        foreach (bool isRetuned in (bool[])[false, true])
        {
            car.Sleep();
            if (isRetuned)
                car.Retune(car.Spec with { Name = "" });
            host.StepFor(0.5f);
            car.Wake();
            host.StepFor(1);
            Assert.InRange(Vector3.Distance(car1.Position, car.Transform.Position), 0, 0.1f);
            Assert.InRange(Vector3.Distance(stood.Position, trailer.Transform.Position), 0, 0.1f);
            Assert.InRange(MathF.Abs(Quaternion.Dot(stood.Rotation, trailer.Transform.Rotation)), 0.999f, 1.001f);
            Assert.Same(trailer, tow.Trailer);
        }
    }

    private static TrailerController BringTrailer(StartedGame game, string name)
    {
        var factory = game.Host.Get<TrailerFactory>();
        var place = LevelManager.Instance.PlayerCar!.Transform.Position + new Vector3(0, 0, 25);
        game.Host.Finish(factory.Bring(name, Pose.At(place)));
        return factory.Trailers[^1];
    }
}
