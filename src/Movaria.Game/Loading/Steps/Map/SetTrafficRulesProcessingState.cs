/*
 * Passes the switch on to TrafficRulesManager and does nothing where there is none. The clearRules
 * flag counts only when stopping; with state true it is ignored.
 */
using Movaria.Game.Rules;

namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Starts or stops the judging of traffic rules.</summary>
internal sealed class SetTrafficRulesProcessingState(bool state, bool clearRules) : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        if (state)
            TrafficRulesManager.InstanceOrNull?.StartProcessingRules();
        else
            TrafficRulesManager.InstanceOrNull?.StopProcessingRules(clearRules);
        return Task.CompletedTask;
    }
}
