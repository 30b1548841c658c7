using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;
using Movaria.Game.Saving.Storage;
using SkiaSharp;

namespace Movaria.Game.Livery;

public sealed partial class LiveryTarget
{
    private LayerManager? _edited;
    private string? _savedJson;
    private bool _hasFailedToLoad;

    /// <summary>Loads the car's livery into the editor; from now on the car shows what is in there.</summary>
    public void BeginEditing(LayerManager layers)
    {
        layers.ResetForNewTarget();
        (_edited, _hasFailedToLoad) = (layers, false);
        _turn++; // a livery that is still being baked comes too late
        try
        {
            string? id = GetResolvedPersistentProjectId();
            string? json = Resolve(id);
            if (string.IsNullOrWhiteSpace(json))
                Log.Info($"LiveryTarget: No livery data found to load for '{id ?? Object.Name}'");
            else
                _hasFailedToLoad = !Load(json);
        }
        catch (Exception exception) when (RecordStore.IsDiskTrouble(exception))
        {
            Log.Error(exception, $"Failed to load layer project: {exception.Message}");
            _hasFailedToLoad = true;
        }

        _savedJson = Json;
        LeaveCanvas();
    }

    /// <summary>Stores what is in the editor, if it has changed. Do it in the frame in which something is paid.</summary>
    public void Save()
    {
        if (_edited is null || Json is var json && json == _savedJson)
            return;
        if (GetResolvedPersistentProjectId() is not { } id)
        {
            Log.Warning("LiveryTarget: Cannot save — persistentProjectId is not set.");
            return;
        }

        try
        {
            // Somebody may still rescue it.
            if (_hasFailedToLoad)
                _files.Copy(id, id + "-unreadable");
            _hasFailedToLoad = false;
            _files.SaveJson(id, json);
        }
        catch (Exception exception) when (RecordStore.IsDiskTrouble(exception))
        {
            Log.Error(exception, $"Failed to save layer project: {exception.Message}");
            return;
        }

        _savedJson = json;
    }

    /// <summary>Saves. The car keeps the livery, as it is seen outside of the editor.</summary>
    public void EndEditing()
    {
        if (_edited is null)
            return;

        Save();
        var (json, isEmpty) = (Json, _edited.GetLayerCount() == 0);
        _edited = null;
        if (isEmpty)
            TakeOff();
        else if (_canvas is null)
            Wear(json); // nobody has seen it yet
        else
            _canvas.Finish();
    }

    /// <summary>Stores what is in the editor under another name, so that other cars can have it, too.</summary>
    public void SaveLayers(string projectId) => _files.SaveJson(projectId, Json);

    /// <summary>Replaces what is in the editor. False if there is no such livery, or none that can be read.</summary>
    public bool LoadLayers(string projectId)
    {
        if (!_files.TryLoadJson(projectId, out string? json))
        {
            Log.Warning($"File not found: {projectId}");
            return false;
        }

        if (!Load(json))
        {
            Log.Warning($"Failed to load layer project data: {projectId}");
            return false;
        }

        Log.Info($"Layer project loaded! {projectId}");
        return true;
    }

    private string Json => _edited!.SaveToJson(SKColors.White, DecalMetallic, DecalSmoothness);

    private bool Load(string? json)
    {
        if (!_edited!.LoadFromJson(json, out _, out float? metallic, out float? smoothness))
            return false;

        SetDecalMaterial(metallic ?? DecalMetallic, smoothness ?? DecalSmoothness);
        return true;
    }
}
