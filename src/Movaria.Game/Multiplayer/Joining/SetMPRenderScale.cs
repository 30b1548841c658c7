using Movaria.Game.Loading;
using Movaria.Game.Options.Quality;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The chosen quality, as it is in sessions.</summary>
internal sealed class SetMPRenderScale : ILoadSceneStep
{
    public static void Apply(bool multiplayer)
    {
        var quality = QualitySettingsManager.InitGO();
        quality.IsMultiplayer = multiplayer;
        quality.Apply();
    }

    public Task Run(LoadRun load)
    {
        Apply(multiplayer: true);
        return Task.CompletedTask;
    }
}
