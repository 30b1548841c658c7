using Movaria.Game.Driving;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Events.Parking;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Tests.Towing;

public sealed class AttachTrailerTests
{
    [Fact]
    public void A_lesson_waits_until_its_trailer_is_coupled_and_takes_it_back_at_the_end()
    {
        using var game = new StartedGame(new LessonOpening { Car = "fell" });
        var (host, car) = (game.Host, LevelManager.Instance.PlayerCar!);
        var tow = car.Object.GetRequired<TowTrailer>();
        var button = car.Object.GetRequired<CarContainer>().CarState.ShowTrailerButton;
        RouteEventAttachTrailer fetching = null!;
        host.World.Create("Fetch", point =>
        {
            point.Transform.Pose = Pose.At(car.Transform.Position + new Vector3(0, 0, 20));
            fetching = point.Add(new RouteEventAttachTrailer { Stretch = default, TrailerSpawnPosition = point.Transform });
        });
        fetching.Initialize();
        host.StepFor(1);
        var trailer = Assert.Single(host.Get<TrailerFactory>().Trailers);
        Assert.True(fetching.ProcessEvent());
        Assert.False(button.Value);

        // Rammed out of its bay, and put back while the car is far away.
        var bay = trailer.Transform.Position;
        trailer.Transform.Position = bay + new Vector3(6, 0, 0);
        host.StepFor(0.5f);
        Assert.Equal(Advice.TrailerAway, fetching.Hint);
        host.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        host.StepFor(0.5f);
        Assert.InRange(Vector3.Distance(bay, trailer.Transform.Position), 0, 0.5f);
        Assert.Empty(game.Complaints);

        // Beside it, ahead of it in the lane, ahead of it at the kerb; then past the coupling, out of reach and within.
        foreach (
            var (side, ahead, hint) in ((float, float, Advice)[])
                [
                    (-2.5f, -3, Advice.PullInAhead),
                    (-2.5f, 4, Advice.PullInAhead),
                    (-1.8f, 7, Advice.Couple),
                    (-1.1f, -0.8f, Advice.PullInAhead),
                    (-1.1f, -0.3f, Advice.Couple),
                ]
        )
        {
            PutBall(side, ahead);
            Assert.True(fetching.ProcessEvent());
            Assert.Equal(hint, fetching.Hint);
        }

        // Backed up a little too far, he only has to stop.
        PutBall(0, -1.1f, speed: -2);
        Assert.True(fetching.ProcessEvent());
        Assert.Equal(Advice.Couple, fetching.Hint);

        PutBall(0, 0.6f);
        host.StepFor(0.5f);
        Assert.True(fetching.ProcessEvent());
        Assert.True(button.Value);
        tow.SyncTrailers();
        Assert.False(fetching.ProcessEvent());

        fetching.Cleanup();
        host.StepFor(0.2f);
        Assert.False(tow.IsAttached);
        Assert.False(button.Value);
        Assert.Empty(host.Get<TrailerFactory>().Trailers);

        void PutBall(float side, float ahead, float speed = 0) =>
            car.Teleport(
                new Pose(
                    trailer.Transform.Pose.ToWorld(new Vector3(side, 0, trailer.Spec.DrawbarLength - tow.Attachment.Z + ahead)),
                    trailer.Transform.Rotation
                ),
                speed
            );
    }
}
