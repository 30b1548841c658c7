using System.Collections.Concurrent;
using System.Text.Json;

namespace Movaria.Engine.Content;

/// <summary>
/// Everything that is loaded by address: templates, scenes, textures, sounds, data. What has no loader of its own
/// is read from <c>content/address.json</c>.
/// </summary>
public sealed class Assets(GameOptions options, Log log)
{
    private readonly Dictionary<(Type Type, string Address), LoadedAsset> _loaded = [];
    private readonly Dictionary<Type, Func<string, CancellationToken, Task<object>>> _loaders = [];
    private readonly ConcurrentDictionary<string, Exception> _leftOut = new();

    /// <summary>The data files that are damaged, and that the game does without.</summary>
    public IReadOnlyDictionary<string, Exception> LeftOut => _leftOut;

    /// <summary>Registers something that is always there: <c>assets.Add&lt;Template&gt;("props/lamp", Props.Lamp)</c>.</summary>
    public void Add<T>(string address, T asset)
        where T : class => _loaded[(typeof(T), address)] = KeepForever(Task.FromResult<object>(asset));

    /// <summary>
    /// Says how assets of one type are made from their address. Such assets are freed, and disposed if they can
    /// be, when nobody holds them any more.
    /// </summary>
    public void AddLoader<T>(Func<string, CancellationToken, Task<T>> load)
        where T : class => _loaders[typeof(T)] = async (address, cancel) => await load(address, cancel);

    /// <summary>Starts loading, or joins others who hold the same asset. Await the result, or poll its status.</summary>
    public AssetHandle<T> Load<T>(string address)
        where T : class
    {
        var key = (typeof(T), address);
        if (!_loaded.TryGetValue(key, out var asset))
        {
            asset = _loaders.TryGetValue(typeof(T), out var load) ? StartLoading(key, load) : KeepForever(ReadData<T>(address));
            // A failure is not remembered: the next one who asks has another try. Looking at it also
            // keeps it from being logged later as a task that nobody waited for.
            if (asset.Loading.Exception is null)
                _loaded[key] = asset;
        }

        return new AssetHandle<T>(asset);
    }

    /// <summary>
    /// An asset that must be there now: data, or what has been loaded before. Data is one shared object for the
    /// whole run; changes to it are seen by all and never saved.
    /// </summary>
    public T Get<T>(string address)
        where T : class
    {
        var handle = Load<T>(address);
        if (handle.Value is { } value)
        {
            // What nobody else holds is kept for the whole run: there is no one who could release it.
            if (handle.IsShared)
                handle.Dispose();
            return value;
        }

        var error = handle.Error;
        handle.Dispose();
        throw new InvalidOperationException($"{typeof(T).Name} \"{address}\": {error?.Message ?? "still loading, await Load first"}", error);
    }

    /// <summary>A data file, read anew and kept by nobody. Any thread may ask: large files are read in the background.</summary>
    public T Read<T>(string address)
    {
        try
        {
            return Json.Read<T>(BytesOf(address));
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{address}.json, entry {error.Path ?? "$"}: {error.Message}", error);
        }
        catch (IOException error)
        {
            throw new InvalidDataException($"{address}.json: {error.Message}", error);
        }
    }

    /// <summary>
    /// For a damaged file that concerns only one car, lesson or map: the others must go on without it. It is logged
    /// here, and the player is told. Any thread may call it.
    /// </summary>
    public void LeaveOut(string address, Exception fault)
    {
        if (_leftOut.TryAdd(address, fault))
            log.Error(fault, $"{address} is left out");
    }

    /// <summary>The addresses of all data files in a folder, sorted: a new car or lesson is found by being there.</summary>
    public IReadOnlyList<string> AddressesIn(string folder) => AddressesIn(folder, "json");

    /// <summary>The same for files of another kind.</summary>
    public IReadOnlyList<string> AddressesIn(string folder, string ending)
    {
        string path = Path.Combine(options.ContentFolder, folder);
        return Directory.Exists(path)
            ?
            [
                .. Directory
                    .GetFiles(path, $"*.{ending}")
                    .Select(file => $"{folder}/{Path.GetFileNameWithoutExtension(file)}")
                    .Order(StringComparer.Ordinal),
            ]
            : [];
    }

    internal static string NameIn(string address) => address[(address.LastIndexOf('/') + 1)..];

    private static LoadedAsset KeepForever(Task<object> loading) => new(loading, static () => { });

    private LoadedAsset StartLoading((Type Type, string Address) key, Func<string, CancellationToken, Task<object>> load)
    {
        var cancel = new CancellationTokenSource();
        var loading = load(key.Address, cancel.Token);
        LogFailure().Forget();
        return new LoadedAsset(loading, () => Free().Forget());

        async Task LogFailure()
        {
            await Task.WhenAny(loading);
            if (loading.Exception?.InnerException is { } error)
                log.Error(error, $"Asset \"{key.Address}\" could not be loaded");
        }

        async Task Free()
        {
            if (_loaded.TryGetValue(key, out var current) && current.Loading == loading)
                _loaded.Remove(key);

            // A load that is no longer wanted may come to its end all the same.
            cancel.Cancel();
            await Task.WhenAny(loading);
            if (loading.IsCompletedSuccessfully && loading.Result is IDisposable disposable)
                disposable.Dispose();
        }
    }

    private byte[] BytesOf(string address)
    {
        string path = Path.Combine(options.ContentFolder, address + ".json");
        return PlayerFiles.IsValidName(address + ".json") && File.Exists(path)
            ? File.ReadAllBytes(path)
            : throw new FileNotFoundException("nothing is registered under this address, nor is there such a data file");
    }

    private Task<object> ReadData<T>(string address)
    {
        try
        {
            return Task.FromResult<object>(Read<T>(address)!);
        }
        catch (Exception exception)
        {
            return Task.FromException<object>(exception);
        }
    }
}
