using System.Runtime.CompilerServices;

namespace Movaria.Engine.Content;

public enum AssetStatus
{
    Loading,
    Ready,
    Failed,
    Released,
}

/// <summary>
/// One user's hold on an asset. Awaiting it never throws: look whether <see cref="Value"/> is there afterwards.
/// The asset is freed when its last handle is disposed; disposing twice is harmless.
/// </summary>
public sealed class AssetHandle<T> : IDisposable
    where T : class
{
    private readonly LoadedAsset _asset;
    private bool _isReleased;

    internal AssetHandle(LoadedAsset asset)
    {
        _asset = asset;
        asset.Users++;
    }

    public AssetStatus Status =>
        _isReleased ? AssetStatus.Released
        : !_asset.Loading.IsCompleted ? AssetStatus.Loading
        : _asset.Loading.IsCompletedSuccessfully ? AssetStatus.Ready
        : AssetStatus.Failed;

    /// <summary>The asset, or null while it is loading, when it failed and after its release.</summary>
    public T? Value => Status == AssetStatus.Ready ? (T)_asset.Loading.Result : null;

    /// <summary>Why it failed.</summary>
    public Exception? Error => _asset.Loading.Exception?.InnerException;

    internal bool IsShared => _asset.Users > 1;

    public TaskAwaiter<AssetHandle<T>> GetAwaiter() => Settled().GetAwaiter();

    public void Dispose()
    {
        if (_isReleased)
            return;

        _isReleased = true;
        _asset.Users--;
        if (_asset.Users == 0)
            _asset.Free();
    }

    private async Task<AssetHandle<T>> Settled()
    {
        await Task.WhenAny(_asset.Loading); // Unlike the load itself, this never throws.
        return this;
    }
}

/// <summary>An asset that is there or on its way, shared by all handles to it.</summary>
internal sealed class LoadedAsset(Task<object> loading, Action free)
{
    public Task<object> Loading => loading;

    public int Users { get; set; }

    public void Free() => free();
}

/// <summary>Ties an asset to the life of an object.</summary>
internal sealed class AssetUser : Component
{
    public AssetUser(IDisposable handle) => Own(handle);
}
