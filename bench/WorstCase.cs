namespace Movaria.Bench;

/// <summary>A named scene that costs much, and the figures it gives. A class <c>RushHour</c> is "rush-hour".</summary>
internal abstract class WorstCase
{
    public abstract void Run(Meter meter);
}
