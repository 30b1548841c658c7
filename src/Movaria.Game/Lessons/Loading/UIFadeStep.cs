/*
 * Starts the HUD's fade towards the target state and, unless it is instant, waits as long as the
 * fade takes in real seconds; cancelling the load cancels the wait.
 */
using Movaria.Game.Hud;
using Movaria.Game.Loading;

namespace Movaria.Game.Lessons.Loading;

/// <summary>Fades the HUD in or out.</summary>
internal sealed class UIFadeStep(bool targetState, bool instantly) : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        float seconds =
            instantly ? 0
            : targetState ? GUIFader.FadeInDuration
            : GUIFader.FadeOutDuration;
        if (targetState)
            GUIFader.FadeIn(seconds);
        else
            GUIFader.FadeOut(seconds);
        if (seconds > 0)
            await Wait.RealSeconds(seconds, load.Cancel);
    }
}
