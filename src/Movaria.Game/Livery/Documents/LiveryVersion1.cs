/*
 * Builds a livery with short keys out of one with long names, leaving the given object as it was.
 * Values are copied unchecked, since LiverySanitizer mends the result afterwards. Keys that the
 * two tables don't list are lost.
 */
using System.Text.Json.Nodes;

namespace Movaria.Game.Livery.Documents;

/// <summary>Reads liveries of the first format, which had long names, and decals only.</summary>
internal static class LiveryVersion1
{
    private static readonly (string Old, string New)[] LiveryKeys =
    [
        ("bodyColorR", "br"),
        ("bodyColorG", "bg"),
        ("bodyColorB", "bb"),
        ("bodyColorA", "ba"),
    ];

    /// <summary>
    /// No entry gives "t", so each converted layer is read as a decal.
    /// </summary>
    private static readonly (string Old, string New)[] LayerKeys =
    [
        ("spriteName", "s"),
        ("colorR", "cr"),
        ("colorG", "cg"),
        ("colorB", "cb"),
        ("colorA", "ca"),
        ("uvPositionX", "px"),
        ("uvPositionY", "py"),
        ("scaleX", "sx"),
        ("scaleY", "sy"),
        ("rotation", "r"),
        ("displayName", "dn"),
    ];

    public static JsonObject Convert(JsonObject old)
    {
        var livery = Rename(old, LiveryKeys);
        livery["v"] = LiverySaveData.CurrentVersion;
        // Without an array the livery has no layers. Entries that are no objects vanish here,
        // before the sanitizer counts what it drops.
        var layers = old["layers"] as JsonArray ?? [];
        livery["l"] = new JsonArray([.. layers.OfType<JsonObject>().Select(layer => Rename(layer, LayerKeys))]);
        return livery;
    }

    private static JsonObject Rename(JsonObject old, (string Old, string New)[] keys)
    {
        var renamed = new JsonObject();
        foreach (var (oldKey, newKey) in keys)
        {
            // Nulls are left out like missing keys. The clone is needed because the value still
            // belongs to the old object.
            if (old[oldKey] is { } value)
                renamed[newKey] = value.DeepClone();
        }

        return renamed;
    }
}
