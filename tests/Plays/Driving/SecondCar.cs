/*
 * Brings a second car into free ride and checks that its look, sound and lamps are its own while
 * camera, HUD and traffic stay with the player's car. Run first fills the three fields that the
 * helpers share. A ScriptedDriver then drives the player's car, and Follow, passed as its stop
 * condition, sets the other car's pose in the next lane before each step. The horn is compared
 * near and far before the drive begins, and ownership is checked in two camera views.
 */
using Movaria.Game.Audio;
using Movaria.Game.Cameras;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.FreeRide;
using Movaria.Game.Looks;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.City;
using Movaria.Roads.Network;
using SkiaSharp;
using static Movaria.Plays.Rules.Practice;

namespace Movaria.Plays.Driving;

/// <summary>Another car drives beside the player's, with a look, lamps and a sound of its own. All else stays with the player's.</summary>
internal sealed class SecondCar : Play
{
    private const string Model = "sarissa",
        PlateText = "SECOND";

    private static readonly SKColor Paint = new(0xFF0F6E78);

    private Player _player = null!;
    private GuidedCar _other = null!;
    /// <summary>
    /// The left neighbour of the player's lane, on which the other car is placed.
    /// </summary>
    private Lane _lane = null!;

    public override async Task Run(Player player)
    {
        _player = player;
        await new FreeRideOpening { Car = "pip", DayTime = DayTime.Sunset }.Open(player.Game);
        EmptyTheStreets();
        // The longest lane gives the drive room, and the filter for a left neighbour is what lets
        // the next line do without a null check.
        var own = Network.Lanes.Where(lane => lane is { Road: not null, Left: not null } and not TurnLane).MaxBy(lane => lane.Length)!;
        _lane = own.Left!;
        player.PutCar(own.Curve.At(30), own.Curve.DirectionAt(30));
        await player.Wait(1);

        var tuning = player.Game.Get<VehicleTuningController>();
        // Kept from before the other car comes, to compare with afterwards.
        var ownLook = tuning.CurrentVehicle;
        _other = await player.Game.Get<OthersCars>().Bring(Model, Look(), furnish: car => car.Transform.Pose = Beside(0))
            ?? throw new PlayException("The second car doesn't come");
        player.ExpectInLog("There is no car");
        player.Check("an unknown car doesn't come", await player.Game.Get<OthersCars>().Bring("sledge", Look()) is null);
        player.Check("the player's look is still his own", tuning.CurrentVehicle == ownLook);
        await Hear();

        await player.GetReadyToDrive(lights: true);
        _other.Lights.Beam = LightsState.LowBeamLights;
        // The course begins where the car was put, 30 m into the lane, and ends 20 m before the
        // lane does.
        var driver = new ScriptedDriver(player, Course.Over([own], from: 30, shortBy: 20));
        await DriveOn(3, ahead: 5, "side-by-side");
        _other.Lights.Indicator = BlinkerState.Left;
        await DriveOn(2, ahead: 9);
        // Follow answers false, so the condition goes on to the lamp and the drive ends when it is
        // lit, or after a second. That way the picture doesn't fall into the dark half of a blink.
        await driver.Drive(1, until: () => Follow(9) || _other.Lights.IsLeftBlinkerLit);
        await player.Picture("indicating");
        player.Check("only the other car indicates", _other.Lights.Blinks(BlinkerState.Left) && !player.Car.Lights.Blinks(BlinkerState.Left));
        (_other.Lights.Indicator, _other.Brakes) = (BlinkerState.None, 1);
        // The other car keeps its place with the brake on, since Follow goes on setting its pose.
        await DriveOn(0.5f, ahead: 9, "braking");
        _other.Brakes = 0;
        await DriveOn(1.5f, ahead: 3);
        var nose = player.Car.Transform;
        // Seen from 14 m before the player's car and 2.5 m to its left, looking back.
        await player.PictureFrom(nose.ToWorld(new Vector3(-2.5f, 1.8f, 14)), nose.ToWorld(new Vector3(-1.8f, 0.6f, 0)), "from-ahead");
        // Speed, revs and gear are not set here; the car has to work them out while its pose is
        // moved along.
        player.Check(
            $"its wheels and revs follow its way ({_other.Speed:0} m/s, {_other.Rpm:0} rpm in gear {_other.Gear})",
            _other is { Speed: > 5, Gear: > 1 }
        );
        CheckWhoseItIs();

        await player.ChangeView(CameraMode.Interior);
        await DriveOn(1, ahead: 7, "from-the-seat");
        player.Check("nobody else changes his view", _other.Object.GetRequired<CarContainer>().CarState.IsInterior is { Value: false });
        CheckWhoseItIs();
        // Nothing moves it along once DriveOn has ended, so it goes before the player's car stops.
        _other.Object.Destroy();
        await player.Stop();

        // ScriptedDriver lets go of the pedals after each call and can go on later, so the
        // stretches join into one drive.
        async Task DriveOn(float seconds, float ahead, string? picture = null)
        {
            await driver.Drive(seconds, until: () => Follow(ahead));
            if (picture is not null)
                await player.Picture(picture);
        }
    }

    /// <summary>
    /// Starts from the factory parts of the model, then changes plate, parts and body paint, so
    /// that it differs from the standard car.
    /// </summary>
    private static TuningData Look()
    {
        var look = FactoryCarParts.GetData(GameHost.Current.Get<CarsDatabase>().FindVariation(Model)!.Design);
        look.PlateData.PlateString = PlateText;
        look.CarPartCollection.Clear();
        look.CarPartCollection.AddPart(new CarPartDefinition { Id = "Spoiler_deck" });
        look.PaintData.CarPartsColors.Find(part => part.AnchorName == AnchorNames.PAINT_BODY_ANCHOR).ColorProperties[0].Value = StoredColor.Of(Paint);
        return look;
    }

    /// <summary>In the next lane, so many metres before the player's car.</summary>
    private Pose Beside(float ahead)
    {
        // The player's place is projected onto the other lane: at 40 m along it, 9 m ahead gives
        // the pose at 49 m.
        var car = _player.Car.Transform;
        float along = _lane.Curve.Project(car.Position).Along + ahead;
        return Pose.Facing(_lane.Curve.At(along), _lane.Curve.DirectionAt(along));
    }

    /// <summary>
    /// Moves the other car and answers false, so as a condition of Drive it runs once a frame and
    /// never ends the drive.
    /// </summary>
    private bool Follow(float ahead)
    {
        _other.Transform.Pose = Beside(ahead);
        _other.Throttle = 0.4f;
        return false;
    }

    private async Task Hear()
    {
        // The radio stays silent until the method ends, or it would count in both measurements.
        using var radio = AudioManager.Instance.Mute(AudioCategoryID.RadioMusic);
        _other.Horn = true;
        await _player.Wait(0.3f);
        var near = await _player.Listen(0.7f);
        _other.Transform.Pose = Beside(90);
        await _player.Wait(0.5f);
        var far = await _player.Listen(0.7f);
        _other.Horn = false;
        // The margin is 6: with -30 far off, it must be above -24 beside.
        _player.Check($"it is heard from its place: beside {near}, 90 m off {far}", near.Loudness > far.Loudness + 6);
        _other.Transform.Pose = Beside(4);
    }

    private void CheckWhoseItIs()
    {
        var car = LevelManager.Instance.PlayerCar!;
        _player.Check(
            "camera, rules and HUD stay with the player's car",
            CameraData.Instance.CurrentCamera!.Object.GetInParents<VehicleController>() == car
                && _player.Game.World.FindAll<VehicleController>().Count == 1
                && _player.Hud.Vehicle == car
                && _other.Object.Tag != Tag.Vehicle
        );
        // In the second call the other car is some 7 m ahead, so a position taken from it would
        // miss the 4 m.
        _player.Check(
            "so does the traffic",
            CityMap.Instance.Player == car && Vector3.Distance(TrafficManager.Instance.Player!.Position, car.Transform.Position) < 4
        );
    }
}
