using Movaria.Engine.Playing;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Startup;

/// <summary>Takes the player through the garage into a mode.</summary>
public abstract class ModeOpening<T> : Opening
    where T : BaseGameState
{
    /// <summary>The id of any car, owned or not; without one the selected car.</summary>
    public string? Car { get; init; }

    public override async Task Open(GameHost game)
    {
        await new GarageOpening().Open(game);
        var states = GameStateManager.Instance;
        states.Plan = Prepare(states.Plan with { GivenCar = Car ?? "" });
        states.Enter<T>();
        await SceneLoaderManager.Settled();
        if (states.CurrentState is not T)
            throw new LoadException($"{typeof(T).Name} could not be entered; the log says why");
    }

    /// <summary>Says where the journey goes.</summary>
    protected abstract Journey Prepare(Journey plan);
}
