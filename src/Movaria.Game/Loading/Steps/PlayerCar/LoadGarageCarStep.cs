namespace Movaria.Game.Loading.Steps.PlayerCar;

/// <summary>Puts the selected car on the garage's stand.</summary>
internal sealed class LoadGarageCarStep : EmptyStep;
