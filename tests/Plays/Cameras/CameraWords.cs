using Movaria.Game.Cameras;
using Movaria.Game.Cockpit;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.FreeRide;
using Movaria.Game.Options;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Cameras;

internal static class CameraWords
{
    public static readonly CameraMode[] Views = Enum.GetValues<CameraMode>()[..^1];

    /// <summary>Presses the camera key until the view is there.</summary>
    public static async Task ChangeView(this Player player, CameraMode view)
    {
        for (int presses = 0; presses < Views.Length && CameraData.Instance.CameraMode != view; presses++)
        {
            await player.Press(DrivingAction.Camera);
            await player.Wait(0.35f);
        }

        await player.Until($"the view is {view}", () => CameraData.Instance.CameraMode == view, atMost: 1);
    }

    /// <summary>At the first start the driver takes seconds to be made.</summary>
    public static Task SeeDriver(this Player player) =>
        player.Until("somebody sits at the wheel", () => player.Game.World.Find<CharacterPlacer>() is { IsReady: true }, atMost: 120);

    /// <summary>A free ride with the mirrors on, the driver in his seat and the engine running.</summary>
    public static async Task SetOff(this Player player, string car, DayTime dayTime)
    {
        await new FreeRideOpening { Car = car, DayTime = dayTime }.Open(player.Game);
        SettingsManager.Instance.GetCurrentSettings().Mirror = 1;
        await player.SeeDriver();
        await player.GetReadyToDrive(lights: dayTime == DayTime.Night);
    }
}
