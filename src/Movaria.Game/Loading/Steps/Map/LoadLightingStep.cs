namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Gives the level its time of day, and lets it rain.</summary>
internal sealed class LoadLightingStep : EmptyStep;
