using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.OnFoot;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Characters;

/// <summary>Out of the car, along the street and over it, far away, back by taxi, and on.</summary>
internal sealed class OnFoot : Play
{
    public override async Task Run(Player player)
    {
        await player.SetOff("tumble", DayTime.Day);
        await player.Picture("at-the-wheel");
        var feet = player.Game.World.Find<FreeRideEnterExit>()!;
        await player.Press(DrivingAction.GetInOrOut);
        player.Check("he is out of the car", feet.IsOutside);
        await player.Wait(1.2f);
        await player.Picture("beside-the-car");
        foreach (var (key, seconds) in new[] { (Key.W, 0.5f), (Key.W, 3f), (Key.D, 2f), (Key.A, 2f), (Key.S, 1f) })
        {
            player.Hold(key);
            await player.Wait(seconds);
            await player.Picture($"{key}-{seconds}");
            player.Release(key);
            await player.Wait(0.4f);
        }
    }
}
