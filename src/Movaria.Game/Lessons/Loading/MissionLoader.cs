/*
 * Replaces the lesson in the map when LOAD_MISSION is published. LoadMission clears the spawn
 * point and starts LoadMissionAsync, whose task stays in Loading for whoever has to wait. That
 * method first cancels the running mission and removes its objects, then works out the new route
 * in the background. Only when the route is known does it build the rules, the lesson and its
 * decorations, and initialize the MissionManager.
 */
using Movaria.Game.City;
using Movaria.Game.City.Props;
using Movaria.Game.City.Respawn;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Navigation;
using Movaria.Game.Options;
using Movaria.Game.Rules;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Loading;

/// <summary>Puts one lesson into the map, in place of the one before.</summary>
public sealed class MissionLoader : Component
{
    [Inject]
    private Assets _assets;

    [Inject]
    private Dispatcher _dispatcher;

    [Inject]
    private LessonBuilder _builder;
    private SceneObject? _globalRules;
    private SceneObject? _currentMission;

    /// <summary>The last load. It fails if the lesson can't be built.</summary>
    public Task Loading { get; private set; } = Task.CompletedTask;

    /// <summary>The way of the lesson that is loaded.</summary>
    public LessonRoute? Route { get; private set; }

    public void LoadMission(MissionConfiguration? mission)
    {
        SpawningSystem.ClearSpawnPoint();
        Loading = LoadMissionAsync(mission);
    }

    protected override void OnCreated() => Listen(Topics.Mission.LOAD_MISSION, LoadMission);

    private async Task LoadMissionAsync(MissionConfiguration? mission)
    {
        // Thrown inside the async method, so the failure ends up in Loading and not with the
        // publisher of the topic.
        if (mission is null)
            throw new LoadException("MissionLoader: mission is null");

        // Even one that can't be broken off; and while its content is still there, as its events have things to put back.
        MissionManager.Instance.CanCancelMission = true;
        MissionManager.Instance.CancelCurrentMission();
        _globalRules.Alive?.DestroyNow();
        _currentMission.Alive?.DestroyNow();
        DynamicLoadrixManager.InstanceOrNull?.PutEverythingBack(alsoClearedCars: true);

        // Taken from the singletons before the work moves to the background, so that the lambda
        // doesn't ask for an Instance there.
        var (network, graph) = (CityMap.Instance.Network, PathFindingData.Instance.allWaypointNodesPlay);
        var route = await _dispatcher.InBackground(() => new LessonRoute(_assets.Read<LessonPlan>(mission.MissionReference), network, graph));
        // The loader may have been destroyed while the route was being computed; without this
        // check the lesson would be built below a dead object.
        UntilDestroyed.ThrowIfCancellationRequested();

        // Set before anything is built, so that objects created below can already read the new
        // way.
        Route = route;
        _globalRules = Object.SpawnChild(RulesFeature.GlobalRules);
        _currentMission = Object.AddChild(MapLoadableMissions.GetMissionId(mission.Place), lesson => _builder.Furnish(lesson, mission, route));
        Decorate(_currentMission, mission, route);
        MissionManager.Instance.Initialize();
    }

    private void Decorate(SceneObject lesson, MissionConfiguration mission, LessonRoute route)
    {
        int quality = LevelDetail.Current.Quality;
        foreach (var scenario in mission.BeautifyScenarios.Where(scenario => scenario.IsCompatibleWithQualityLevel(quality)))
        {
            // The try is around one scenario: a prop that fails costs the rest of its scenario,
            // while the props already spawned stay and the next scenarios still get their turn.
            try
            {
                foreach (var prop in scenario.BeautifyScenarios)
                    lesson.SpawnChild(prop.Template, prop.On(route));
            }
            catch (Exception failure)
            {
                Log.Error(failure, $"{mission.MissionReference}: a decoration is missing");
            }
        }
    }
}
