using System.Diagnostics;
using Movaria.Game.Core;

namespace Movaria.Game.Startup;

/// <summary>Turns an empty process into a running game, step by step, and hands over to the state machine.</summary>
public sealed partial class Bootstrap : Component
{
    private readonly Stopwatch _watch = new();

    [Inject]
    private GameHost _game;

    /// <summary>Otherwise <see cref="StartGame"/> is left to somebody who asks the player something first.</summary>
    public bool StartsGame { get; init; } = true;

    /// <summary>Ends when the state machine exists; fails if something is missing that the game can't do without.</summary>
    public Task Finished { get; private set; } = Task.CompletedTask;

    protected override void OnCreated() => Finished = BootstrapGame();

    private async Task BootstrapGame()
    {
        using var busy = _game.Busy.Take();
        var sinceFrame = Stopwatch.StartNew();
        var brought = Feature.FindAll<IStartSteps>(typeof(Bootstrap).Assembly).SelectMany(folder => folder.Steps);
        foreach (var step in OwnSteps.Concat(brought).OrderBy(step => step.Place))
        {
            // The first state begins when the player wants it to.
            if (step.Place == StartPlace.FirstState)
                busy.Dispose();
            try
            {
                await step.Run(_game);
            }
            catch (Exception failure) when (step.IsOptional && failure is not OperationCanceledException)
            {
                Log.Error(failure, $"[Bootstrap] {step.Place} failed; the game starts without it");
            }

            // Most steps take no time, so they share a frame; but the window must go on answering.
            if (sinceFrame.ElapsedMilliseconds < 30 || _game.Dispatcher.IsInLockstep)
                continue;
            await Wait.NextFrame();
            sinceFrame.Restart();
        }
    }
}
