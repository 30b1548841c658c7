namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Brings the car holder and the HUD into the level.</summary>
internal sealed class LoadGameplayContent : EmptyStep;
