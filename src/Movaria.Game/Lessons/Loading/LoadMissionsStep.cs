/*
 * Finds or creates the MissionLoader, publishes the current mission and returns the loader's task.
 * Loading is read only after publishing, because LoadMission puts a new task there.
 */
using Movaria.Game.Loading;

namespace Movaria.Game.Lessons.Loading;

/// <summary>Asks for the configured mission, which sets the spawn point.</summary>
internal sealed class LoadMissionsStep : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        var loader = load.World.Find<MissionLoader>() ?? AddLoader(load.World.Create("Missions"));
        load.Publish(Topics.Mission.LOAD_MISSION, MissionUtils.GetMissionConfigFromCurrentGameState());
        return loader.Loading;
    }

    private static MissionLoader AddLoader(SceneObject missions)
    {
        missions.Add(new MissionManager());
        return missions.Add(new MissionLoader());
    }
}
