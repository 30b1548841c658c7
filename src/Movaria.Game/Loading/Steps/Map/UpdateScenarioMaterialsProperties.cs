namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Makes the surfaces fit the time of day and the rain.</summary>
internal sealed class UpdateScenarioMaterialsProperties : EmptyStep;
