namespace Movaria.Game.Loading.Steps;

/// <summary>Keeps a place in the lists for something that is still to be built. It costs no frame.</summary>
internal abstract class EmptyStep : ILoadSceneStep
{
    public Task Run(LoadRun load) => Task.CompletedTask;
}
