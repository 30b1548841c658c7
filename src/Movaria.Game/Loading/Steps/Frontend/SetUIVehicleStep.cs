namespace Movaria.Game.Loading.Steps.Frontend;

/// <summary>Hands the player's car to the HUD.</summary>
internal sealed class SetUIVehicleStep : EmptyStep;
