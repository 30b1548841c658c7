namespace Movaria.Game.Loading.Steps.Minimaps;

/// <summary>Starts every minimap of the level.</summary>
internal sealed class InitMinimapsStep : EmptyStep;
