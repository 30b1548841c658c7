using Movaria.Engine.Window;
using Movaria.Game.Cars;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.City;

namespace Movaria.Plays.Lessons;

/// <summary>Photographs a vehicle of each type for <c>content/menus/vehicles</c>, where they are kept 1080 pixels high.</summary>
internal sealed class VehiclePictures : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        player.Game.Get<Display>().Resize(970, 1440);
        var cars = CarsManager.Instance;
        foreach (var type in Enum.GetValues<VehicleType>())
        {
            string id = cars.GetAllCars().Prepend(cars.GetStarterCar()).First(car => cars.GetVehicleType(car) == type);
            await new LessonOpening { VehicleType = type, Car = id }.Open(player.Game);
            await player.Wait(8);
            LevelManager.Instance.UI!.Hidden.Take();
            var car = LevelManager.Instance.PlayerCar!.Transform;
            var size = cars.GetCarRepo(id)!.Design.Size;
            float reach = 3 + size.Height * 2.1f + MathF.Max(0, size.Length - 6) * 0.7f;
            var nose = car.Position + car.Forward * size.Length * 0.2f;
            var eye = nose + (car.Forward * 0.88f * reach - car.Right * MathF.Min(0.5f * reach, 5)) + Vector3.UnitY * 1.3f;
            TrafficManager.Instance.ClearTrafficOnArea(eye, 25);
            await player.Wait(0.2f);
            await player.PictureFrom(eye, nose + Vector3.UnitY * size.Height * 0.15f, type.ToString(), fieldOfView: 51);
        }
    }
}
