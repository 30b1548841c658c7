using Movaria.Game.Online;

namespace Movaria.Game.Ads;

/// <summary>Fetches commercials for one unit: one at a time, and not again soon after a failure.</summary>
/// <param name="kind">What the log calls them.</param>
internal sealed class AdLoader(string name, string unit, IAdService service, Clock time, Action<string>? tell = null, string kind = "")
{
    private const double INTERSTITIAL_LOAD_FAIL_TIMEOUT = 45;

    private double _loadFailTime = -1000;

    public string Unit => unit;

    public string Name => name;

    public string Kind => kind;

    public bool Loading { get; private set; }

    /// <summary>What the last attempt has brought. While the next one runs, the commercial from before can still be shown.</summary>
    public bool Loaded { get; private set; }

    public async Task Load()
    {
        if (Loading || unit.Length == 0 || time.Now - _loadFailTime < INTERSTITIAL_LOAD_FAIL_TIMEOUT)
            return;

        Loading = true;
        FaultlogBreadcrumbs.SetAdLoading(name, true);
        bool isLoaded = false;
        try
        {
            isLoaded = await service.Load(unit);
        }
        finally
        {
            (Loading, Loaded) = (false, isLoaded);
            FaultlogBreadcrumbs.SetAdLoading(name, false);
            tell?.Invoke(Loaded ? $"{Kind} loaded" : $"{Kind} load failed: NoFill - there is none for \"{unit}\"");
            if (!Loaded)
                _loadFailTime = time.Now;
        }
    }
}
