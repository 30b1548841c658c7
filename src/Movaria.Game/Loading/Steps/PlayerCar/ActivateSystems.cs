namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Wakes the player's car and the traffic.</summary>
internal sealed class ActivateSystems : EmptyStep;
