using Movaria.Game.Driving;
using Movaria.Game.Hud.Buttons;

namespace Movaria.Game.OnFoot;

/// <summary>Has the player who is on foot put back on a road.</summary>
public sealed class RespawnCharacterButton : RespawnButton
{
    protected override bool WorksOnFoot => true;

    public void RespawnCharacter() => TryInvokeRespawn(DelayTime, Respawn);

    // In the car the same key is the car's.
    protected override void OnPressed(VehicleController car)
    {
        if (Hud.IsOnFoot)
            RespawnCharacter();
    }

    // He may have got in meanwhile.
    private void Respawn()
    {
        if (Hud.IsOnFoot)
            Publish(Topics.Respawn.RESPAWN_CHARACTER);
    }
}
