using Movaria.Game.Cameras;

namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Takes the shared camera state back to its defaults.</summary>
internal sealed class ResetCameraDataStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        CameraData.Instance.ResetState();
        return Task.CompletedTask;
    }
}
