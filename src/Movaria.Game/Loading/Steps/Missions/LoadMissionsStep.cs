namespace Movaria.Game.Loading.Steps.Missions;

/// <summary>Asks for the configured mission, which sets the spawn point.</summary>
internal sealed class LoadMissionsStep : EmptyStep;
