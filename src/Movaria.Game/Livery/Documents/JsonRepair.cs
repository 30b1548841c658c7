/*
 * Mends one JSON object in place, key by key. The private readers turn a node of whatever kind
 * into a text, flag or number, or null if it can't be read; the public methods then clamp it,
 * replace it or remove its key. HasChanged gathers over all calls and is never reset here, so it
 * is read after the last one. Some writes deliberately don't count as a change.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movaria.Game.Livery.Documents;

/// <summary>Brings the values of one JSON object into order, and remembers whether there was anything to mend.</summary>
internal sealed class JsonRepair(JsonObject values)
{
    /// <summary>
    /// A clamped number this close to the given one is written but not reported: 1.00005 becomes 1
    /// without counting as a change.
    /// </summary>
    private const float Tolerance = 0.0001f;

    public JsonObject Values { get; } = values;

    public bool HasChanged { get; set; }

    /// <summary>Null counts as missing.</summary>
    public bool Has(string key) => Values[key] is not null;

    /// <summary>
    /// A key that holds an explicit null is removed too and counts as a change; an absent key
    /// doesn't.
    /// </summary>
    public void Remove(string key) => HasChanged |= Values.Remove(key);

    /// <summary>Anything else than an array counts as an empty one.</summary>
    public JsonArray ArrayOf(string key)
    {
        if (Values[key] is JsonArray array)
            return array;

        // The empty array isn't put into Values; the caller has to store its own result.
        HasChanged = true;
        return [];
    }

    public void RequiredText(string key, string fallback)
    {
        // Text is trimmed before it is judged, so blanks alone give the fallback, as does a value
        // that is no string.
        string text = TextOf(Values[key])?.Trim() is { Length: > 0 } given ? given : fallback;
        HasChanged |= text != TextOf(Values[key]);
        Values[key] = text;
    }

    public void OptionalText(string key, int longest)
    {
        if (!Values.TryGetPropertyValue(key, out var value))
            return;

        // A value that is no string becomes empty here, and its key is then removed. Trimming
        // alone is written back without counting as a change.
        string text = TextOf(value)?.Trim() ?? "";
        if (text.Length > longest)
            (Values[key], HasChanged) = (text[..longest], true);
        else if (text.Length == 0)
            Remove(key);
        else
            Values[key] = text;
    }

    public bool Flag(string key)
    {
        if (!Has(key))
        {
            Remove(key);
            return false;
        }

        bool? value = FlagOf(Values[key]!);
        // A number or a text such as "true" becomes a real flag and counts as a change. The kind
        // is read before Set replaces the node.
        Set(key, value ?? false, isChange: Values[key]!.GetValueKind() is not (JsonValueKind.True or JsonValueKind.False));
        return value ?? false;
    }

    public void OptionalFlag(string key)
    {
        // An unreadable flag is removed, where Flag would make it false.
        if (Has(key) && FlagOf(Values[key]!) is null)
            Remove(key);
        else
            Flag(key);
    }

    public void Number(string key, float missing, float unreadable, float least, float most)
    {
        // A missing number is filled in without counting as a change, since the serializer leaves
        // out zeros. With missing 0, unreadable 1 and a range of 0 to 1, an absent value gives 0,
        // "abc" gives 1 and 3 gives 1.
        if (!Has(key))
            Values[key] = missing;
        else
            SetNumber(key, NumberOf(Values[key]!) is { } number ? Math.Clamp(number, least, most) : null, unreadable);
    }

    public void OptionalNumber(string key, float least, float most, bool mustBePositive = false)
    {
        if (!Has(key))
            return;
        // The sign is checked before clamping: with a range of 1 to 512, 0.5 is raised to 1, but 0
        // is removed if the number must be positive.
        if (NumberOf(Values[key]!) is { } number && (number > 0 || !mustBePositive))
            SetNumber(key, Math.Clamp(number, least, most), 0);
        else
            Remove(key);
    }

    /// <summary>Keeps the sign, which mirrors a layer.</summary>
    public void Scale(string key, float least, float most)
    {
        float? number = Has(key) ? NumberOf(Values[key]!) : null;
        // Only the magnitude is clamped: with a least of 0.001, -0.0001 becomes -0.001, and 0
        // becomes 0.001.
        float scale = Math.Clamp(MathF.Abs(number ?? 0), least, most) * (number < 0 ? -1 : 1);
        if (Has(key))
            SetNumber(key, number is null ? null : scale, least);
        else
            Set(key, least, isChange: true);
    }

    private void SetNumber(string key, float? number, float fallback)
    {
        var given = Values[key]!;
        // A number given as text or flag counts as changed even if its value is right, because its
        // kind changes.
        bool isSame = number is { } value && given.GetValueKind() == JsonValueKind.Number && MathF.Abs(value - NumberOf(given)!.Value) <= Tolerance;
        Set(key, number ?? fallback, isChange: !isSame);
    }

    private void Set<T>(string key, T value, bool isChange)
    {
        Values[key] = JsonValue.Create(value);
        HasChanged |= isChange;
    }

    private static string? TextOf(JsonNode? value) => value?.GetValueKind() == JsonValueKind.String ? value.GetValue<string>() : null;

    private static bool? FlagOf(JsonNode value) =>
        value.GetValueKind() switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            JsonValueKind.Number => NumberOf(value) is { } number ? MathF.Abs(number) > 1e-6f : null,
            _ => bool.TryParse(TextOf(value), out bool flag) ? flag : null,
        };

    private static float? NumberOf(JsonNode value)
    {
        float number = value.GetValueKind() switch
        {
            JsonValueKind.True => 1,
            JsonValueKind.False => 0,
            JsonValueKind.Number => value.Deserialize<float>(),
            _ => Parse(TextOf(value)),
        };
        // NaN stands for unreadable up to here; it and the infinities become null, so that they
        // never reach Math.Clamp.
        return float.IsFinite(number) ? number : null;
    }

    /// <summary>
    /// The invariant culture goes first, so "0.5" means the same on every computer.
    /// </summary>
    private static float Parse(string? text) =>
        float.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out float number) ? number
        : float.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.CurrentCulture, out number) ? number
        : float.NaN;
}
