using Movaria.Game.Cameras;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Texts;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Asks for the car to be put back on the road, after a short countdown.</summary>
public sealed class RespawnCarButton() : CarButton(DrivingAction.Respawn, Symbol.BackupRestore)
{
    private const float DelayTime = 3;

    public bool IsCurrentlyTeleporting { get; private set; }

    public void RespawnCar()
    {
        if (IsCurrentlyTeleporting || Hud.Vehicle is not { } car)
            return;
        Get<UINotification>()?.Show($"{Localized.Text("RESPAWN_IN")} {DelayTime} {Localized.Text("RESPAWN_SECONDS")}", isPositive: true);
        RespawnDelay(car).Forget();
    }

    protected override void OnPressed(VehicleController car) => RespawnCar();

    protected override void Follow(VehicleController car) => View.Show(IsCurrentlyTeleporting ? Palette.Signal : null);

    private async Task RespawnDelay(VehicleController car)
    {
        IsCurrentlyTeleporting = true;
        try
        {
            await Wait.Seconds(DelayTime - Curtain.ClosingSeconds, UntilDestroyed);
            // After a restart there is another car, which asked for nothing.
            if (car.IsAlive)
                car.Object.GetInChildren<Curtain>()!.Around(() => Publish(Topics.Respawn.RESPAWN_CAR));
        }
        finally
        {
            IsCurrentlyTeleporting = false;
        }
    }
}
