/*
 * Takes three trailers through the same round: couple, tow, respawn, reverse into the bay,
 * uncouple. Run opens a free ride and hands each kind to TowAndPark, which remembers the trailer's
 * first pose as the bay and measures all later positions against it. Each round must end
 * uncoupled, as the same car may fetch the next trailer. One key both couples and releases, so the
 * order of the presses matters.
 */
using Movaria.Game;
using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.Plays.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Towing;

/// <summary>Backs up to a trailer at the kerb, tows it through the city, reverses it into its bay and leaves it there.</summary>
internal sealed class OpenRoad : Play
{
    public override float TimeLimit => 900;

    // Other traffic may stand in the way of so long a drive.
    public override bool RunsInCi => false;

    private Player _player = null!;

    /// <summary>
    /// Looked up afresh at each use, because Run opens a second free ride with another car.
    /// </summary>
    private TowTrailer Tow => _player.Car.Object.GetRequired<TowTrailer>();

    public override async Task Run(Player player)
    {
        _player = player;
        player.FrameSeconds = 1 / 30f;
        await new FreeRideOpening { Car = "fell", DayTime = DayTime.Day }.Open(player.Game);
        await TowAndPark("box", "small");
        await TowAndPark("car-carrier", "carrier");
        await new FreeRideOpening { Car = "hauler", DayTime = DayTime.Sunset }.Open(player.Game);
        await TowAndPark("semi-trailer", "semi");
    }

    private async Task TowAndPark(string kind, string name)
    {
        var trailer = await WaitFor(kind);
        // Taken before anything moves the trailer, since this is where it has to return.
        var bay = trailer.Transform.Pose;
        await Show(trailer, $"{name}-at-the-kerb");

        // How far the car's origin lies ahead of the trailer's when coupled. The attachment is
        // behind the car's origin, so its Z is negative and adds to the sum: a drawbar of 1.5 and
        // a Z of -2 would give 3.5.
        float nose = trailer.Spec.DrawbarLength - Tow.Attachment.Z;
        _player.PutCar(bay.ToWorld(new Vector3(0, 0.3f, nose + 4)), Ahead(bay));
        await _player.GetReadyToDrive(lights: true);
        await _player.Wait(0.5f);
        var button = _player.Car.Object.GetRequired<CarContainer>().CarState.ShowTrailerButton;
        _player.Check($"{name}: four metres off, there is nothing to couple", !button.Value);

        // The second condition stops the car 0.3 m before the coupled position even if no trailer
        // comes into range. The check after the key press then fails, instead of the car pushing
        // on.
        await _player.Reverse(bay, () => Tow.TrailerInRange is not null || trailer.Transform.ToLocal(_player.Car.Transform.Position).Z < nose + 0.3f);
        await _player.Wait(0.5f);
        await _player.Picture($"{name}-in-reach");
        await _player.Press(DrivingAction.Trailer);
        await _player.Wait(0.3f);
        _player.Check($"{name}: backed up to it, one key couples it", Tow.Trailer == trailer);
        await _player.Wait(1);
        await _player.Picture($"{name}-coupled");
        await Show(trailer, $"{name}-coupled-side");

        var driver = _player.Tour(1500, style: new DrivingStyle { TopSpeed = 50 });
        float worst = 0;
        for (int moment = 1; moment <= 5; moment++)
        {
            await driver.Drive(6, () =>
            {
                // Keeps the largest gap between coupling and attachment over all five stretches,
                // so a short slip between two pictures is caught too.
                worst = MathF.Max(worst, Vector3.Distance(trailer.Coupling, Tow.Transform.ToWorld(Tow.Attachment)));
                return false;
            });
            await _player.Picture($"{name}-towed-{moment}");
        }

        await _player.Stop();
        _player.Check($"{name}: it stays on the ball through the streets ({worst * 100:0} cm)", Tow.Trailer == trailer && worst < 0.15f);
        _player.Game.Get<Messenger>().Publish(Topics.Respawn.RESPAWN_CAR);
        await _player.Wait(1);
        var behind = _player.Car.Transform.ToLocal(trailer.Transform.Position);
        // Still being coupled is not enough: the trailer must also stand in line, at most half a
        // metre to the side and more than 2 m back.
        _player.Check(
            $"{name}: back on the road, it has come along ({behind:0.0})",
            Tow.Trailer == trailer && MathF.Abs(behind.X) < 0.5f && behind.Z < -2
        );

        // The room ahead grows with the square of the drawbar: a length of 2 adds 2.4 m to the
        // fixed 8, a length of 5 adds 15. The car starts 2.9 m to the side, so it has to steer the
        // trailer in.
        _player.PutCar(bay.ToWorld(new Vector3(-2.9f, 0.3f, nose + 8 + 0.6f * trailer.Spec.DrawbarLength * trailer.Spec.DrawbarLength)), Ahead(bay));
        await _player.Wait(1);
        await _player.Picture($"{name}-before-the-bay");
        int picture = 1;
        await _player.Reverse(bay, () => bay.ToLocal(trailer.Transform.Position).Z < 0.4f, () => _player.Picture($"{name}-reversing-{picture++}"));
        var off = bay.ToLocal(trailer.Transform.Position);
        // Only the sideways error is judged, because the reversing ended by the distance along the
        // bay.
        _player.Check($"{name}: it stands in its bay again ({off:0.0} m off)", MathF.Abs(off.X) < 0.6f);
        await _player.Press(DrivingAction.Trailer);
        await _player.Wait(0.5f);
        _player.Check($"{name}: the same key lets it go", !Tow.IsAttached && !_player.Game.Get<CameraData>().HasTrailerAttached);
        _player.Work(0, 0.4f, 0);
        await _player.Wait(2.5f);
        await _player.Stop();
        // The offset was measured before uncoupling, so this compares the trailer with its place
        // at that moment, not with the middle of the bay.
        _player.Check($"{name}: it stays where it was left", Vector3.Distance(bay.ToWorld(off), trailer.Transform.Position) < 0.2f);
        await Show(trailer, $"{name}-left");
    }

    private async Task<TrailerController> WaitFor(string kind)
    {
        var trailers = _player.Game.Get<TrailerFactory>().Trailers;
        await _player.Until($"a {kind} stands at the kerb", () => trailers.Exists(trailer => trailer.Object.Name == kind));
        // Can't be null after the wait above, which ends only once such a trailer exists.
        return trailers.Find(trailer => trailer.Object.Name == kind)!;
    }

    /// <summary>
    /// The world position of a point one unit in front, less the pose's own position, leaves just
    /// the direction.
    /// </summary>
    private static Vector3 Ahead(in Pose pose) => pose.ToWorld(Vector3.UnitZ) - pose.Position;

    private async Task Show(TrailerController trailer, string name)
    {
        // The camera's distance grows with the trailer and its drawbar, so that small and long
        // ones both fit in the picture.
        var (place, length) = (trailer.Transform, trailer.Spec.Size.Z + trailer.Spec.DrawbarLength / 2);
        var middle = new Vector3(0, trailer.Spec.Size.Y / 2, trailer.Spec.BodyOffset + 0.5f);
        await _player.PictureFrom(place.ToWorld(new Vector3(-length, 1.7f, -length * 0.8f)), place.ToWorld(middle), name + "-1");
        await _player.PictureFrom(place.ToWorld(new Vector3(-length, 1.5f, length * 1.1f)), place.ToWorld(middle), name + "-2");
    }
}
