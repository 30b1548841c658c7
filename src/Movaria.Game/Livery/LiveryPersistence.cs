using System.Text;
using System.Text.Json;
using Movaria.Game.Saving;
using Movaria.Game.Saving.Storage;

namespace Movaria.Game.Livery;

/// <summary>
/// The stored liveries, a file for each project. What is saved in the frame in which it was paid for reaches the disk
/// together with the money. Works on every thread; reading may wait for the disk.
/// </summary>
public sealed class LiveryPersistence(SaveManager saves, Log log)
{
    public const string LiveriesFolder = "Liveries";

    /// <summary>False for an id that could lead out of the folder, or that no file can have.</summary>
    public static bool IsValidId(string? projectId) =>
        !string.IsNullOrEmpty(projectId) && !projectId.Contains('/') && PlayerFiles.IsValidName($"{projectId}.json");

    public void SaveJson(string projectId, string json)
    {
        if (!IsValidId(projectId))
            throw new ArgumentException($"\"{projectId}\" is no id for a livery", nameof(projectId));

        saves.SaveFile(NameOf(projectId), Json.Write(new StoredLivery(json)));
        saves.SaveData();
    }

    public bool HasSave(string projectId) => TryLoadJson(projectId, out _);

    /// <summary>False if there is none, or none that can be read: then a line in the log says so, and the file is set aside.</summary>
    public bool TryLoadJson(string projectId, out string? json)
    {
        json = null;
        if (!IsValidId(projectId))
        {
            log.Warning($"\"{projectId}\" is no id for a livery");
            return false;
        }

        json = saves.ReadFile(NameOf(projectId), Parse, out var condition);
        if (condition is FileCondition.Restored or FileCondition.Lost)
            log.Warning($"The livery \"{projectId}\" was damaged: {condition}");
        return json is not null;
    }

    /// <summary>The ids of all stored liveries.</summary>
    public IReadOnlyList<string> GetAvailableSaves() => saves.FilesIn(LiveriesFolder);

    public void DeleteSave(string projectId)
    {
        if (IsValidId(projectId))
            saves.DeleteFile(NameOf(projectId));
    }

    /// <returns>False, and a line in the log, if the disk refuses.</returns>
    public bool DeleteAllSaves()
    {
        try
        {
            foreach (string projectId in GetAvailableSaves())
                DeleteSave(projectId);
            return true;
        }
        catch (Exception exception) when (RecordStore.IsDiskTrouble(exception))
        {
            log.Error(exception, $"LiveryPersistence: Failed to delete persisted liveries from '{LiveriesFolder}': {exception.Message}");
            return false;
        }
    }

    /// <summary>For a car that has left the records in this frame: if they don't reach the disk, it still has its livery.</summary>
    public void DeleteSaveAfterFlush(string projectId)
    {
        if (IsValidId(projectId))
            saves.DeleteFileAfterFlush(NameOf(projectId));
    }

    /// <summary>For a car that changes hands.</summary>
    public void Copy(string fromProjectId, string toProjectId)
    {
        if (TryLoadJson(fromProjectId, out string? json))
            SaveJson(toProjectId, json!);
    }

    private static string NameOf(string projectId) => $"{LiveriesFolder}/{projectId}";

    // The oldest files hold the livery itself.
    private static string Parse(byte[] file)
    {
        using var document = JsonDocument.Parse(file);
        return document.RootElement.TryGetProperty(nameof(StoredLivery.liveryJson), out var livery)
            ? livery.GetString() ?? throw new JsonException("The file holds no livery")
            : Encoding.UTF8.GetString(file);
    }

    private sealed record StoredLivery(string liveryJson);
}
