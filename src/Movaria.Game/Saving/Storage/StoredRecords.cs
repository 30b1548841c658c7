namespace Movaria.Game.Saving.Storage;

/// <summary>All records, and how their files were found.</summary>
internal sealed class StoredRecords
{
    public Dictionary<string, IPersistentData> Data { get; } = [];

    public Dictionary<Type, FileCondition> Conditions { get; } = [];

    public bool IsFromNewerVersion { get; set; }
}
