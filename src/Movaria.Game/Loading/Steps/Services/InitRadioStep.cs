using Movaria.Game.Audio;

namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Starts a song of the current station.</summary>
internal sealed class InitRadioStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        RadioManager.InstanceOrNull?.Play();
        return Task.CompletedTask;
    }
}
