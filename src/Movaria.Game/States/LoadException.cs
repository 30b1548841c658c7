namespace Movaria.Game.States;

/// <summary>Something is missing that the level can't do without.</summary>
public sealed class LoadException(string message) : Exception(message)
{
    /// <summary>The key of what the player is told in the garage.</summary>
    public string TextKey { get; init; } = "LOAD_FAILED";
}
