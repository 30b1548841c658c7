using Movaria.Game.City;
using Movaria.Game.States;

namespace Movaria.Game.Startup.Packs;

public enum AssetPackStatus
{
    Unknown = 0,
    Pending = 1,
    Downloading = 2,
    Transferring = 3,
    Completed = 4,
    Failed = 5,
    Canceled = 6,
    WaitingForWifi = 7,
    NotInstalled = 8,
}

/// <param name="Size">In bytes; 0 while it isn't known.</param>
public readonly record struct AssetPackState(AssetPackStatus Status, float Progress = 0, long Size = 0);

/// <summary>Brings content that doesn't come with the game onto this machine.</summary>
public interface IAssetPacks
{
    /// <summary>Begins, or goes on after a failure. <see cref="StateOf"/> tells how it goes.</summary>
    void Fetch(string pack);

    AssetPackState StateOf(string pack);

    /// <summary>Asks the player whether it may cost mobile data.</summary>
    Task<bool> AskForMobileData();
}

/// <summary>The packs by name.</summary>
public static class PADUtils
{
    public const string CustomFastFollow = "CustomFastFollow",
        CustomOnDemand = "CustomOnDemand";

    private static readonly string[] CUSTOM_ASSET_PACKS = [CustomFastFollow, CustomOnDemand];

    public static int NumberOfAssetPacks => CUSTOM_ASSET_PACKS.Length;

    public static IReadOnlyList<string> GetCustomAssetPacks() => CUSTOM_ASSET_PACKS;

    public static bool AllContentIsReady(IAssetPacks packs) =>
        Array.TrueForAll(CUSTOM_ASSET_PACKS, pack => packs.StateOf(pack).Status == AssetPackStatus.Completed);
}

/// <summary>
/// Nothing is downloaded: the packs are what the game makes once on each machine and keeps there. The first is the texture
/// of everything, from asphalt to leather; the second the town of the first drive.
/// </summary>
internal sealed class MadePacks(RendererMaker renderer, MapMaker maps) : IAssetPacks
{
    private readonly Dictionary<string, Task> _making = [];

    public void Fetch(string pack)
    {
        if (_making.GetValueOrDefault(pack) is null or { IsFaulted: true })
            _making[pack] = pack == PADUtils.CustomFastFollow ? renderer.Prepare() : maps.Get(SceneNames.TUTORIAL);
    }

    public AssetPackState StateOf(string pack)
    {
        var status = _making.GetValueOrDefault(pack) switch
        {
            null => AssetPackStatus.NotInstalled,
            { IsFaulted: true } => AssetPackStatus.Failed,
            { IsCompleted: true } => AssetPackStatus.Completed,
            _ => AssetPackStatus.Transferring,
        };
        if (pack != PADUtils.CustomFastFollow)
            return new(status, status == AssetPackStatus.Completed ? 1 : 0);

        var (share, bytes) = renderer.PaintedSurfaces;
        // From there on they go to the graphics card, as at every start.
        return new(share >= 1 && status == AssetPackStatus.Transferring ? AssetPackStatus.Completed : status, share, bytes);
    }

    public Task<bool> AskForMobileData() => Task.FromResult(true);
}
