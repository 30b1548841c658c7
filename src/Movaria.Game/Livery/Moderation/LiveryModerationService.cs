using System.Runtime.InteropServices;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Livery.Moderation;

/// <summary>Has the livery of a car checked, before others get to see it.</summary>
public sealed class LiveryModerationService(
    LiveryModerationCheck.Request request,
    LiveryModerationSnapshotStore snapshots,
    ILoginModule login,
    PersistentDataManager saves,
    Messenger messenger,
    World world,
    Log log
)
{
    private const float StandLimit = 15;

    private readonly Dictionary<LiveryModerationMode, int> _requestsInFlight = [];

    /// <summary>A moderator may have blocked what was allowed, so each run of the game asks once more.</summary>
    private readonly HashSet<string> _asked = [];

    private LiveryModerationCacheDataHandler Verdicts => saves.GetDataHandler<LiveryModerationCacheDataHandler>();

    /// <summary>The back end is being asked.</summary>
    public bool IsRequestInFlight(LiveryModerationMode mode) => _requestsInFlight.GetValueOrDefault(mode) > 0;

    /// <summary>Checks the livery of the car that stands in the garage or in the studio.</summary>
    public async Task<LiveryModerationResult> CheckCurrentVehicleAsync(LiveryModerationMode mode, CancellationToken cancel = default)
    {
        // The garage may still be bringing back the player's car, after another one that he has looked at.
        await Wait.Until(() => world.Find<ICarStand>() is not { IsBusy: true }, StandLimit, cancel);
        return await CheckVehicleAsync(world.Find<LiveryTarget>(), mode, cancel);
    }

    /// <summary>Never fails: whatever goes wrong, there is no verdict then.</summary>
    public async Task<LiveryModerationResult> CheckVehicleAsync(LiveryTarget? car, LiveryModerationMode mode, CancellationToken cancel = default)
    {
        _requestsInFlight[mode] = _requestsInFlight.GetValueOrDefault(mode) + 1;
        try
        {
            return await Check(car, mode, cancel);
        }
        catch (Exception exception)
        {
            log.Error(exception, $"[LiveryModeration] Exception during moderation check: {exception.Message}");
            return LiveryModerationResult.Unavailable;
        }
        finally
        {
            _requestsInFlight[mode]--;
        }
    }

    private async Task<LiveryModerationResult> Check(LiveryTarget? checkedCar, LiveryModerationMode mode, CancellationToken cancel)
    {
        // The player may paint on while the back end thinks, so its verdict counts only if he comes with that livery.
        while (true)
        {
            if (checkedCar.Alive is not { } car)
            {
                log.Info("[LiveryModeration] Failed to resolve active LiveryTarget from known spawners");
                return LiveryModerationResult.NothingToCheck;
            }

            messenger.Publish(Topics.Customization.LIVERY_LEAVES);
            car.Save();
            if (await snapshots.Take(car) is not { IsEmpty: false } snapshot)
                return LiveryModerationResult.NothingToCheck;

            string key = $"{snapshot.LiveryFingerprint}|{snapshot.RenderFingerprint}";
            var known = Verdicts.Find(key);
            if (known is not null && (known.IsBlocked || _asked.Contains(key)))
                return known;

            if (await login.FindUser(cancel) is not { UserId: { Length: > 0 } user })
            {
                log.Warning($"[LiveryModeration] Unavailable: missing login user id for key={snapshot.LiveryKey}");
                return known ?? LiveryModerationResult.Unavailable;
            }

            _asked.Add(key);
            var response = await request.Call(Describe(snapshot, mode, user), cancel);
            var result = new LiveryModerationResult(response.HasFailed ? null : response.Status, response.DecisionId);
            if (result.IsUnavailable)
            {
                log.Warning($"[LiveryModeration] Unavailable: {response.Error ?? response.Status}");
                return known ?? result;
            }

            Verdicts.StoreEntry(key, result);
        }
    }

    private static LiveryModerationCheck.RequestData Describe(LiveryModerationSnapshot snapshot, LiveryModerationMode mode, string user) =>
        new()
        {
            UserId = user,
            Mode = mode == LiveryModerationMode.Photo ? "photo" : "multiplayer",
            LiveryId = snapshot.LiveryKey,
            LiveryFingerprint = snapshot.LiveryFingerprint,
            RenderFingerprint = snapshot.RenderFingerprint,
            RequestId = Guid.NewGuid().ToString("N"),
            AppVersion = DeviceInfo.Version,
            Platform = RuntimeInformation.RuntimeIdentifier,
            ImageBase64 = Convert.ToBase64String(snapshot.PreviewPngBytes!),
        };
}
