using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Unlocks;

namespace Movaria.Game.Progress;

public sealed class ProgressFeature : Feature
{
    public override void AddServices(IServiceCollection services) =>
        services
            .AddSingleton<TutorialsManager>()
            .AddSingleton<IScoreService, LocalScoreService>()
            .AddSingleton<IAchievementService, LocalAchievementService>()
            .AddSingleton<IUnlocksService>(provider => new UnlocksService(
                provider.GetRequiredService<Assets>().Get<UnlockablesConfig>(UnlockablesConfig.Address).Entries
            ));
}
