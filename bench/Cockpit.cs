using Movaria.Game.Cameras;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Options;
using Movaria.Game.States;

namespace Movaria.Bench;

/// <summary>A car that gathers speed in the city, seen from behind and from the seat, without mirrors and with them.</summary>
internal sealed class Cockpit : WorstCase
{
    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        game.StepUntil(() => game.World.Find<CharacterPlacer>() is { IsReady: true }, atMost: 120);
        var car = LevelManager.Instance.PlayerCar!;
        var start = car.Transform.Pose;
        var input = game.Get<InputModule>();
        car.Engine.StartAtOnce();
        game.StepFor(15); // until the birds that the engine has startled are gone
        input.Later(() => input.KeyDown(DrivingBinding.Of(DrivingAction.Throttle).Key));

        Measure("first-pictures.chase", CameraMode.Exterior, mirrors: 1);
        Measure("first-pictures.seat", CameraMode.Interior, mirrors: 1);
        Measure("chase", CameraMode.Exterior, mirrors: 1);
        Measure("seat", CameraMode.Interior, mirrors: 0);
        Measure("seat-with-mirrors", CameraMode.Interior, mirrors: 1);

        void Measure(string name, CameraMode view, int mirrors)
        {
            SettingsManager.Instance.GetCurrentSettings().Mirror = mirrors;
            CameraData.Instance.SetCameraMode(view);
            car.Teleport(start, speed: 5);
            game.StepFor(0.2f);
            meter.Frames(game, 90, name);
        }
    }
}
