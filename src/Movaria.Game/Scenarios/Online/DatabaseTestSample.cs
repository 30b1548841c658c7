using Movaria.Game.Online.Providers;

namespace Movaria.Game.Scenarios.Online;

/// <summary>How to use <see cref="DatabaseManager"/>: every call names the service that it is for.</summary>
public sealed class DatabaseTestSample : Component
{
    [Inject]
    private IDataService _service;

    [Inject]
    private DatabaseManager _database;

    public string ServiceName => DatabaseManager.GetServiceName(_service);

    public Task<bool> CreateData(string path, object data) => _database.CreateDataAsync(path, data, ServiceName);

    public Task<T?> GetData<T>(string path) => _database.GetDataAsync<T>(path, ServiceName);

    public Task<bool> UpdateData(string path, object data) => _database.UpdateDataAsync(path, data, ServiceName);

    public Task<bool> DeleteData(string path) => _database.DeleteDataAsync(path, ServiceName);
}
