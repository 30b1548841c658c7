using Movaria.Game.Cars;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Garage.Views;
using Movaria.Game.States;
using Movaria.Modelling;

namespace Movaria.Game.Garage;

/// <summary>
/// The turning stand under the car, with its shadow. Vans, lorries and buses don't fit into the hall: with them it
/// stands on the forecourt, and is wider. The camera follows it within the same frame.
/// </summary>
public sealed class GarageCarHolder : Component
{
    private GarageCarSpawner _spawner = null!;
    private SceneObject _wideStand = null!;
    private SceneObject? _shadow;

    public required ShowroomScene Showroom { get; init; }

    public required SceneObject PositionInsideGarage { get; init; }

    public required SceneObject PositionOutsideGarage { get; init; }

    public bool IsOutside => Showroom.IsOutside;

    public void AdjustPosition(string spawnedCarId)
    {
        if (CarsManager.Instance.GetCarRepo(spawnedCarId) is not { } car)
            return;
        AdjustPositionForCategory(car.GetCarCategory());
        _shadow.Alive?.DestroyNow();
        // Outside the sun throws one.
        _shadow = Showroom.IsOutside ? null : ShowroomScene.Show(Object, "Shadow", GroundShadow.Under(car.Design));
    }

    public void AdjustPositionForCategory(CarCategory carCategory) => MoveFor(carCategory.ToVehicleType());

    /// <summary>A car that stands there already counts more than the one that is expected.</summary>
    public void AdjustPositionForVehicleType(VehicleType vehicleType) => MoveFor(ResolveActiveCarCategory()?.ToVehicleType() ?? vehicleType);

    public CarCategory? ResolveActiveCarCategory() => CarsManager.Instance.GetCarRepo(_spawner.CurrentVehicleId)?.GetCarCategory();

    protected override void OnCreated()
    {
        MeshBuilder disc = new(),
            wide = new();
        disc.Ring("Stand", 0, Hall.StandRadius, 0);
        wide.Ring("Stand", Hall.StandRadius + Hall.RingWidth, Hall.WideStandRadius, .003f);
        wide.Ring("StandLight", Hall.WideStandRadius, Hall.WideStandRadius + Hall.RingWidth, .003f);
        ShowroomScene.Show(Object, "Disc", disc.Mesh);
        _wideStand = ShowroomScene.Show(Object, "WideDisc", wide.Mesh);
        _wideStand.Active = false;

        _spawner = Object.GetRequired<GarageCarSpawner>();
        _spawner.CarSpawned += AdjustPosition;
        Listen(Topics.Garage.ADJUST_POSITION_FOR_VEHICLE_TYPE, AdjustPositionForVehicleType);
    }

    private void MoveFor(VehicleType type)
    {
        bool isOutside = type != VehicleType.Car;
        var place = isOutside ? PositionOutsideGarage : PositionInsideGarage;
        if (Object.Parent == place)
            return;

        Object.SetParent(place, keepWorldPose: false);
        Showroom.IsOutside = _wideStand.Active = isOutside;
        GarageCameraController.InstanceOrNull?.Jump();
    }
}
