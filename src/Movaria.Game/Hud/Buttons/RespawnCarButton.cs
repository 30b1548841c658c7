using Movaria.Game.Cameras;
using Movaria.Game.Driving;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Has the car put back on the road.</summary>
public sealed class RespawnCarButton : RespawnButton
{
    public void RespawnCar()
    {
        if (Hud.Vehicle is { } car)
            TryInvokeRespawn(DelayTime - Curtain.ClosingSeconds, () => Respawn(car));
    }

    protected override void OnPressed(VehicleController car) => RespawnCar();

    // After a restart there is another car, which asked for nothing; and whoever has got out wants his to wait for him.
    private void Respawn(VehicleController car)
    {
        if (car.IsAlive && !Hud.IsOnFoot)
            car.Object.GetInChildren<Curtain>()!.Around(() => Publish(Topics.Respawn.RESPAWN_CAR));
    }
}
