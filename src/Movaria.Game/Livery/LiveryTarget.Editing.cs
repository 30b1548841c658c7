using Movaria.Game.Livery.Layers;
using Movaria.Game.Saving.Storage;
using SkiaSharp;

namespace Movaria.Game.Livery;

public sealed partial class LiveryTarget
{
    /// <summary>Loads the car's livery into the editor; from now on the car shows what is in there.</summary>
    public void BeginEditing(LayerManager layers)
    {
        layers.ResetForNewTarget();
        var editor = new Editor(GetResolvedPersistentProjectId(), layers);
        _source = editor;
        try
        {
            string? json = Resolve(editor.Project);
            if (string.IsNullOrWhiteSpace(json))
                Log.Info($"LiveryTarget: No livery data found to load for '{editor.Project ?? Object.Name}'");
            else
                editor.HasFailedToLoad = !Load(layers, json);
        }
        catch (Exception exception) when (RecordStore.IsDiskTrouble(exception))
        {
            Log.Error(exception, $"Failed to load layer project: {exception.Message}");
            editor.HasFailedToLoad = true;
        }

        editor.SavedJson = JsonOf(layers);
        LeaveCanvas();
    }

    /// <summary>Stores what is in the editor, if it has changed. Do it in the frame in which something is paid.</summary>
    public void Save()
    {
        if (_source is not Editor editor || JsonOf(editor.Layers) is var json && json == editor.SavedJson)
            return;
        if (GetResolvedPersistentProjectId() is not { } id)
        {
            Log.Warning("LiveryTarget: Cannot save — persistentProjectId is not set.");
            return;
        }

        try
        {
            // Somebody may still rescue it.
            if (editor.HasFailedToLoad)
                _files.Copy(id, id + "-unreadable");
            editor.HasFailedToLoad = false;
            _files.SaveJson(id, json);
            editor.SavedJson = json;
        }
        catch (Exception exception) when (RecordStore.IsDiskTrouble(exception))
        {
            Log.Error(exception, $"Failed to save layer project: {exception.Message}");
        }
    }

    /// <summary>Saves. The car keeps the livery, as it is seen outside of the editor.</summary>
    public void EndEditing()
    {
        SettleAndSave();
        if (_source is not Editor { Layers: var layers })
            return;

        _source = new Source(GetResolvedPersistentProjectId());
        // Otherwise the canvas has it, or soon will.
        if (_canvas is null || layers.GetLayerCount() == 0)
            Wear(JsonOf(layers));
    }

    /// <summary>Stores what is in the editor under another name, so that other cars can have it, too.</summary>
    public void SaveLayers(string projectId) => _files.SaveJson(projectId, JsonOf(((Editor)_source).Layers));

    /// <summary>Replaces what is in the editor. False if there is no such livery, or none that can be read.</summary>
    public bool LoadLayers(string projectId)
    {
        if (!_files.TryLoadJson(projectId, out string? json))
        {
            Log.Warning($"File not found: {projectId}");
            return false;
        }

        if (!Load(((Editor)_source).Layers, json))
        {
            Log.Warning($"Failed to load layer project data: {projectId}");
            return false;
        }

        Log.Info($"Layer project loaded! {projectId}");
        return true;
    }

    /// <summary>A change that is still open is kept, unless it would have to be paid for.</summary>
    private void SettleAndSave()
    {
        var layers = (_source as Editor)?.Layers;
        if (layers?.Open?.Unpaid is not null)
            layers.Drop();
        layers?.DeselectLayer();
        Save();
    }

    private string JsonOf(LayerManager layers) => layers.SaveToJson(SKColors.White, DecalMetallic, DecalSmoothness);

    private bool Load(LayerManager layers, string? json)
    {
        if (!layers.LoadFromJson(json, out _, out float? metallic, out float? smoothness))
            return false;

        SetDecalMaterial(metallic ?? DecalMetallic, smoothness ?? DecalSmoothness);
        return true;
    }
}
