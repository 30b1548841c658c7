using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Online;
using Movaria.Game.Startup;

namespace Movaria.Game.Lessons;

internal sealed class LessonsStart : ModeStart
{
    public override void Configure(GameHost game, InitializationHandler configuration) =>
        game.Get<MissionsCatalog>().ApplyRemoteConfig(configuration.MissionEconomyRemoteConfig);

    public override void Run(GameHost game)
    {
        ProgressionMissionManager.InitGO();
        MissionsEconomyManager.InitGO();
    }
}
