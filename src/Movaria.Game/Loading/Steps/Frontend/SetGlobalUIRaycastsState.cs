/*
 * The flag is fixed when the list is built, so blocking input and allowing it again take two
 * instances of this step.
 */
using Movaria.Game.Core;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Lets the interface take input, or blocks it.</summary>
internal sealed class SetGlobalUIRaycastsState(bool targetState) : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (targetState)
            RaycastHandler.Instance.EnableGlobalRaycast();
        else
            RaycastHandler.Instance.DisableGlobalRaycast();
        return Task.CompletedTask;
    }
}
