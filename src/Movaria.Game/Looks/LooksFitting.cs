using Movaria.Game.Cars;
using Movaria.Game.Driving;
using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Looks;

/// <summary>Lets every car wear parts, paint and a plate. Only the player's cars wear his saved look, and are changed by his hand.</summary>
internal sealed class LooksFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        var looks = car.GetRequired<CarLooks>();
        var variation = GameHost.Current.Get<CarsDatabase>().FindVariation(blueprint.VariationId)!;
        bool isEdited = role != CarRole.Other;
        var (paint, plate) = (
            car.Add(new VehiclePaintController(looks) { IsEdited = isEdited }),
            car.Add(new VehiclePlateController(looks) { IsEdited = isEdited })
        );
        car.Add<BaseCustomizableVehicle>(
            isEdited
                ? new CustomizableVehicle(variation)
                {
                    Looks = looks,
                    VehiclePaintController = paint,
                    VehiclePlateController = plate,
                }
                : new DressedVehicle(variation)
                {
                    Looks = looks,
                    VehiclePaintController = paint,
                    VehiclePlateController = plate,
                }
        );
    }
}
