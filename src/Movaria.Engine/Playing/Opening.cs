namespace Movaria.Engine.Playing;

/// <summary>
/// A short cut straight into one scene, state or part, for <c>--open</c> and for plays. A class
/// <c>FreeRideOpening</c> is "free-ride".
/// </summary>
public abstract class Opening
{
    /// <summary>Ends when the thing is there to be played with.</summary>
    public abstract Task Open(GameHost game);
}
