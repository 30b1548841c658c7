/*
 * Opens a free ride at sunset, lets the scripted driver tour the city for a minute, then judges
 * him by the metres he made, his worst offset from the lane and the knocks counted meanwhile. The
 * drive runs as a task of its own while the loop takes notes and pictures beside it.
 */
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.States;

namespace Movaria.Plays.Driving;

/// <summary>A minute through the city in the evening sun, by the rules.</summary>
internal sealed class FirstDrive : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Sunset }.Open(player.Game);
        var car = player.Car;
        int knocks = 0;
        car.Collided += _ => knocks++;
        await player.GetReadyToDrive(lights: true);
        await player.Picture("ready");

        var driver = player.Tour(metres: 2000);
        var driving = driver.Drive(seconds: 60);
        // Samples fall at 8, 16 and so on up to 56 s, so the last seconds of the drive pass in the
        // await below.
        for (int seconds = 8; seconds < 60; seconds += 8)
        {
            await player.Wait(8);
            player.Note($"{seconds} s: {driver.Along:0} m, {car.SpeedKmh:0} km/h in gear {car.Transmission.Gear}, minding \"{driver.Minding}\"");
            await player.Picture($"after-{seconds}-s");
        }

        await driving;
        await player.Stop();
        player.Check($"it has got somewhere ({driver.Along:0} m)", driver.Along > 60);
        player.Check($"it has kept its lane ({driver.WorstOffset:0.00} m off at most)", driver.WorstOffset < 1);
        player.Check("it has hit nothing", knocks == 0);
        await player.Press(DrivingAction.Engine);
        await player.Until("the engine stops", () => !car.Engine.IsRunning);
    }
}
