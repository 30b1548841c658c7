/*
 * Reads the wetness of the windscreen at fixed points, first in the rain without wipers and then
 * with them, and takes pictures of the drops in between. The order matters: the glass has to be
 * wet first, or a low value after wiping would prove nothing. Then the plain look is shown once,
 * before the last pictures of the drive and from outside.
 */
using Movaria.Game.Cockpit.Glass;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Options.Quality;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Cameras;

/// <summary>Drops gather on the glass and run down, and the wipers take them off where their blades pass.</summary>
internal sealed class RainOnTheWindscreen : Play
{
    public override async Task Run(Player player)
    {
        await player.SetOff("tumble", DayTime.Rain);
        await player.ChangeView(CameraMode.Interior);
        var mask = player.Car.Object.GetInChildren<WiperMask>()!;
        var inSight = new Vector2(-0.2f, 0.3f);
        for (int moment = 1; moment <= 3; moment++)
        {
            await player.Picture($"drops-{moment}");
            await player.Wait(0.4f);
        }

        player.Check("rain wets the glass", mask.WetnessAt(inSight) > 0.9f);
        await player.Press(DrivingAction.Wipers);
        for (int moment = 1; moment <= 4; moment++)
        {
            await player.Wait(0.4f);
            await player.Picture($"wiping-{moment}");
        }

        await player.Wait(1);
        player.Check("the wipers keep it clean", mask.WetnessAt(inSight) < 0.4f);
        // This point lies beyond the blades. That it stays wet while the other dries shows that
        // the wipers did it, and not an end of the rain.
        player.Check("but not its corner", mask.WetnessAt(new Vector2(0.65f, 0.5f)) > 0.9f);
        var quality = QualitySettingsManager.InitGO();
        quality.IsPlain = true;
        quality.Apply();
        await player.Picture("plain-look");
        // The full look is put back for the pictures that follow.
        quality.IsPlain = false;
        quality.Apply();
        await player.DriveAround(seconds: 3);
        await player.Picture("driving");
        await player.ChangeView(CameraMode.Exterior);
        await player.PictureFrom(
            player.Car.Transform.ToWorld(new Vector3(1.5f, 1.9f, 4)),
            player.Car.Transform.ToWorld(new Vector3(0, 1, 0.5f)),
            "outside"
        );
    }
}
