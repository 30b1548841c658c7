using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Rules;

internal sealed class RulesFeature : Feature
{
    public override void AddAssets(Assets assets) => assets.Add<Template>(MapLoadableMissions.GlobalRules, _ => { });
}
