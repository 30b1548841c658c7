using Movaria.Game.FreeRide;
using Movaria.Game.Options.Quality;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.LiveryStudio;

namespace Movaria.Plays.Whole;

/// <summary>
/// A ride in the rain, the garage, the livery studio and another map, all in the plain look. Every frame is drawn: a graphics
/// driver may crash in one that nobody takes a picture of, such as the first after a loading screen.
/// </summary>
internal sealed class WithoutGraphicsCard : Play
{
    public override bool DrawsEveryFrame => true;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 15f;
        QualitySettingsManager.InitGO().IsPlain = true;
        await player.Open<StartOpening>();
        await See(player, "start");

        await Ride(player, LevelManager.DEFAULT_MAP_NAME, DayTime.Rain);
        await ComeHome(player, "garage");
        await player.Open<LiveryStudioOpening>();
        await See(player, "livery-studio");
        await Ride(player, "Chicago", DayTime.Night);
        await ComeHome(player, "garage-again");
    }

    private static async Task Ride(Player player, string map, DayTime dayTime)
    {
        await new FreeRideOpening { Map = map, DayTime = dayTime }.Open(player.Game);
        await player.GetReadyToDrive(lights: true);
        await player.DriveAround(seconds: 4);
        await See(player, map);
    }

    private static async Task ComeHome(Player player, string name)
    {
        await player.Open<GarageOpening>();
        await See(player, name);
    }

    private static async Task See(Player player, string name)
    {
        await player.Wait(0.5f);
        await player.Picture(name);
    }
}
