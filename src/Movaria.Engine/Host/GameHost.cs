using System.Diagnostics;
using Microsoft.Extensions.DependencyInjection;

namespace Movaria.Engine.Host;

/// <summary>
/// The running game. With a window call <see cref="Run"/>; a test calls <see cref="Step"/> and decides how much
/// time passes.
/// </summary>
public sealed class GameHost : IDisposable
{
    /// <summary>Told once, while everything still works: the moment to save.</summary>
    public static readonly Topic Quitting = new("game quitting");

    /// <summary>Whether the player has the window in front.</summary>
    public static readonly Topic<bool> FocusChanged = new("game focus changed");

    [ThreadStatic]
    private static GameHost? _current;

    private readonly ServiceProvider _services;
    private readonly ModuleEntry[] _modules;
    private readonly SynchronizationContext? _outerContext = SynchronizationContext.Current;
    private bool _isDisposed;

    public GameHost(Action<IServiceCollection>? configure = null, GameOptions? options = null)
    {
        options ??= new GameOptions();
        Log = new Log();
        Time = new Clock(options.FixedStep, options.LongestFrame);
        Dispatcher = new Dispatcher(Time, Log) { IsInLockstep = options.Repeats };
        MakeCurrent();

        var services = new ServiceCollection();
        services.AddSingleton(this);
        services.AddSingleton(options);
        services.AddSingleton(Log);
        services.AddSingleton(Time);
        services.AddSingleton(Dispatcher);
        if (options.Repeats)
            services.AddSingleton<ScriptedCalendar>().AddSingleton<TimeProvider>(provider => provider.GetRequiredService<ScriptedCalendar>());
        else
            services.AddSingleton(TimeProvider.System);
        services.AddSingleton<Chance>();
        services.AddSingleton<Messenger>();
        services.AddSingleton<Assets>();
        services.AddSingleton<PlayerFiles>();
        services.AddSingleton<Preferences>();
        services.AddSingleton<Strings>();
        services.AddSingleton(provider => new World(
            provider,
            Dispatcher,
            Time,
            Log,
            provider.GetRequiredService<Messenger>(),
            provider.GetRequiredService<Assets>()
        ));
        configure?.Invoke(services);

        // A service that can't be made is found now, not when a player first needs it.
        _services = services.BuildServiceProvider(new ServiceProviderOptions { ValidateOnBuild = true });
        World = Get<World>();
        _modules = [.. _services.GetServices<ModuleEntry>()];
        TaskScheduler.UnobservedTaskException += LogDroppedTask;
    }

    /// <summary>The game that runs on this thread. Tests run many side by side, each on its own.</summary>
    public static GameHost Current => _current ?? throw new InvalidOperationException("No game runs on this thread.");

    /// <summary>A service of the game on this thread, for callers that can do without either.</summary>
    public static T? Find<T>()
        where T : class => _current?._services.GetService<T>();

    public World World { get; }

    public Clock Time { get; }

    public Log Log { get; }

    public Dispatcher Dispatcher { get; }

    /// <summary>Pictures per second at most; 0 for no limit.</summary>
    public int FrameCap { get; set; }

    /// <summary>Whether the game goes on when its window is not in front.</summary>
    public bool RunInBackground { get; set; } = true;

    /// <summary>Held by work that must go on without focus all the same, such as loading a level. Other work makes way for it.</summary>
    public Holds Busy { get; } = new();

    /// <summary>Held while others count on this game, as in a session. It goes on without focus, but is no busier than usual.</summary>
    public Holds Awake { get; } = new();

    /// <summary>
    /// A level is being made behind the loading screen: frames follow each other without waiting for the screen, because
    /// each step of the work takes at least one.
    /// </summary>
    public bool IsHurried { get; internal set; }

    /// <summary>Set by the module that owns the window.</summary>
    public bool HasFocus
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Get<Messenger>().Publish(FocusChanged, value);
        }
    } = true;

    /// <summary>Whether the game waits for its window to come to the front again.</summary>
    public bool IsStandingStill => !HasFocus && !RunInBackground && !Busy.Any && !Awake.Any;

    /// <summary>The window was uncovered or resized: a game that stands still shows its picture once more.</summary>
    internal bool IsPictureLost { get; set; }

    public bool IsQuitting { get; private set; }

    /// <summary>Set by whoever wants to know what the frames cost.</summary>
    public FrameProfile? Profile { get; set; }

    /// <summary>What has ended the game, if it was not the player.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>Ends the game because it can't go on; the program then tells the player.</summary>
    public void Fail(Exception reason)
    {
        Log.Error(reason, "The game can't go on");
        Failure ??= reason;
        Quit();
    }

    public T Get<T>()
        where T : notnull => _services.GetRequiredService<T>();

    /// <summary>Ends <see cref="Run"/> after the current frame.</summary>
    public void Quit() => IsQuitting = true;

    /// <summary>Runs in real time until <see cref="Quit"/>.</summary>
    public void Run()
    {
        long last = Stopwatch.GetTimestamp();
        while (!IsQuitting)
        {
            long now = Stopwatch.GetTimestamp();
            float seconds = (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds;
            last = now;

            if (!IsStandingStill)
                Step(seconds);
            else if (IsPictureLost)
                Step(0);
            else
                Idle();

            if (FrameCap > 0 && !IsHurried)
                FrameLimit.Wait(now, 1.0 / FrameCap);
        }
    }

    /// <summary>One frame, in which so many real seconds have passed.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        MakeCurrent();
        Profile?.Begin();
        ForModules(static (module, _) => module.BeginFrame());
        Time.BeginFrame(seconds);
        Dispatcher.RunQueued();
        Profile?.Book("waits");

        if (Time.IsStepDue)
            ForModules(static (module, _) => module.BeforeFixedSteps());
        while (Time.IsStepDue)
        {
            Time.BeginStep();
            World.Life.FixedStep();
            Profile?.Book("fixed-step");
            ForModules(static (module, time) => module.FixedStep(time.Delta));
            Dispatcher.Waits.AfterFixedStep();
            Profile?.Book("waits");
        }

        Time.EndSteps();
        ForModules(static (module, time) => module.Interpolate(time.StepFraction));

        World.Life.Frame();
        Profile?.Book("frame-hooks");
        Dispatcher.Waits.AfterFrame();
        Dispatcher.RunQueued();
        Profile?.Book("waits");
        World.Life.LateFrame();
        Profile?.Book("late-hooks");

        ForModules(static (module, _) => module.PlaceCameras());
        ForModules(static (module, _) => module.Render());

        Dispatcher.Waits.AtEndOfFrame();
        World.Life.TearDownPending();
        Profile?.Book("waits");
        ForModules(static (module, _) => module.EndFrame());
        Dispatcher.CatchUp();
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        MakeCurrent();
        Get<Messenger>().Publish(Quitting);
        World.UnloadEverything();
        _services.Dispose();
        SynchronizationContext.SetSynchronizationContext(_outerContext);
        _current = null;
        TaskScheduler.UnobservedTaskException -= LogDroppedTask;
    }

    private void MakeCurrent()
    {
        _current = this;
        SynchronizationContext.SetSynchronizationContext(Dispatcher);
    }

    // Events must still arrive, or the window could never come back.
    private void Idle()
    {
        ForModules(static (module, _) => module.BeginFrame());
        Dispatcher.RunQueued();
        Thread.Sleep(10);
    }

    // Comes late, when the garbage collector finds the task, but no failure goes unheard.
    private void LogDroppedTask(object? sender, UnobservedTaskExceptionEventArgs dropped) =>
        Log.Error(dropped.Exception.GetBaseException(), "A task that nobody waited for has failed");

    private void ForModules(Action<FrameModule, Clock> call)
    {
        foreach (var entry in _modules)
        {
            try
            {
                call(entry.Module, Time);
            }
            catch (Exception exception)
            {
                Log.Error(exception, $"{entry.Name} failed");
                if (entry.HasFailedForGood(Time.Frame) && Failure is null)
                    Fail(exception);
            }

            Profile?.Book(entry.Name);
        }
    }
}
