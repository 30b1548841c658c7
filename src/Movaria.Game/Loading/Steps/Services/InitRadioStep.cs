namespace Movaria.Game.Loading.Steps.Services;

/// <summary>Starts a song of the current station.</summary>
internal sealed class InitRadioStep : EmptyStep;
