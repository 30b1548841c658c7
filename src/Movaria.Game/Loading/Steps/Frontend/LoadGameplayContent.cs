/*
 * Loads the template first, so that a missing one ends the run with a LoadException before a spawn
 * point is awaited.
 */
using Movaria.Game.City.Respawn;
using Movaria.Game.Hud;
using Movaria.Game.States;

namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Brings the car holder and the HUD into the level.</summary>
internal sealed class LoadGameplayContent(string path) : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        using var template = await load.Assets.Load<Template>(path);
        if (template.Value is null)
            throw new LoadException($"Failed to load GameplayContainer {path}!");

        var spawnPoint = await SpawningSystem.WaitForValidSpawnPoint(load.Cancel);
        var container = load.World.Spawn(path).GetRequired<GameplayContainer>();
        container.CarHolder.Pose = spawnPoint.Pose;
        // The holder already stands at the spawn point here; LoadCarStep later takes it from
        // LevelManager and throws without a container.
        LevelManager.Instance.Initialize(container);
    }
}
