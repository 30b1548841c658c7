using Movaria.Game.Loading;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>Takes a tiny photograph behind the loading screen. The first real one would else wait for shaders and textures.</summary>
internal sealed class RehearsePhotographStep : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        if (load.World.Find<PhotoStudioPictureTaker>() is { } taker)
            (await taker.CaptureRenderTexture(64, 36)).Dispose();
    }
}
