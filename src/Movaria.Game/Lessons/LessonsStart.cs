/*
 * Contributes the lessons' start steps: an optional one that hands the mission economy's remote
 * configuration to the catalogue, and two at the Modes place that set up the progression and
 * economy managers.
 */
using Movaria.Game.Core;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Online;

namespace Movaria.Game.Lessons;

internal sealed class LessonsStart : IStartSteps
{
    public IEnumerable<StartStep> Steps =>
        [
            new(StartPlace.RemoteConfiguration, TakeConfiguration) { IsOptional = true },
            new(StartPlace.Modes, _ => ProgressionMissionManager.InitGO()),
            new(StartPlace.Modes, _ => MissionsEconomyManager.InitGO()),
        ];

    private static void TakeConfiguration(GameHost game) =>
        game.Get<MissionsCatalog>().ApplyRemoteConfig(game.Get<InitializationHandler>().MissionEconomyRemoteConfig);
}
