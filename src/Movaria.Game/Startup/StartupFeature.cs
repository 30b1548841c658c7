using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.Startup.Packs;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

internal sealed class StartupFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<IAssetPacks, MadePacks>();

    public override void AddAssets(Assets assets) => assets.Add<SceneBuilder>(SceneNames.BOOTSTRAP, BuildFirstScene);

    private static Task BuildFirstScene(Scene scene, CancellationToken cancel)
    {
        scene.Create("Bootstrap").Add<Bootstrap>();
        return Task.CompletedTask;
    }
}
