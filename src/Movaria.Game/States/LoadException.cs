namespace Movaria.Game.States;

/// <summary>Something is missing that the level can't do without.</summary>
public sealed class LoadException(string message) : Exception(message);
