using Movaria.Game.Driving.Resources;

namespace Movaria.Game.Hud.Services;

/// <summary>Sells a wash.</summary>
public sealed class CarWashPanel : ServicePanel
{
    public const int CARWASH_COST = 1000;

    public void OnCarWashReached()
    {
        if (!CarWashPOI.IsAnyWashing)
            Open();
    }

    protected override Element Build()
    {
        float clean = 1 - (DirtManager.InstanceOrNull?.GetDirtLevel() ?? 0);
        var wash = new ServiceOffer("Wash", Symbol.CarWash, CARWASH_COST, clean, "city/car-wash", "wash", CarWashPOI.WashLocalCar);
        return Frame("SERVICE_WASH_TITLE", wash, wash);
    }
}
