using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud;
using Movaria.Game.Rules;
using Movaria.Game.States;

namespace Movaria.Plays.Driving;

/// <summary>What a play's player can do at the wheel. All of it goes through keys and gamepad.</summary>
internal static class DrivingWords
{
    private const float PullInMetres = 13;

    extension(Player player)
    {
        public VehicleController Car => LevelManager.Instance.PlayerCar.Alive ?? throw new PlayException("There is no car to drive");

        public UISinglePlayer Hud => LevelManager.Instance.UI.Alive ?? throw new PlayException("There is no driving HUD");

        public Task Press(DrivingAction action, float seconds = 0.05f) => player.Press(DrivingBinding.Of(action).Key, seconds);

        public void Hold(DrivingAction action) => player.Hold(DrivingBinding.Of(action).Key);

        public void Release(DrivingAction action) => player.Release(DrivingBinding.Of(action).Key);

        public async Task PressOnPad(DrivingAction action)
        {
            var pad = DrivingBinding.Of(action).Pad;
            if (pad.IsSecond)
                player.Hold(PadInput.Modifier);
            await player.Press(pad.Button ?? throw new PlayException($"{action} has no button"));
            player.Release(PadInput.Modifier);
        }

        /// <summary>Belt on, engine on, and the headlights if asked for.</summary>
        public async Task GetReadyToDrive(bool lights = false)
        {
            await player.Until("the car is awake", () => player.Car.IsAwake && !player.Game.Get<DrivingKeys>().IsSilent);
            if (!LevelManager.Instance.VehicleControllerManager.SeatbeltOn)
                await player.Press(DrivingAction.SeatBelt);
            if (!player.Car.Engine.Ignition)
                await player.Press(DrivingAction.Engine);
            await player.Until("the engine runs", () => player.Car.Engine.IsRunning, atMost: 3);
            if (lights && !player.Car.Lights.IsLowBeamOn)
                await player.Press(DrivingAction.Lights);
        }

        /// <summary>Moves stick and triggers so that the car gets these values, until they are set again.</summary>
        public void Work(float steering, float throttle, float brake)
        {
            player.Move(PadAxis.LeftX, Unshaped(steering, DrivingKeys.StickDeadZone));
            player.Move(PadAxis.RightTrigger, Unshaped(throttle, DrivingKeys.TriggerDeadZone));
            player.Move(PadAxis.LeftTrigger, Unshaped(brake, DrivingKeys.TriggerDeadZone));
        }

        /// <summary>A driver for a tour through the streets from where the car stands.</summary>
        public ScriptedDriver Tour(float metres, int seed = 1, DrivingStyle? style = null) =>
            new(
                player,
                Course.Wandering(CityMap.Instance.Network, player.Car.Transform, metres, seed, needsRoom: player.Car.Design.Size.Length > 6),
                style
            );

        /// <summary>Through the streets for a time; the car rolls on afterwards.</summary>
        public Task DriveAround(float seconds, int seed = 1, DrivingStyle? style = null) => player.Tour(seconds * 40, seed, style).Drive(seconds);

        /// <summary>Along points a few metres apart, to the last one or until something holds. The play ends if neither comes in time.</summary>
        public async Task DriveAlong(IReadOnlyList<Vector3> path, DrivingStyle? style = null, Func<bool>? until = null, float atMost = 240)
        {
            var driver = new ScriptedDriver(player, Course.Through(path, CityMap.InstanceOrNull?.Network), style);
            if (!await driver.Drive(atMost, until))
            {
                player.NoteTrafficAround();
                throw new PlayException($"The drive has come {driver.Along:0} m in {atMost} s, last minding \"{driver.Minding}\"");
            }
        }

        /// <summary>Enough to tell whose fault it was.</summary>
        public string Describe(VehicleCollision knock)
        {
            var car = player.Car;
            string own =
                $"{knock.Other} at {car.Transform.ToLocal(knock.Point):0.0} of the car, {car.SpeedKmh:0} km/h on {LaneFacts.LaneUnder(car.Transform, 10)?.Lane}";
            return knock.Other?.Get<TrafficBody>() is { Vehicle: var other } body
                ? $"{own}; the other at {car.Transform.ToLocal(body.Transform.Position):0.0} is {other}"
                : own;
        }

        /// <summary>For finding out why a drive has got stuck or gone wrong.</summary>
        public void NoteTrafficAround()
        {
            var car = player.Car.Transform;
            player.Note($"the player stands at {car.Position}");
            foreach (
                var other in CityMap.InstanceOrNull?.Traffic.Vehicles.Where(other => Vector3.Distance(other.Pose.Position, car.Position) < 30) ?? []
            )
                player.Note($"at {car.ToLocal(other.Pose.Position):0.0} facing {Vector3.Dot(other.Pose.Heading, car.Forward):0.00}: {other}");
        }

        /// <summary>Straight back, as far as that.</summary>
        public async Task BackUp(float metres)
        {
            if (metres <= 0)
                return;

            await player.Stop();
            var start = player.Car.Transform.Position;
            // Held on, the brake becomes reverse gas; and then gas is the brake.
            player.Work(0, 0, 0.5f);
            await player.Until($"the car is {metres:0} m back", () => Vector3.Distance(player.Car.Transform.Position, start) > metres, atMost: 30);
            player.Work(0, 0.5f, 0);
            await player.Until("the car stands", () => player.Car.Speed > -0.15f);
            player.Work(0, 0, 0);
        }

        /// <summary>Call it in every frame: back at walking pace, the front wheels turned by so many radians.</summary>
        public void CrawlBack(float steer)
        {
            float tooSlow = 1.1f + player.Car.Speed;
            // In reverse the brake is the gas.
            player.Work(
                Math.Clamp(float.RadiansToDegrees(steer) / player.Car.State.SteerLimit, -1, 1),
                throttle: Math.Clamp(-tooSlow * 0.5f, 0, 0.4f),
                brake: Math.Clamp(0.22f + tooSlow * 0.4f - 2 * player.Car.Transform.Forward.Y, 0.06f, 1)
            );
        }

        public async Task Stop(float brake = 0.5f)
        {
            // In reverse the gas is the brake.
            bool reverses = player.Car.Transmission.Gear < 0;
            player.Work(0, reverses ? brake : 0, reverses ? 0 : brake);
            await player.Until("the car stands", () => MathF.Abs(player.Car.Speed) < 0.15f);
            player.Work(0, 0, 0);
            await player.Wait(0.1f);
        }
    }

    /// <summary>Where a stick has to be for the game's dead zone and curve to make this of it.</summary>
    private static float Unshaped(float wanted, float deadZone)
    {
        float low = 0,
            high = 1;
        while (high - low > 1e-4f)
        {
            float middle = (low + high) / 2;
            (low, high) = DrivingKeys.Shape(middle, deadZone) < MathF.Abs(wanted) ? (middle, high) : (low, middle);
        }

        return MathF.CopySign(low, wanted);
    }

    /// <summary>Bends the end of a path to the kerb, into a place that is driven into forwards.</summary>
    /// <param name="trailer">Its length: the car then pulls in so much earlier, and the trailer comes to stand straight behind it.</param>
    public static void PullIn(List<Vector3> path, Transform spot, float trailer = 0)
    {
        float beside = spot.ToLocal(path[^1]).X;
        if (MathF.Abs(beside) < 1)
            return;

        while (path.Count > 1 && spot.ToLocal(path[^1]).Z > -PullInMetres - trailer - 2)
            path.RemoveAt(path.Count - 1);
        // From nearer the bend is tighter.
        float runUp = Math.Clamp(-spot.ToLocal(path[^1]).Z - 2, 4, PullInMetres + trailer);
        float straight = 3 + MathF.Max(0, runUp - PullInMetres);
        for (float along = -runUp; along <= 0; along++)
        {
            float share = MathF.Min(1, (along + runUp) / (runUp - straight));
            path.Add(spot.ToWorld(new Vector3(beside * (1 + MathF.Cos(share * MathF.PI)) / 2, 0, along + 0.2f)));
        }
    }
}
