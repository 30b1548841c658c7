/*
 * Keeps the tally of a play's checks and writes a line for each; the lock keeps a count and its
 * line together when several threads report, while notes pass without it and change no count.
 */
namespace Movaria.Engine.Playing;

/// <summary>Counts what a play has checked, and says it as it goes.</summary>
public sealed class PlayReport(TextWriter output)
{
    private readonly Lock _lock = new();

    public int Passed { get; private set; }

    public int Failed { get; private set; }

    public void Add(string what, bool holds)
    {
        lock (_lock)
        {
            if (holds)
                Passed++;
            else
                Failed++;
            output.WriteLine($"{(holds ? "ok    " : "FAILED")} {what}");
        }
    }

    public void Note(string line) => output.WriteLine($"       {line}");

    public override string ToString() => $"{Passed} passed, {Failed} failed";
}
