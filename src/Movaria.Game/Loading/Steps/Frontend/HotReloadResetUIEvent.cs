/*
 * Only publishes a message, so the reset itself lies with its subscribers.
 */
namespace Movaria.Game.Loading.Steps.Frontend;

internal sealed class HotReloadResetUIEvent : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        load.Publish(Topics.Level.HOT_RELOAD_RESET_UI);
        return Task.CompletedTask;
    }
}
