namespace Movaria.Game.Loading;

/// <summary>One piece of building a level. A step that throws ends the load, and the player is taken to the garage.</summary>
internal interface ILoadSceneStep
{
    Task Run(LoadRun load);

    /// <summary>It may take as long as the player likes, and doesn't count as stuck.</summary>
    bool WaitsForPlayer => false;

    /// <summary>Comes before the first step of the run: work for other threads can go on beside the earlier steps.</summary>
    void BeginAhead(LoadRun load) { }
}
