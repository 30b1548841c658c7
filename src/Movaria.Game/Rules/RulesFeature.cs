using Movaria.Game.City;
using Movaria.Game.City.Rails;
using Movaria.Game.Rules.Junctions;

namespace Movaria.Game.Rules;

/// <summary>The examiner of a lesson: made anew at each start, so that nothing is held over from the run before.</summary>
internal sealed class RulesFeature : Feature
{
    /// <summary>The address of the template that holds all global rules and those of the junctions.</summary>
    public const string GlobalRules = "rules/global";

    public override void AddAssets(Assets assets) => assets.Add<Template>(GlobalRules, Furnish);

    private static void Furnish(SceneObject rules)
    {
        rules.Add(new TrafficRulesManager());
        foreach (var rule in FindAll<IGlobalRule>(typeof(RulesFeature).Assembly).Cast<TrafficRule>())
            rules.AddChild(rule.GetType().Name).Add(rule);
        var signs = FindAll<JunctionSign>(typeof(RulesFeature).Assembly);
        foreach (var junction in CityMap.InstanceOrNull?.Network.Junctions ?? [])
            JunctionZones.Furnish(rules, junction, signs);
        foreach (var crossing in GameHost.Current.World.FindAll<LevelCrossing>())
            LevelCrossingRule.LayOver(rules, crossing);
    }
}
