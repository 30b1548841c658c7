using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.States;

namespace Movaria.Bench;

/// <summary>A car that revs against its handbrake with the wheel going to and fro, with the HUD and without it.</summary>
internal sealed class DrivingHud : WorstCase
{
    public override void Run(Meter meter)
    {
        using var game = Meter.StartDrive(new FreeRideOpening());
        var input = game.Get<InputModule>();
        foreach (var action in new[] { DrivingAction.Throttle, DrivingAction.Handbrake, DrivingAction.Hazards, DrivingAction.OnScreenControls })
            input.Later(() => input.KeyDown(DrivingBinding.Of(action).Key));

        int frame = 0;
        meter.Frames(game, 60, "warming-up", Steer);
        meter.Frames(game, 60, "with", Steer);
        LevelManager.Instance.UI!.Object.Active = false;
        meter.Frames(game, 60, "without", Steer);

        void Steer() => input.PadMoved(PadAxis.LeftX, MathF.Sin(frame++ / 10f));
    }
}
