using Movaria.Game.City.Respawn;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Texts;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Announces that the player will be put back on the road, and asks for it a little later. Presses in between count for nothing.</summary>
public abstract class RespawnButton() : CarButton(DrivingAction.Respawn, Symbol.BackupRestore)
{
    protected const float DelayTime = 3;

    public bool IsCurrentlyTeleporting { get; private set; }

    protected override void Follow(VehicleController car) => View.Show(IsCurrentlyTeleporting ? Palette.Signal : null);

    protected void TryInvokeRespawn(float seconds, Action respawn)
    {
        if (IsCurrentlyTeleporting || !RespawnSystem.IsAllowed)
            return;
        string announcement = $"{Localized.Text("RESPAWN_IN")} {DelayTime} {Localized.Text("RESPAWN_SECONDS")}";
        Get<UINotification>()?.Show(announcement, isPositive: true, seconds: DelayTime);
        RespawnDelay(seconds, respawn).Forget();
    }

    private async Task RespawnDelay(float seconds, Action respawn)
    {
        IsCurrentlyTeleporting = true;
        try
        {
            await Wait.Seconds(seconds, UntilDestroyed);
            if (RespawnSystem.IsAllowed)
                respawn();
            // Until the picture is dark, the car rolls on.
            await Wait.Seconds(DelayTime - seconds, UntilDestroyed);
        }
        finally
        {
            IsCurrentlyTeleporting = false;
        }
    }
}
