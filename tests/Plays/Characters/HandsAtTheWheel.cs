/*
 * Sets the wheel of a standing car to six positions in each of two views and takes a picture of
 * each; the pictures are the only result.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Characters;

/// <summary>The wheel from one end to the other, seen from the seat and from outside.</summary>
internal sealed class HandsAtTheWheel : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.SetOff("tumble", DayTime.Day);
        foreach (var view in (CameraMode[])[CameraMode.Interior, CameraMode.Exterior])
        {
            await player.ChangeView(view);
            // From the middle to full right and then across to the left, so the hands also make
            // the long way from 1 to -0.35.
            foreach (float steering in (float[])[0, 0.35f, 0.7f, 1, -0.35f, -1])
            {
                player.Work(steering, throttle: 0, brake: 0);
                await player.Wait(0.8f);
                await player.Picture($"{view}{steering}");
            }
        }
    }
}
