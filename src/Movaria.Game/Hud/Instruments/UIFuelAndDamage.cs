using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;

namespace Movaria.Game.Hud.Instruments;

/// <summary>What is left in the tank and of the car, on either side of the speedometer. Cars in lessons have neither.</summary>
internal sealed class UIFuelAndDamage : HudPart, IOnEveryHud
{
    private readonly ResourceMeter _fuel = new ResourceMeter(Symbol.GasStation, side: -1).Named("FuelMeter"),
        _health = new ResourceMeter(Symbol.Wrench, side: 1).Named("DamageMeter");

    public static void Repair() => DamageManager.InstanceOrNull?.UpdateResourceValue(1);

    public static void Refill() => FuelManager.InstanceOrNull?.UpdateResourceValue(1);

    protected override void OnCreated() => Hud.Layout.Dial.Holding(_fuel, _health);

    protected override void OnFrame(VehicleController car)
    {
        _fuel.Symbol = car.Spec.Engine.IsElectric ? Symbol.EvStation : Symbol.GasStation;
        _fuel.Show(car.Get<FuelManager>()?.GetResourceValue());
        _health.Show(car.Get<DamageManager>()?.GetResourceValue());
    }
}
