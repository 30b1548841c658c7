namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Puts the player's car and the traffic to sleep before their level goes.</summary>
internal sealed class DisableSystem : EmptyStep;
