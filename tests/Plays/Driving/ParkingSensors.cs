/*
 * Backs the car up to a trailer while noting what the sensors show and sound, couples it, tries
 * the button and the key, and at last restarts into a lesson to see that a new car's sensors work
 * with the display. The steps build on one another: coupling needs the car where the crawl has
 * left it, and the switching starts from sensors that are on.
 */
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Lessons;
using Movaria.Game.Loading;
using Movaria.Game.Parking;
using Movaria.Game.States;
using Movaria.Game.Towing;
using Movaria.Plays.City;

namespace Movaria.Plays.Driving;

/// <summary>Backs up to a trailer by ear: the beeps quicken, the bars light up, and with the trailer coupled the rear sensors rest.</summary>
internal sealed class ParkingSensors : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { Car = "fell", DayTime = DayTime.Day }.Open(player.Game);
        var trailers = player.Game.Get<TrailerFactory>().Trailers;
        await player.Until("a trailer stands at the kerb", () => trailers.Exists(trailer => trailer.Object.Name == "box"));
        var trailer = trailers.Find(trailer => trailer.Object.Name == "box")!;
        var tow = player.Car.Object.GetRequired<TowTrailer>();
        var bay = trailer.Transform.Pose;
        // The car's Z in the trailer's frame when its coupling meets the end of the drawbar. The
        // attachment lies behind the car's origin, so its Z is negative and adds to the length: a
        // drawbar of 1.5 m and a coupling at -2 would give 3.5.
        float nose = trailer.Spec.DrawbarLength - tow.Attachment.Z;
        // It faces the same way as the trailer, 3.5 m clear of it, so that reversing closes the
        // gap. Taking the position off again leaves a pure direction.
        player.PutCar(bay.ToWorld(new Vector3(0, 0.3f, nose + 3.5f)), bay.ToWorld(Vector3.UnitZ) - bay.Position);
        player.Check("they wait for the engine", !Shown(player).View.Visible);
        await player.GetReadyToDrive();
        await player.Wait(0.5f);
        player.Check(
            "a car that stands measures, without picture or sound",
            System(player).Active.Value && !Shown(player).View.Visible && Audio(player).CurrentRate == BeepRate.None
        );

        var heard = new List<BeepRate>();
        bool shown = true;
        // The condition does the work as well: at each poll it listens, keeps the car crawling and
        // watches the picture, until 3.2 of the 3.5 m are covered.
        await player.Until(
            "the car has come to the trailer",
            () =>
            {
                // Only a change is noted, so that a rate heard over many polls counts once.
                if (heard.Count == 0 || heard[^1] != Audio(player).CurrentRate)
                    heard.Add(Audio(player).CurrentRate);
                player.CrawlBack(0);
                // One miss makes this false for good. A car that stands or hardly rolls is
                // excused, as backward speed is negative and the picture needs the car to be
                // reversing.
                shown &= Shown(player).View.Visible || player.Car.Speed > -0.2f;
                return bay.ToLocal(player.Car.Transform.Position).Z < nose + 0.3f;
            },
            atMost: 30
        );
        await player.Picture("near");
        await player.Stop();
        player.Note(
            $"heard {string.Join(", ", heard)}; lit {string.Join(", ", Shown(player).Displays.Select(display => $"{display.SensorName} {display.Level}"))}"
        );
        player.Check("the picture is there on the way back", shown);
        // Distinct and ordered, the list must equal itself, so a rate that falls or comes back
        // fails: 0, 1, 2 passes, 0, 1, 0 doesn't. At least three different rates must have been
        // heard.
        player.Check("the nearer, the faster they beep", heard.SequenceEqual(heard.Distinct().Order()) && heard.Count > 2);
        player.Check("only the bars behind are lit", Shown(player).Displays.All(display => display.Level == 0 || display.IsRearSensor));

        await player.Until("the trailer can be coupled", () => StateOf(player).ShowTrailerButton.Value, atMost: 2);
        await player.Press(DrivingAction.Trailer);
        await player.Wait(0.5f);
        player.Check(
            "with a trailer the rear sensors rest",
            !System(player).RearSensorsActive && Shown(player).Displays.All(display => display.Level == 0)
        );
        await player.Picture("towing");
        await player.PressOnPad(DrivingAction.ParkingSensors);
        await player.Wait(0.3f);
        player.Check("a button switches them off", !Shown(player).View.Visible);
        await player.Press(DrivingAction.ParkingSensors);
        await player.Wait(0.3f);
        player.Check("and its key on again", Shown(player).View.Visible);
        await player.Wait(3);
        player.Check("a car that waits in a forward gear doesn't show them", !Shown(player).View.Visible && System(player).Active.Value);

        await new LessonOpening().Open(player.Game);
        await SceneLoaderManager.HotReloadMission();
        await player.GetReadyToDrive();
        await player.Wait(0.5f);
        player.Check("a restart's new car has its own", System(player).Active.Value && Shown(player).Displays.Count == 6);
        // The first press switches them off and the second on again, which brings up the picture
        // even though the car isn't reversing.
        await player.Press(DrivingAction.ParkingSensors);
        await player.Press(DrivingAction.ParkingSensors);
        await player.Wait(0.3f);
        player.Check("and its picture is paired with them", Shown(player).View.Visible);
    }

    /// <summary>
    /// Like the helpers below, it looks its component up at each call: one kept from before the
    /// restart would belong to the old car.
    /// </summary>
    private static ParkingSensorUI Shown(Player player) => player.Hud.Object.GetRequired<ParkingSensorUI>();

    private static ParkingSensorsSystem System(Player player) => player.Car.Object.GetInChildren<ParkingSensorsSystem>()!;

    private static CarState StateOf(Player player) => player.Car.Object.GetRequired<CarContainer>().CarState;

    private static ParkingSensorsAudio Audio(Player player) => player.Car.Object.GetInChildren<ParkingSensorsAudio>()!;
}
