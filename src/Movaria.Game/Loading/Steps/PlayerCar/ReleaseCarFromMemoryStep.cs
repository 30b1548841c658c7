namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Gives back what the last car was made from.</summary>
internal sealed class ReleaseCarFromMemoryStep : EmptyStep;
