/*
 * Fetches the packs in order and shows their progress until all are complete. DownloadAssetPacks
 * drives it: each pack is requested once per try, then its state is read every frame. A fault or
 * exception ends the try, and the same pack waits for the player's press on the button. Destroying
 * the component cancels the waiting. OnCreated must have run first, since the loop uses the
 * buttons made there.
 */
using Movaria.Game.Loading.LoadingScreen;
using Movaria.Game.Texts;

namespace Movaria.Game.Startup.Packs;

/// <summary>Shows how the packs get onto this machine, one after the other. It has done its work when the last one is there.</summary>
public sealed class UIDownloadAssetPacksScreen(IAssetPacks packs) : Component
{
    /// <summary>
    /// Both in seconds.
    /// </summary>
    private const float SHOW_WIFI_POPUP_DELAY = 45,
        UPDATE_DOWNLOAD_AMOUNT_DELAY = 0.2f;

    [Inject]
    private Strings _strings;

    private readonly LoadingView _view = new();
    private readonly Label _packProgress = new("", TypeScale.Heading, Palette.Mist),
        _amount = new("", TypeScale.Body, Palette.Mist);
    private Button _useMobileData = null!,
        _tryAgain = null!;
    /// <summary>
    /// So far back that the first wait for Wi-Fi asks at once.
    /// </summary>
    private double _lastTimeWifiPopupShown = -100_000,
        _nextAmountAt;
    private bool _showingWifiPopup;
    /// <summary>
    /// Made anew for each wait; a press while there is none does nothing.
    /// </summary>
    private TaskCompletionSource? _anotherTry;

    /// <summary>Ends when all packs are there.</summary>
    public async Task DownloadAssetPacks()
    {
        var names = PADUtils.GetCustomAssetPacks();
        for (int i = 0; i < names.Count; i++)
        {
            _packProgress.Text = $"{i + 1}/{PADUtils.NumberOfAssetPacks}";
            _amount.Text = "";
            // Lets the new pack show its amount without waiting for the last one's delay.
            _nextAmountAt = 0;
            while (!await TryDownloadAssetPack(names[i], i))
                await WaitForAnotherTry();
        }
    }

    public static string BytesToString(ulong byteCount)
    {
        string[] units = ["B", "KB", "MB", "GB", "TB", "PB", "EB"];
        if (byteCount == 0)
            return "0B";

        // 1,536 bytes give unit 1 and 1.5, so KB. The largest ulong gives 6, the last unit. Zero
        // has no logarithm and is answered above.
        int unit = (int)Math.Floor(Math.Log(byteCount, 1024));
        return $"{NumberFormatter.Format(byteCount / Math.Pow(1024, unit), "0.#")} {units[unit]}";
    }

    protected override void OnCreated()
    {
        _useMobileData = new Button(_strings.Get("USE_MOBILE_DATA")).Named("UseMobileData").OnClick(() => AskForMobileData().Forget());
        _tryAgain = new Button(_strings.Get("SAVE_TRY_AGAIN"), ButtonKind.Primary).Named("TryAgain").OnClick(() => _anotherTry?.TrySetResult());
        _useMobileData.Visible = _tryAgain.Visible = false;
        _view.Named("AssetPacks");
        _view.Add(
            new Column(Space.S) { _packProgress, _amount, _useMobileData, _tryAgain }
                .Packs(Align.End)
                .Pin(Anchor.BottomRight, right: Space.Page, bottom: 76)
        );
        Object.Add(new Screen { Content = _view, Depth = ScreenDepth.Loading });
    }

    private async Task<bool> TryDownloadAssetPack(string name, int index)
    {
        // Exceptions count as a failed try, but a cancellation passes through and ends the whole
        // download.
        try
        {
            return await DownloadAssetPack(name, index);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Log.Error(exception, $"Error while downloading asset packs: {exception.Message}");
            return false;
        }
    }

    /// <returns>False if the pack has not come.</returns>
    private async Task<bool> DownloadAssetPack(string name, int index)
    {
        packs.Fetch(name);
        while (true)
        {
            var state = packs.StateOf(name);
            // Comes before the checks, so that the final state is shown too.
            Show(state, index);
            string? fault = state.Status switch
            {
                AssetPackStatus.Unknown => $"Asset pack '{name}' is unavailable for this application.",
                AssetPackStatus.Failed => $"Failed to retrieve the state of asset pack '{name}'.",
                AssetPackStatus.Canceled => $"Cancelled asset pack download request '{name}'.",
                _ => null,
            };
            if (fault is not null)
            {
                Log.Error(fault);
                return false;
            }

            if (state.Status == AssetPackStatus.Completed)
                return true;
            // Asks again only after 45 s of further waiting. The loop stands still until the
            // answer comes.
            if (state.Status == AssetPackStatus.WaitingForWifi && Time.RealNow - _lastTimeWifiPopupShown > SHOW_WIFI_POPUP_DELAY)
                await AskForMobileData();
            await Wait.NextFrame(UntilDestroyed);
        }
    }

    private void Show(AssetPackState state, int index)
    {
        bool waits = state.Status == AssetPackStatus.WaitingForWifi;
        _useMobileData.Visible = waits;
        _view.Tip.Text = _strings.Get(waits ? "WAITING_FOR_WIFI" : "DOWNLOADING");
        // Each pack has an equal part of the bar: with two packs, half of the second makes (1 +
        // 0.5) / 2 = 0.75.
        _view.Bar.Reach((index + state.Progress) / PADUtils.NumberOfAssetPacks);
        // While the size is unknown the amount keeps its text; otherwise it changes at most five
        // times a second, so that it can be read.
        if (state.Size <= 0 || Time.RealNow < _nextAmountAt)
            return;

        _nextAmountAt = Time.RealNow + UPDATE_DOWNLOAD_AMOUNT_DELAY;
        _amount.Text = $"{BytesToString((ulong)(state.Progress * state.Size))} / {BytesToString((ulong)state.Size)}";
    }

    private async Task AskForMobileData()
    {
        // Both the loop and the button lead here, and only one question may be open.
        if (_showingWifiPopup)
            return;

        (_showingWifiPopup, _useMobileData.Enabled, _lastTimeWifiPopupShown) = (true, false, Time.RealNow);
        // After a yes the button stays disabled; after a no it can be pressed again.
        bool isAllowed = await packs.AskForMobileData();
        (_showingWifiPopup, _useMobileData.Enabled) = (false, !isAllowed);
    }

    private async Task WaitForAnotherTry()
    {
        // Must be new before the button shows: the last one is already completed and would end the
        // wait at once.
        _anotherTry = new TaskCompletionSource();
        _tryAgain.Visible = true;
        _view.Root?.Focus.Give(_tryAgain);
        await _anotherTry.Task.WaitAsync(UntilDestroyed);
        _tryAgain.Visible = false;
    }
}
