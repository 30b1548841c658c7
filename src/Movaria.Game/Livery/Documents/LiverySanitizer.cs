/*
 * Makes stored livery text fit for the deserializer, which LiverySaveData.FromJson runs on the
 * result. Words that JSON doesn't allow as numbers are replaced in the raw text first, as the
 * parser would refuse them. The parsed object is then converted if it has the old names, and
 * JsonRepair goes through the livery and each layer. The out values tell the caller what to log.
 */
using System.Text.Json.Nodes;

namespace Movaria.Game.Livery.Documents;

/// <summary>
/// Repairs a stored livery before it is read: files can be damaged, edited by hand, or come from other players. Each value
/// is brought into its range, or replaced by a harmless one.
/// </summary>
public static class LiverySanitizer
{
    /// <summary>
    /// The minus sign belongs to the word, since IsBoundary doesn't accept it before "Infinity".
    /// </summary>
    private static readonly string[] InvalidNumbers = ["-Infinity", "Infinity", "NaN"];

    /// <returns>The repaired text, or the given one if it can't be understood.</returns>
    public static string SanitizeJson(string json, Log log, out bool wasSanitized, out int droppedLayerCount)
    {
        (wasSanitized, droppedLayerCount) = (false, 0);
        try
        {
            string text = ReplaceInvalidNumbers(json, out bool replaced);
            if (JsonNode.Parse(text) is not JsonObject livery)
                return text;

            // This key alone marks the first format. Such a livery is written out anew even if
            // nothing needed mending, as its text still has the old names.
            bool isOld = livery.ContainsKey("bodyColorR");
            if (isOld)
                livery = LiveryVersion1.Convert(livery);
            // Starts as changed if a word was replaced, because the 0 now in its place may look
            // sound.
            var values = new JsonRepair(livery) { HasChanged = replaced };
            SanitizeLivery(values, out droppedLayerCount);
            wasSanitized = values.HasChanged;
            // A sound livery stays as it was written: the player may have put a space around his words.
            return wasSanitized || isOld ? livery.ToJsonString(LiverySaveData.GetSettings()) : text;
        }
        catch (Exception exception)
        {
            log.Warning($"LiverySaveData: Failed to sanitize persisted JSON before load, falling back to direct deserialize. {exception.Message}");
            // The untouched text goes back, so the caller's deserialization meets the error
            // itself.
            return json;
        }
    }

    private static void SanitizeLivery(JsonRepair livery, out int dropped)
    {
        livery.RequiredText("v", LiverySaveData.CurrentVersion);
        foreach (string key in (ReadOnlySpan<string>)["br", "bg", "bb", "ba"])
            livery.Number(key, missing: 0, unreadable: 1, 0, 1);
        foreach (string key in (ReadOnlySpan<string>)["dm", "ds"])
            livery.OptionalNumber(key, 0, 1);

        var kept = new JsonArray();
        var found = livery.ArrayOf("l");
        // The limit counts entries before the unusable ones are skipped: of 1,003 entries with two
        // non-objects among the first 1,000, 998 are kept and 5 dropped.
        foreach (var entry in found.Take(LiverySaveData.MostLayers))
        {
            if (entry is not JsonObject)
                continue;
            // A node can have only one parent, and the entry still belongs to the found array.
            var layer = (JsonObject)entry.DeepClone();
            var values = new JsonRepair(layer);
            SanitizeLayer(values);
            // Each layer has its own JsonRepair; without this its repairs would be lost, as the
            // old text would be returned.
            livery.HasChanged |= values.HasChanged;
            kept.Add(layer);
        }

        dropped = found.Count - kept.Count;
        livery.HasChanged |= dropped > 0;
        livery.Values["l"] = kept;
    }

    private static void SanitizeLayer(JsonRepair layer)
    {
        bool isText = layer.Flag("t");
        foreach (string key in (ReadOnlySpan<string>)["s", "tx", "fn", "dn"])
            layer.OptionalText(key, LiverySaveData.LongestText);
        layer.OptionalNumber("tfs", 1, 512, mustBePositive: true);
        foreach (string key in (ReadOnlySpan<string>)["tb", "ti", "tu"])
            layer.OptionalFlag(key);
        foreach (string key in (ReadOnlySpan<string>)["cr", "cg", "cb", "ca"])
            layer.Number(key, missing: 0, unreadable: 1, 0, 1);
        foreach (string key in (ReadOnlySpan<string>)["px", "py"])
            layer.Number(key, missing: 0, unreadable: 0.5f, 0, 1);
        foreach (string key in (ReadOnlySpan<string>)["sx", "sy"])
            layer.Scale(key, LiverySaveData.MinScaleMagnitude, LiverySaveData.MaxScaleMagnitude);
        // The full range of float clamps nothing; only an unreadable rotation is replaced.
        layer.Number("r", missing: 0, unreadable: 0, float.MinValue, float.MaxValue);
        foreach (string key in (ReadOnlySpan<string>)["wx", "wy", "wz", "pox", "poy"])
        {
            // Absent ones stay absent, and the deserializer leaves their fields at 0.
            if (layer.Has(key))
                layer.Number(key, missing: 0, unreadable: 0, float.MinValue, float.MaxValue);
        }

        // A layer is either text or decal, so the key of the other kind goes, which counts as a
        // change if it was there.
        layer.Remove(isText ? "s" : "tx");
    }

    /// <summary>JSON has no word for what isn't a number, but careless programs write one.</summary>
    private static string ReplaceInvalidNumbers(string text, out bool replaced)
    {
        replaced = false;
        var result = new System.Text.StringBuilder(text.Length);
        bool isInString = false;
        for (int i = 0; i < text.Length; i++)
        {
            if (isInString && text[i] == '\\' && i + 1 < text.Length)
            {
                // An escaped character is copied along with its backslash, so that \" doesn't end
                // the string. The loop's own step then passes the second one.
                result.Append(text, i++, 2);
                continue;
            }

            if (text[i] == '"')
                isInString = !isInString;
            else if (!isInString && Array.Find(InvalidNumbers, word => StandsAt(word, text, i)) is { } word)
            {
                result.Append('0');
                // One less than the word, as the loop adds the last step: NaN at 5 sets 7, and
                // reading goes on at 8.
                i += word.Length - 1;
                replaced = true;
                continue;
            }

            result.Append(text[i]);
        }

        return result.ToString();
    }

    /// <summary>
    /// The word must stand alone: NaN is found in [NaN,1] but not in NaNs. Both ends of the text
    /// count as boundaries.
    /// </summary>
    private static bool StandsAt(string word, string text, int at) =>
        string.CompareOrdinal(text, at, word, 0, word.Length) == 0 && IsBoundary(text, at - 1) && IsBoundary(text, at + word.Length);

    private static bool IsBoundary(string text, int at) =>
        at < 0 || at >= text.Length || char.IsWhiteSpace(text[at]) || text[at] is ',' or ':' or '[' or ']' or '{' or '}';
}
