using Movaria.Game.Cars;
using Movaria.Game.Driving;
using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Looks;

/// <summary>Lets every car wear parts, paint and a plate.</summary>
internal sealed class LooksFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        var looks = car.GetRequired<CarLooks>();
        car.Add(
            new CustomizableVehicle(GameHost.Current.Get<CarsDatabase>().FindVariation(blueprint.VariationId)!)
            {
                Looks = looks,
                VehiclePaintController = car.Add(new VehiclePaintController(looks)),
                VehiclePlateController = car.Add(new VehiclePlateController(looks)),
            }
        );
    }
}
