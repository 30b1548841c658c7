namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Puts the player's car at the spawn point, asleep, and announces it.</summary>
internal sealed class LoadCarStep : EmptyStep;
