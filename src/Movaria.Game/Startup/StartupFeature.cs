using Movaria.Game.States;

namespace Movaria.Game.Startup;

internal sealed class StartupFeature : Feature
{
    public override void AddAssets(Assets assets) => assets.Add<SceneBuilder>(SceneNames.BOOTSTRAP, BuildFirstScene);

    private static Task BuildFirstScene(Scene scene, CancellationToken cancel)
    {
        scene.Create("Bootstrap").Add<Bootstrap>();
        return Task.CompletedTask;
    }
}
