namespace Movaria.Engine.Playing;

/// <summary>
/// A script that plays the real game as a person would. A class <c>FirstDrive</c> is the play "first-drive".
/// </summary>
public abstract class Play
{
    /// <summary>Seconds on the game's clock after which the play has failed.</summary>
    public virtual float TimeLimit => 300;

    /// <summary>Whether CI plays it. Hours of driving are for people to start.</summary>
    public virtual bool RunsInCi => true;

    /// <summary>Whether the play starts sounds that nobody is meant to hear; otherwise silence fails it.</summary>
    public virtual bool IsSilent => false;

    /// <summary>Whether it quits the game on purpose; it may then go on to look at what is left.</summary>
    public virtual bool Quits => false;

    /// <summary>Whether the play meets intro, consent, tutorial and the day's popups (<see cref="GameOptions.GreetsPlayer"/>).</summary>
    public virtual bool IsGreeted => false;

    /// <summary>Whether a second of the play lasts a real one: for what goes on outside the game, such as a server.</summary>
    public virtual bool KeepsRealTime => false;

    /// <summary>Whether every frame is drawn, also offscreen and without pictures to keep, where otherwise none is.</summary>
    public virtual bool DrawsEveryFrame => false;

    /// <summary>The script for a second game, which is started on the same saves, and a day later, when the first has ended.</summary>
    public virtual Func<Player, Task>? NextDay => null;

    /// <summary>The same for several days, each with a game of its own.</summary>
    public virtual IReadOnlyList<Func<Player, Task>> NextDays => NextDay is { } nextDay ? [nextDay] : [];

    public abstract Task Run(Player player);
}
