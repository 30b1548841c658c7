using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Cameras;

/// <summary>All six views in traffic, by day and by night, from a hatchback, a sports car, an SUV, a van and a bus.</summary>
internal sealed class EveryView : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (string car in (string[])["tumble", "sarissa", "highmere", "parcel", "metroline"])
        {
            foreach (var dayTime in (DayTime[])[DayTime.Day, DayTime.Night])
            {
                await player.SetOff(car, dayTime);
                var driving = player.DriveAround(seconds: 13);
                await player.Wait(3);
                foreach (var view in CameraWords.Views)
                {
                    await player.ChangeView(view);
                    await player.Wait(1);
                    await player.Picture($"{car}-{dayTime}-{view}");
                }

                await driving;
            }
        }
    }
}
