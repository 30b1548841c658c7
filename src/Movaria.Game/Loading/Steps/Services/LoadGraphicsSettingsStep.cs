using Movaria.Game.Options.Quality;

namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Applies the saved quality and picture effects.</summary>
internal sealed class LoadGraphicsSettingsStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        QualitySettingsManager.InitGO().Apply();
        return Task.CompletedTask;
    }
}
