/*
 * Moves the chase camera by drag, wheel and stick, and checks each time that it comes back. Eye
 * measures in the car's own space, so the one home position stays valid while the car drives and
 * after the restart.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Driving.Keys;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Cameras;

/// <summary>Turns and zooms the chase view by mouse and gamepad, and restarts.</summary>
internal sealed class LookAround : Play
{
    public override async Task Run(Player player)
    {
        await new ProvingGround().Open(player.Game);
        await player.GetReadyToDrive();
        // Home is read only after the arrival glide, or every later comparison would be made with
        // a place the camera was just passing.
        await player.Wait(ArrivalGlide.Seconds);
        var free = new Vector2(500, 250);
        var home = Eye();

        await player.Drag(free, free + new Vector2(400, 0));
        await player.Until("dragging to the right shows the left flank", () => Eye().X < -3, atMost: 1);
        await player.Picture("dragged");
        await player.Click(free, clicks: 2);
        await player.Until("a double click brings the view back", IsHome, atMost: 1);

        await player.TurnWheel(3);
        await player.Until("the wheel brings it closer", () => Eye().Z > home.Z + 0.6f, atMost: 1);
        await player.Press(DrivingAction.CenterView);
        await player.Until("the key brings it back", IsHome, atMost: 1);

        player.Move(PadAxis.RightX, -1);
        await player.Until("the stick turns it the other way", () => Eye().X > 3, atMost: 1);
        player.Move(PadAxis.RightX, 0);
        player.Work(steering: 0, throttle: 0.5f, brake: 0);
        await player.Until("it swings back when the car drives on", () => MathF.Abs(Eye().X) < 0.2f, atMost: 8);
        await player.Stop();

        // The car has driven away from the start by now, so the restart shows as a jump of more
        // than 5 m.
        var far = player.Car.Transform.Position;
        LevelManager.Instance.UI!.RestartButton();
        await player.Until("the car is back at the start", () => Vector3.Distance(player.Car.Transform.Position, far) > 5);
        // A tenth of a second is too short for a glide, so the camera has to jump.
        await player.Until("the camera has jumped with it", IsHome, atMost: 0.1f);

        Vector3 Eye() => player.Car.Transform.ToLocal(CameraData.Instance.CurrentCamera!.Transform.Position);

        bool IsHome() => Vector3.Distance(Eye(), home) < 0.15f;
    }
}
