using Movaria.Game.Scenarios.Sounds;

namespace Movaria.Game.Scenarios;

/// <summary>Scenes in which one part of the game can be tried alone. Only <c>--open</c> leads to them.</summary>
internal sealed class ScenariosFeature : Feature
{
    public override void AddAssets(Assets assets) => assets.Add<SceneBuilder>(AudioSampleOpening.Scene, AudioSampleOpening.Build);
}
