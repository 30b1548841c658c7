using System.Diagnostics;
using System.Globalization;
using Movaria.Game.Online;
using Movaria.Game.Saving;
using Movaria.Services;

namespace Movaria.Game.Scenarios.Online;

/// <param name="NtpMs">How long the answer took.</param>
public readonly record struct IterationResult(long NtpMs, bool NtpSuccess);

/// <summary>Asks the server for its time again and again, and writes into the log how far the game's clock is from it.</summary>
public sealed class TimeFetchComparator : Component
{
    [Inject]
    private InternetTime _internetTime;

    [Inject]
    private SocialModule _socialModule;

    [Inject]
    private TimeProvider _clock;

    private TimeSpan? _ahead;

    public bool RunOnStart { get; init; } = true;

    public int Iterations { get; init; } = 10;

    public float DelayBetweenIterationsSeconds { get; init; } = 1;

    /// <summary>Later iterations ask only if there has been no answer yet.</summary>
    public bool NtpForceResyncFirstOnly { get; init; } = true;

    public float NtpMaxWaitSeconds { get; init; } = 15;

    /// <returns>The summary.</returns>
    public async Task<string> RunComparisonAsync()
    {
        var durations = new List<long>(Iterations);
        int successes = 0;
        for (int i = 0; i < Iterations; i++)
        {
            var result = await RunSingleIterationAsync(i);
            durations.Add(result.NtpMs);
            successes += result.NtpSuccess ? 1 : 0;
            // The game's own clock answers at once.
            Log.Info(
                $"[Comparator] Iter {i + 1}/{Iterations}: NTP {(result.NtpSuccess ? "ok" : "fail")} {result.NtpMs}ms; Network (via provider): ok 0ms"
            );
            await Wait.RealSeconds(DelayBetweenIterationsSeconds, UntilDisabled);
        }

        double average = durations.Count == 0 ? double.NaN : durations.Average();
        // There is one server, and behind it nobody counts.
        string summary = string.Create(
            CultureInfo.InvariantCulture,
            $"""
            TimeFetchComparator Summary:
            - Iterations: {Iterations}
            - NTP successes: {successes}/{Iterations}, avg {average:F1} ms, min {durations.DefaultIfEmpty().Min()} ms, max {durations.DefaultIfEmpty().Max()} ms
            - Most used NTP: (unknown)
            - Source: {_socialModule.Cloud.GetType().Name}
            """
        );
        Log.Info(summary);
        return summary;
    }

    public async Task<IterationResult> RunSingleIterationAsync(int iterationIndex)
    {
        await Wait.NextFrame(UntilDisabled);
        var watch = Stopwatch.StartNew();
        if (!NtpForceResyncFirstOnly || iterationIndex < 1 || _ahead is null)
            Resynchronise().Forget();
        await Wait.Until(() => _ahead is not null, NtpMaxWaitSeconds, UntilDisabled);
        var result = new IterationResult(watch.ElapsedMilliseconds, _ahead is not null);

        var network = _ahead is { } ahead ? _clock.GetUtcNow().UtcDateTime + ahead : DateTime.MinValue;
        var provider = _internetTime.UtcNow;
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"""
                TimeFetchComparator Iteration:
                - NTP via {_socialModule.Cloud.GetType().Name}: {(result.NtpSuccess ? "Success" : "Fail")} in {result.NtpMs} ms; UTC: {network:O}
                - The measured time includes the wait before the server is asked
                - {nameof(InternetTime)} (no HTTP): Success in 0 ms; UTC: {provider:O}
                - Source difference: {(result.NtpSuccess ? $"{(network - provider).TotalSeconds:F3} s (NTP - Provider)" : "N/A")}
                """
            )
        );
        return result;
    }

    protected override void OnStarted()
    {
        if (RunOnStart)
            RunComparisonAsync().Forget();
    }

    private async Task Resynchronise()
    {
        _ahead = null;
        try
        {
            _ahead = await _socialModule.Cloud.CompareClocks(UntilDisabled);
        }
        catch (CallFailed e)
        {
            Log.Info($"[Comparator] {e.Message}");
        }
    }
}
