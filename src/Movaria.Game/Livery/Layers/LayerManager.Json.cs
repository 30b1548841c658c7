/*
 * Turns the layers into a storable livery and back, with body colour and decal material passing
 * through to the caller, since the manager doesn't hold them.
 */
using Movaria.Game.Livery.Documents;
using SkiaSharp;

namespace Movaria.Game.Livery.Layers;

public sealed partial class LayerManager
{
    /// <summary>Without the open change.</summary>
    public LiverySaveData CreateSaveData(SKColorF bodyColor, float decalMetallic, float decalSmoothness)
    {
        // A selected layer is saved as it was before the open change, and one that had no state
        // before is left out.
        var data = new LiverySaveData { layers = Without(Open, _layers).ConvertAll(LayerSaveData.FromDecalLayer) };
        data.SetBodyColor(bodyColor);
        data.SetDecalMaterial(decalMetallic, decalSmoothness);
        return data;
    }

    public string SaveToJson(SKColorF bodyColor, float decalMetallic, float decalSmoothness) =>
        CreateSaveData(bodyColor, decalMetallic, decalSmoothness).ToJson();

    /// <summary>Shows a stored livery. One that can't be read leaves the layers as they are.</summary>
    public bool LoadFromJson(string? json, out SKColorF bodyColor, out float? decalMetallic, out float? decalSmoothness)
    {
        var data = reader.Read(json, out var layers);
        bodyColor = data?.GetBodyColor() ?? new SKColorF(1, 1, 1);
        (decalMetallic, decalSmoothness) = (data?.decalMetallic, data?.decalSmoothness);
        if (data is null)
            return false;

        // Unlike Change, Show makes no undo step and doesn't raise OnKept; the null ends the
        // selection.
        Show(layers, null);
        return true;
    }
}
