using Movaria.Game.Livery.Documents;

namespace Movaria.Game.Livery.Layers;

/// <summary>Makes layers from a stored livery. Works on every thread.</summary>
/// <remarks>Decals and fonts that this version of the game doesn't know keep their place, and are saved again: they were paid for.</remarks>
public sealed class LayerReader(DecalCatalogue decals, LiveryFontRegistry fonts, Log log)
{
    /// <summary>Of a stored text that doesn't say.</summary>
    private const float LegacyRuntimeTextFontSize = 10;

    /// <summary>Reads all decals and fonts.</summary>
    public void Prepare() => _ = (decals.All, fonts.Fonts);

    /// <param name="whenUnreadable">What the log then says before the reason.</param>
    /// <returns>Null for an empty text and for one that is no livery, which is logged.</returns>
    public LiverySaveData? Read(string? json, out List<DecalLayer> layers, string whenUnreadable = "Failed to load livery")
    {
        layers = [];
        try
        {
            var data = LiverySaveData.FromJson(json, log);
            layers = data?.layers.ConvertAll(ReadLayer) ?? [];
            return data;
        }
        catch (Exception exception)
        {
            log.Error($"{whenUnreadable}: {exception.Message}");
            return null;
        }
    }

    private DecalLayer ReadLayer(LayerSaveData layer)
    {
        if (!layer.isText)
            return layer.ToDecalLayer(decals.Find(layer.s) ?? Missing("sprite", layer.s, Decal.Unknown), null);

        var font = layer.fn is null ? fonts.GetDefaultFont() : fonts.FindByName(layer.fn) ?? Missing("font", layer.fn, fonts.StandInFor);
        var text = layer.ToDecalLayer(null, font);
        text.TextBasisFontSize = layer.tfs ?? LegacyRuntimeTextFontSize;
        return text;
    }

    private T? Missing<T>(string kind, string? name, Func<string, T> standIn)
        where T : class
    {
        log.Warning($"Could not find {kind}: {name}");
        return name is null ? null : standIn(name);
    }
}
