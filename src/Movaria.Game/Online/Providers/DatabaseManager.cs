/*
 * Reads, writes and deletes JSON values by path in the back end. A caller names the service it
 * wants, DatabaseManager looks it up among the registered ones and passes the call on, and
 * RealtimeDatabaseService carries it out below SocialModule's root reference. Writing and deleting
 * wait for the back end's task, while reading watches the path until a first value comes or the
 * time is up.
 */
using System.Text.Json.Nodes;
using CloudJson = Movaria.Services.Json;

namespace Movaria.Game.Online.Providers;

/// <summary>Values at paths. Writing puts the whole new value in the place of the old one.</summary>
public interface IDataService
{
    Task<bool> CreateDataAsync(string path, object data);

    Task<T?> ReadDataAsync<T>(string path);

    Task<bool> UpdateDataAsync(string path, object data);

    Task<bool> DeleteDataAsync(string path);
}

public interface IDatabaseManager
{
    Task<bool> CreateDataAsync(string path, object data, string serviceName);

    Task<T?> GetDataAsync<T>(string path, string serviceName);

    Task<bool> UpdateDataAsync(string path, object data, string serviceName);

    Task<bool> DeleteDataAsync(string path, string serviceName);
}

/// <summary>Passes each call to the service with that name.</summary>
public sealed class DatabaseManager(IEnumerable<IDataService> services) : ServiceRegistry<IDataService>(services), IDatabaseManager
{
    /// <summary>
    /// Gives the name under which ServiceRegistry's constructor files a service, such as
    /// "RealtimeDatabaseService".
    /// </summary>
    public static string GetServiceName(IDataService service) => service.GetType().Name;

    public Task<bool> CreateDataAsync(string path, object data, string serviceName) =>
        With(serviceName, service => service.CreateDataAsync(path, data));

    public Task<T?> GetDataAsync<T>(string path, string serviceName) => With(serviceName, service => service.ReadDataAsync<T>(path));

    public Task<bool> UpdateDataAsync(string path, object data, string serviceName) =>
        With(serviceName, service => service.UpdateDataAsync(path, data));

    public Task<bool> DeleteDataAsync(string path, string serviceName) => With(serviceName, service => service.DeleteDataAsync(path));

    /// <summary>
    /// As this method is async, an unknown name shows only when the task is awaited, not at the
    /// call.
    /// </summary>
    private async Task<T> With<T>(string serviceName, Func<IDataService, Task<T>> call) =>
        await call(GetService(serviceName) ?? throw new InvalidOperationException($"Service with identifier {serviceName} is not registered."));
}

/// <summary>The back end's live values. It takes only those that belong to the signed-in player.</summary>
public sealed class RealtimeDatabaseService : IDataService
{
    /// <summary>A value that isn't there is never told.</summary>
    private const float LongestRead = 5;

    private readonly SocialModule _socialModule;
    private readonly Log _log;

    public RealtimeDatabaseService(SocialModule socialModule, Log log)
    {
        (_socialModule, _log) = (socialModule, log);
        log.Info("Cloudbase is already initialized.");
    }

    public async Task<bool> CreateDataAsync(string path, object data)
    {
        await Finish(_socialModule.RootDatabaseReference.Child(path).SetValue(CloudJson.ToNode(data)));
        return true;
    }

    /// <summary>
    /// Doesn't look whether there was a value before: updating does just what creating does.
    /// </summary>
    public Task<bool> UpdateDataAsync(string path, object data) => CreateDataAsync(path, data);

    public async Task<bool> DeleteDataAsync(string path)
    {
        await Finish(_socialModule.RootDatabaseReference.Child(path).RemoveValue());
        return true;
    }

    public async Task<T?> ReadDataAsync<T>(string path)
    {
        JsonNode? found = null;
        // Only the first value that isn't null is kept, and the watch ends with this method.
        using var watch = _socialModule.RootDatabaseReference.Child(path).Watch(value => found ??= value);
        await Wait.Until(() => found is not null, atMost: LongestRead);
        // After five seconds without a value the answer is null for a class but 0 for an int.
        return found is null ? default : CloudJson.Read<T>(found);
    }

    /// <summary>
    /// Logs a failed call and throws it on, so the writing methods either return true or throw;
    /// they don't return false. Other exceptions pass without a log line.
    /// </summary>
    private async Task Finish(Task task)
    {
        try
        {
            await task;
        }
        catch (Services.CallFailed e)
        {
            _log.Warning($"Cloudbase task failed with exception: {e.Message}");
            throw;
        }
    }
}
