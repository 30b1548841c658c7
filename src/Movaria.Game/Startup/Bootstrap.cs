using System.Diagnostics;

namespace Movaria.Game.Startup;

/// <summary>Turns an empty process into a running game, step by step, and hands over to the state machine.</summary>
public sealed partial class Bootstrap : Component
{
    private readonly Stopwatch _watch = new();
    private readonly IReadOnlyList<ModeStart> _modes = Feature.FindAll<ModeStart>(typeof(Bootstrap).Assembly);

    [Inject]
    private GameHost _game;

    /// <summary>Ends when the state machine exists; fails if something is missing that the game can't do without.</summary>
    public Task Finished { get; private set; } = Task.CompletedTask;

    protected override void OnCreated() => Finished = BootstrapGame();

    private static Step Needed(string name, Func<Task> run) => new(name, IsNeeded: true, run);

    private static Step Needed(string name, Action run) => Needed(name, AsTask(run));

    /// <summary>If it fails, that is logged and the game starts without it.</summary>
    private static Step Optional(string name, Func<Task> run) => new(name, IsNeeded: false, run);

    private static Step Optional(string name, Action run) => Optional(name, AsTask(run));

    private static Func<Task> AsTask(Action run) =>
        () =>
        {
            run();
            return Task.CompletedTask;
        };

    private async Task BootstrapGame()
    {
        using var busy = _game.Busy.Take();
        var sinceFrame = Stopwatch.StartNew();
        foreach (var step in Steps())
        {
            try
            {
                await step.Run();
            }
            catch (Exception failure) when (!step.IsNeeded && failure is not OperationCanceledException)
            {
                Log.Error(failure, $"[Bootstrap] {step.Name} failed; the game starts without it");
            }

            // Most steps take no time, so they share a frame; but the window must go on answering.
            if (sinceFrame.ElapsedMilliseconds < 30 || _game.Dispatcher.IsInLockstep)
                continue;
            await Wait.NextFrame();
            sinceFrame.Restart();
        }
    }

    private sealed record Step(string Name, bool IsNeeded, Func<Task> Run);
}
