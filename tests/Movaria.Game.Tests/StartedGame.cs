using System.Collections.Concurrent;
using Movaria.Game.FreeRide;
using Movaria.Game.Startup;

namespace Movaria.Game.Tests;

/// <summary>The whole game without a window, started as for a new player. Move it on with <c>Host.StepFor</c>.</summary>
internal sealed class StartedGame : IDisposable
{
    /// <param name="prepare">Runs before the start: the place to replace an asset or to listen.</param>
    public StartedGame(Opening opening, GameOptions? options = null, Action<GameHost>? prepare = null)
    {
        Host = GameSetup.Create(options);
        Host.Log.Written += Hear;
        prepare?.Invoke(Host);
        Host.Finish(opening.Open(Host));
    }

    public GameHost Host { get; }

    /// <summary>The warnings and errors that have been logged.</summary>
    public ConcurrentQueue<LogEntry> Complaints { get; } = [];

    public static StartedGame InGarage() => new(new GarageOpening());

    /// <summary>Builds the whole city, which takes seconds: do several things with one.</summary>
    public static StartedGame InFreeRide(string? car = null) => new(new FreeRideOpening { Car = car });

    public void Dispose() => Host.Dispose();

    private void Hear(LogEntry entry)
    {
        // The garbage collector tells every game of the process of a dropped task, whichever test has dropped it.
        if (entry.Level > LogLevel.Info && !entry.Message.StartsWith("A task that nobody waited for", StringComparison.Ordinal))
            Complaints.Enqueue(entry);
    }
}
