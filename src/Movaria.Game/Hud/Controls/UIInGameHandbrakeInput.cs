using Movaria.Game.Driving.Controls;

namespace Movaria.Game.Hud.Controls;

public static class UIInGameHandbrakeInput
{
    /// <summary>A handbrake is on or off: held by hand, or left pulled.</summary>
    public static float Resolve(float controlSchemeHandbrakeValue, bool persistentHandbrakeToggle) =>
        persistentHandbrakeToggle || controlSchemeHandbrakeValue > 0 ? 1 : 0;
}
