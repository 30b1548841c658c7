using Movaria.Cars.Design;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Looks.Paint;
using Movaria.Game.Looks.Parts;

namespace Movaria.Game.Looks;

public static class FactoryCarParts
{
    /// <summary>A new record of the car as it leaves the factory: a part for every anchor, a paint for every surface.</summary>
    public static TuningData GetData(CarDesign car)
    {
        var data = new TuningData(car.Id) { PlateData = { PlateString = VehiclePlateController.DEFAULT_LICENSEPLATE_MSG } };
        data.PaintData.CarPartsColors.AddRange(PaintSurfaces.Of(car).Select(surface => surface.ToStored()));
        foreach (var kind in PartKind.All)
            data.CarPartCollection.AddPart(new CarPartData(kind, null).Data);
        return data;
    }
}
