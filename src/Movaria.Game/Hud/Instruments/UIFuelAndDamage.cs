using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;

namespace Movaria.Game.Hud.Instruments;

/// <summary>What is left in the tank and of the car, under the speedometer. Cars in lessons have neither.</summary>
internal sealed class UIFuelAndDamage : HudPart
{
    private readonly ResourceMeter _fuel = new ResourceMeter(Symbol.GasStation).Named("FuelMeter").Wide(84),
        _health = new ResourceMeter(Symbol.Wrench).Named("DamageMeter").Wide(84);

    protected override void OnCreated() => Hud.Layout.Instruments.Add(new Row(14) { _fuel, _health }.Pin(Anchor.BottomRight, right: 10, bottom: 6));

    protected override void OnFrame(VehicleController car)
    {
        _fuel.Show(car.Get<FuelManager>()?.GetResourceValue());
        _health.Show(car.Get<DamageManager>()?.GetResourceValue());
    }
}
