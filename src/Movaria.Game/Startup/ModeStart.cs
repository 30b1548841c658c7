using Movaria.Game.Online;

namespace Movaria.Game.Startup;

/// <summary>What a mode does when the game starts. It is found by being there; <c>Bootstrap.Steps</c> says when its turn comes.</summary>
public abstract class ModeStart
{
    /// <summary>Takes over its values. Where the file couldn't be read, they are the built-in ones.</summary>
    public virtual void Configure(GameHost game, InitializationHandler configuration) { }

    /// <summary>By now there are money, cars and what the player owns.</summary>
    public virtual void Run(GameHost game) { }
}
