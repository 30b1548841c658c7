using Movaria.Game.States;

namespace Movaria.Bench;

/// <summary>A named scene that costs much, and the figures it gives. A class <c>RushHour</c> is "rush-hour".</summary>
internal abstract class WorstCase
{
    /// <summary>What is asked for behind the name, as in "window-maps:Chicago,Madrid"; none for all maps.</summary>
    public string[] OnlyMaps { get; set; } = [];

    public abstract void Run(Meter meter);

    protected string[] MapsToVisit(GameHost game)
    {
        string[] all = [.. Maps.Others(game).Prepend(LevelManager.DEFAULT_MAP_NAME)];
        if (OnlyMaps.Except(all).FirstOrDefault() is { } unknown)
            throw new ArgumentException($"There is no map '{unknown}', only {string.Join(", ", all)}");
        return OnlyMaps.Length == 0 ? all : OnlyMaps;
    }
}
