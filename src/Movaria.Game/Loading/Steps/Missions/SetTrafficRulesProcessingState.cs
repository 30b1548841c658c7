namespace Movaria.Game.Loading.Steps.Missions;

/// <summary>Starts or stops the judging of traffic rules.</summary>
internal sealed class SetTrafficRulesProcessingState(bool state, bool clearRules) : EmptyStep
{
    public bool State => state;

    public bool ClearRules => clearRules;
}
