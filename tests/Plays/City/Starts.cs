using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.FreeRide;

namespace Movaria.Plays.City;

/// <summary>What a player sees first, at each place where a free ride may begin, and a lamp post that he meets.</summary>
internal sealed class Starts : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<FreeRideOpening>();
        await player.Game.Get<WalkerLooks>().Make();
        var map = CityMap.Instance;
        var car = map.Player!;
        foreach (var start in map.Places.Starts)
        {
            car.Teleport(start.Pose);
            await player.Wait(6);
            player.Check($"the car stands on {start.Road.Description.Id}", Vector3.Distance(car.Transform.Position, start.Position) < .2f);
            await player.Picture(start.Road.Description.Id);
        }

        var ahead = car.Transform.ToWorld(new Vector3(4, 0, 25));
        var lamp = map.Scene.Props.Where(prop => prop.Model is "Lamp" or "Lantern").MinBy(prop => Vector3.Distance(prop.Home.Translation, ahead))!;
        var way = Vector3.Normalize(car.Transform.Forward + car.Transform.Right * .5f);
        car.Teleport(Pose.Facing(lamp.Home.Translation - way * 4, way), speed: 11);
        await player.Wait(.7f);
        await player.Picture("lamp-post");
        player.Check("the lamp post gives way", lamp.Shown.Transform != lamp.Home);
    }
}
