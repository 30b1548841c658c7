namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Removes the player's car for a restart.</summary>
internal sealed class UnloadCarStep : EmptyStep;
