using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Engine.Tests;

/// <summary>What happened, in order.</summary>
internal sealed class Diary
{
    private readonly List<string> _lines = [];

    public void Write(string line) => _lines.Add(line);

    /// <summary>All that was written since the last call.</summary>
    public string Take()
    {
        string text = string.Join(' ', _lines);
        _lines.Clear();
        return text;
    }
}

/// <summary>A game without a window, whose errors fail the test unless it expects them.</summary>
internal sealed class TestGame : IDisposable
{
    private readonly List<LogEntry> _errors = [];

    public TestGame(GameOptions? options = null, Action<IServiceCollection>? configure = null)
    {
        Host = new GameHost(
            services =>
            {
                services.AddSingleton<Diary>();
                configure?.Invoke(services);
            },
            options
        );
        Host.Log.Written += entry =>
        {
            if (entry.Level == LogLevel.Error)
                _errors.Add(entry);
        };
    }

    public GameHost Host { get; }

    public World World => Host.World;

    public Diary Diary => Host.Get<Diary>();

    public void Frames(int count, float seconds = 0.02f)
    {
        for (int i = 0; i < count; i++)
            Host.Step(seconds);
    }

    public string TakeErrors()
    {
        string text = string.Join('\n', _errors.Select(error => error.Exception?.Message ?? error.Message));
        _errors.Clear();
        return text;
    }

    public void Dispose()
    {
        Host.Dispose();
        Assert.Equal("", TakeErrors());
    }
}

/// <summary>Writes each of its hooks into the diary, with the name of its object.</summary>
internal class Witness : Component
{
    [Inject]
    private Diary _diary;

    /// <summary>What to do within a hook, by the hook's name.</summary>
    public Dictionary<string, Action<Witness>> On { get; init; } = [];

    protected override void OnCreated() => Tell("created");

    protected override void OnEnabled() => Tell("enabled");

    protected override void OnStarted() => Tell("started");

    protected override void OnFixedStep() => Tell("fixed");

    protected override void OnFrame() => Tell("frame");

    protected override void OnLateFrame() => Tell("late");

    protected override void OnDisabled() => Tell("disabled");

    protected override void OnDestroyed() => Tell("destroyed");

    protected void Tell(string what)
    {
        _diary.Write($"{Object.Name}:{what}");
        On.GetValueOrDefault(what)?.Invoke(this);
    }
}
