using Movaria.Game.Scenarios.Animals;
using Movaria.Game.Scenarios.Cars;
using Movaria.Game.Scenarios.Driving;
using Movaria.Game.Scenarios.Light;
using Movaria.Game.Scenarios.Sounds;
using Movaria.Game.States;

namespace Movaria.Game.Scenarios;

/// <summary>Scenes in which one part of the game can be tried alone. Only <c>--open</c> leads to them.</summary>
internal sealed class ScenariosFeature : Feature
{
    public override void AddAssets(Assets assets)
    {
        assets.Add<SceneBuilder>(AnimalsOpening.Scene, AnimalsOpening.Build);
        assets.Add<SceneBuilder>(AudioSampleOpening.Scene, AudioSampleOpening.Build);
        assets.Add<SceneBuilder>(SceneNames.LIGHT_TEST_SCENE, LightTestOpening.Build);
        assets.Add<SceneBuilder>(CarSelectionOpening.Scene, CarSelectionOpening.Build);
        assets.Add<SceneBuilder>(PlugAndPlayOpening.Scene, PlugAndPlayOpening.Build);
    }
}
