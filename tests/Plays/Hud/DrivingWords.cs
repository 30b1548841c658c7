/*
 * Translates driving actions into keys and pad buttons through DrivingBinding and hands them to
 * the player's own Hold, Release and Press. A play written with actions therefore still works when
 * a binding changes.
 */
using Movaria.Game.Hud;
using Movaria.Game.Hud.Keys;
using Movaria.Game.States;

namespace Movaria.Plays.Hud;

/// <summary>Lets a play drive by the table of keys, so that it holds whatever the keys are.</summary>
internal static class DrivingWords
{
    /// <summary>
    /// Throws instead of returning null, so a play opened without a drive stops here with a clear
    /// message.
    /// </summary>
    public static UISinglePlayer Hud(this Player _) => LevelManager.Instance.UI.Alive ?? throw new PlayException("there is no driving HUD");

    public static void Hold(this Player player, DrivingAction action) => player.Hold(DrivingBinding.Of(action).Key);

    public static void Release(this Player player, DrivingAction action) => player.Release(DrivingBinding.Of(action).Key);

    public static Task Press(this Player player, DrivingAction action, float seconds = 0.05f) => player.Press(DrivingBinding.Of(action).Key, seconds);

    public static async Task PressOnPad(this Player player, DrivingAction action)
    {
        var pad = DrivingBinding.Of(action).Pad;
        // The modifier must be down before the button, or the press would count for the first
        // layer.
        if (pad.IsSecond)
            player.Hold(PadInput.Modifier);
        await player.Press(pad.Button ?? throw new PlayException($"{action} has no button"));
        // Released for first-layer actions too, so a modifier that the caller holds himself does
        // not outlast this call.
        player.Release(PadInput.Modifier);
    }
}
