using Movaria.Game.Driving.Resources;
using Movaria.Game.States;

namespace Movaria.Game.Hud.Services;

/// <summary>Sells a full tank and a whole car, anywhere. Opened by the player it stops the game; opened by a place it doesn't.</summary>
public sealed class CarRepairPanel : ServicePanel
{
    public const int REPAIR_COST = 250,
        REFUEL_COST = 250;

    private Need? _calledFor;

    private enum Need
    {
        Fuel,
        Repair,
    }

    protected override bool IsFreeInGarage => true;

    public void OpenForRepair() => OpenFor(Need.Repair);

    public void OpenForRefuel() => OpenFor(Need.Fuel);

    protected override void OnOpen()
    {
        if (_calledFor is null && GameStateManager.Mode is not { PausesTime: false })
            Time.Pause(UntilClosed);
    }

    protected override void OnClose() => _calledFor = null;

    protected override Element Build()
    {
        float fuel = FuelManager.InstanceOrNull?.GetResourceValue() ?? 1,
            health = DamageManager.InstanceOrNull?.GetResourceValue() ?? 1;
        var refuel =
            LevelManager.Instance.PlayerCar.Alive?.Spec.Engine.IsElectric == true
                ? new ServiceOffer("Charge", Symbol.EvStation, REFUEL_COST, fuel, "interface/fit-part", Item: null, Refuel)
                : new ServiceOffer("Refuel", Symbol.GasStation, REFUEL_COST, fuel, "city/fuel-nozzle", Item: null, Refuel);
        var repair = new ServiceOffer("Repair", Symbol.Wrench, REPAIR_COST, health, "city/repair", "repair", Repair);
        bool needsRepair = _calledFor is null ? health < fuel : _calledFor == Need.Repair;
        return Frame("SERVICE_TITLE", needsRepair ? repair : refuel, refuel, repair);
    }

    private static void Refuel() => FuelManager.InstanceOrNull?.TakeResource(1, positive: true);

    private static void Repair() => DamageManager.InstanceOrNull?.TakeResource(1, positive: true);

    private void OpenFor(Need need)
    {
        if (IsOpen)
            return;
        _calledFor = need;
        Open();
    }
}
