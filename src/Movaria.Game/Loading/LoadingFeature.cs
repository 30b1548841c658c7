/*
 * Registers the step runner and the garbage sweep as singletons, and gives two scene names their
 * builders. The transition scene is built empty; the loading screen scene gets one object, whose
 * controller makes the view itself once it is created.
 */
using Microsoft.Extensions.DependencyInjection;
using Movaria.Game.States;

namespace Movaria.Game.Loading;

internal sealed class LoadingFeature : Feature
{
    public override void AddServices(IServiceCollection services) => services.AddSingleton<StepRunner>().AddSingleton<GarbageSweep>();

    public override void AddAssets(Assets assets)
    {
        assets.Add<SceneBuilder>(SceneNames.TRANSITION_SCENE, static (_, _) => Task.CompletedTask);
        assets.Add<SceneBuilder>(SceneNames.LOADING_SCREEN_SCENE, BuildLoadingScreen);
    }

    private static Task BuildLoadingScreen(Scene scene, CancellationToken cancel)
    {
        scene.Create("LoadingScreen").Add<LoadingScreenController>();
        return Task.CompletedTask;
    }
}
