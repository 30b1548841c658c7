using Movaria.Engine.Window;

namespace Movaria.Engine.Playing;

public sealed partial class Player
{
    private readonly List<Player> _others = [];
    private (Func<GameHost> Create, TaskCompletionSource<Player> Done)? _newcomer;

    /// <summary>
    /// Starts another game beside this one; both go on in turn. It has the thread in common with this one, but nothing else,
    /// so whatever is meant for it is told by <see cref="Does"/>.
    /// </summary>
    public Task<Player> BringOther(Func<GameHost> createGame)
    {
        var done = new TaskCompletionSource<Player>();
        _newcomer = (createGame, done);
        return done.Task;
    }

    /// <summary>This player's game stands still, as on a slow machine, while the others go on.</summary>
    public bool IsHeldUp { get; set; }

    /// <summary>Runs a script in this player's game, and comes back with its end.</summary>
    public Task Does(Func<Player, Task> script)
    {
        var done = new TaskCompletionSource();
        game.Dispatcher.Post(_ => Run().Forget(), null);
        return done.Task;

        async Task Run()
        {
            try
            {
                await script(this);
                done.SetResult();
            }
            catch (Exception e)
            {
                done.SetException(e);
            }
        }
    }

    /// <summary>Between two frames of this game.</summary>
    internal void StepOthers(Action<LogEntry> hear)
    {
        if (_newcomer is { } newcomer)
        {
            _newcomer = null;
            var other = new Player(newcomer.Create(), report, $"{playName}-{_others.Count + 2}", pictureFolder);
            var display = other.Game.Get<Display>();
            display.IsEverSeen = pictureFolder is not null && display.Kind != DisplayKind.None;
            other.Game.Log.Written += hear;
            _others.Add(other);
            newcomer.Done.SetResult(other);
        }

        foreach (var other in _others.Where(other => !other.IsHeldUp))
        {
            other.Game.Get<Display>().DrawHere();
            other.Game.Step(FrameSeconds);
        }

        if (_others.Count > 0)
            game.Get<Display>().DrawHere();
    }

    internal void EndOthers(Action<LogEntry> hear)
    {
        foreach (var other in _others)
        {
            other.Game.Log.Written -= hear;
            other.Game.Get<Display>().DrawHere();
            other.Game.Dispose();
        }

        if (_others.Count > 0)
            game.Get<Display>().DrawHere();
    }
}
