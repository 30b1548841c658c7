namespace Movaria.Game.Loading.Steps.Map;

/// <summary>Switches on what glows at night.</summary>
internal sealed class EnableEmissiveMaterialsStep : EmptyStep;
