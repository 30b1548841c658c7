using Movaria.City;
using Movaria.Game.Cameras;
using Movaria.Game.City;
using Movaria.Game.City.Weather;
using Movaria.Game.Driving;
using Movaria.Game.FreeRide;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Rendering;
using Movaria.Roads.Description;

namespace Movaria.Plays.City;

/// <summary>Through puddles, under cover and out again, and back into a dry garage.</summary>
internal sealed class RainyDay : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Rain }.Open(player.Game);
        var (sky, places) = (player.Game.Get<Renderer>().Environment, CityMap.Instance.Places);
        player.Check("the street is not silent", !(await player.Listen(1)).IsSilent);
        await player.GetReadyToDrive(lights: true);
        player.Check("it rains on a wet road", sky.RainDrops > 0 && sky.Wetness == 1 && player.Car.Wetness == 1);

        player.PutCarOn("d5-f5", .2f, speed: 14);
        player.Work(0, .4f, 0);
        await player.Wait(1);
        await player.Until("a puddle splashes", () => PuddleWaterEffectObjectPool.Instance.InUse > 0, atMost: 5);
        await player.Wait(.3f);
        await player.Picture("splash");
        await player.Stop(brake: 1);

        var tunnel = places.Zones.Where(zone => zone.Kind == ZoneKind.Tunnel).ToList();
        await Shelter("tunnel", (tunnel[tunnel.Count / 2].Centre - Vector3.UnitY * 2.8f, tunnel[tunnel.Count / 2].Heading));
        await Shelter("fuel-station", places.Services.First(lot => lot.Place.Kind == ServiceKind.Fuel).Bay);

        player.PutCarOn("c5-d5", .2f);
        await player.Until("it rains again in the open", () => RainManager.Instance.Density == 1, atMost: 2);
        player.FrameSeconds = 1 / 25f;
        await player.Until("lightning strikes", () => sky.Flash > 0, atMost: 50);
        await player.Picture("lightning");
        CameraData.Instance.SetCameraMode(CameraMode.Interior);
        await player.Wait(1.5f);
        await player.Picture("inside");

        await player.Open<GarageOpening>();
        player.Check("the garage is dry", RainManager.InstanceOrNull is null && sky is { RainDrops: 0, Wetness: 0, Flash: 0 });

        async Task Shelter(string name, (Vector3 Position, Vector3 Heading) place)
        {
            player.PutCar(place.Position + Vector3.UnitY * .2f, place.Heading);
            await player.Wait(1);
            player.Check($"no rain falls in the {name}", sky.RainDrops == 0);
            if (player.Sees("CloseService"))
                await player.Click("CloseService");
            await player.Wait(.5f);
            await player.Picture(name);
        }
    }
}
