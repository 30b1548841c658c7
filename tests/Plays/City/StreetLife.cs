using Movaria.City.Drawing;
using Movaria.Game.City;
using Movaria.Game.City.Ambient;
using Movaria.Game.City.Effects;
using Movaria.Game.FreeRide;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.City;

/// <summary>Pigeons, the helicopter, a tree and a parked car that are hit, and the boats.</summary>
internal sealed class StreetLife : Play
{
    public override async Task Run(Player player)
    {
        await new FreeRideOpening { DayTime = DayTime.Day }.Open(player.Game);
        var (world, map, car) = (player.Game.World, CityMap.Instance, player.Car.Transform);
        await player.Wait(1);
        player.Check("pigeons sit in the street", world.Find<Flock>() is { IsFlying: false });
        await player.Picture("pigeons");
        await player.GetReadyToDrive();
        player.Check("the engine startles them", world.Find<Flock>() is { IsFlying: true });
        await player.Picture("pigeons-fly");

        var helicopter = world.Find<HelicopterBehaviour>()!.Transform;
        await player.Wait(3);
        await player.Picture("helicopter-comes");
        await player.Until("the helicopter comes over", () => (helicopter.Position - car.Position with { Y = helicopter.Position.Y }).Length() < 60);
        await player.PictureFrom(helicopter.Position + new Vector3(16, -7, 12), helicopter.Position, "helicopter");

        player.PutCarOn("d5-f5", .3f);
        // Not beside a parked car, which would be in the way.
        await RunInto(prop => prop.Model.StartsWith("Tree", StringComparison.Ordinal) && !IsParkedBeside(prop), from: 4.5f);
        await player.Until("the tree sheds leaves", () => world.Find<TreeEffectObjectPool>()!.InUse > 0, atMost: 2);
        await player.Wait(1.2f);
        await player.Picture("leaves");

        player.PutCarOn("h9-i9", .3f);
        await RunInto(prop => prop.IsCar && prop.Shown.Visible, from: 5.5f);
        await player.Until("the parked car blinks", () => world.Find<ParkedCarAlarm>() is { IsLit: true }, atMost: 3);
        var alarmed = world.Find<ParkedCarAlarm>()!;
        await player.PictureFrom(Vector3.Transform(new Vector3(-2.5f, 2.5f, 7), alarmed.Car.Shown.Transform), alarmed.Transform.Position, "alarm");
        await player.Until("the alarm ends with its lamps off", () => !alarmed.IsAlive && !alarmed.IsLit, atMost: 15);

        await player.PictureFrom(new Vector3(-285, 24, 30), new Vector3(-292, 0, -70), "boats");

        bool IsParkedBeside(PlacedProp prop) =>
            map.Scene.Props.Any(other => other.IsCar && Vector3.Distance(other.Home.Translation, prop.Home.Translation) < 8);

        async Task RunInto(Func<PlacedProp, bool> fits, float from)
        {
            var target = map.Scene.Props.Where(fits).MinBy(prop => Vector3.Distance(prop.Home.Translation, car.Position))!.Home.Translation;
            var way = Vector3.Normalize(car.Forward + car.Right * MathF.Sign(car.ToLocal(target).X) * .8f);
            player.PutCar(target - way * from, way, speed: 8);
            await player.Wait(.1f);
        }
    }
}
