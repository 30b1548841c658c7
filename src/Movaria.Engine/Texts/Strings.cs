using System.Globalization;
using System.Text.RegularExpressions;

namespace Movaria.Engine.Texts;

/// <summary>
/// Texts in the player's language. All files of <c>content/strings</c> together are one table of key, locale and
/// text. Labels listen to <see cref="LocaleChanged"/> and ask again.
/// </summary>
public sealed partial class Strings
{
    public const string Fallback = "en";

    public static readonly Topic LocaleChanged = new("locale changed");

    private readonly Messenger _messenger;
    private readonly Log _log;
    private readonly HashSet<string> _missing = [];
    private readonly Dictionary<string, Dictionary<string, string>> _table = [];

    public Strings(Assets assets, Messenger messenger, Log log)
    {
        _messenger = messenger;
        _log = log;
        foreach (string address in assets.AddressesIn("strings"))
        {
            foreach (var (key, texts) in assets.Get<Dictionary<string, Dictionary<string, string>>>(address))
                _table.TryAdd(key, texts);
        }

        Locales = [.. _table.Values.SelectMany(texts => texts.Keys).Distinct().Order(StringComparer.Ordinal)];
    }

    /// <summary>English until another one is set; its texts also fill the gaps of the others.</summary>
    public string Locale { get; private set; } = Fallback;

    public IReadOnlyList<string> Locales { get; }

    /// <summary>Changes nothing and returns false for a language that the game doesn't have.</summary>
    public bool SetLocale(string locale)
    {
        if (!Locales.Contains(locale))
            return false;
        if (locale == Locale)
            return true;

        Locale = locale;
        _messenger.Publish(LocaleChanged);
        return true;
    }

    public bool Has(string key) => _table.ContainsKey(key);

    /// <summary>The text of a key; anything not written as keys are (<c>BUY_CAR</c>) is a finished text and stays as it is.</summary>
    public string GetOrKeep(string keyOrText) => Key().IsMatch(keyOrText) ? Get(keyOrText) : keyOrText;

    /// <summary>
    /// The text of a key. Placeholders are numbered (<c>{0}</c>) or named (<c>{tier}</c>); names take the values in
    /// the order in which the English text has them. A missing text shows its key.
    /// </summary>
    public string Get(string key, params ReadOnlySpan<object?> values)
    {
        if (!_table.TryGetValue(key, out var texts) || !(texts.TryGetValue(Locale, out var text) || texts.TryGetValue(Fallback, out text)))
        {
            if (_missing.Add(key))
                _log.Error($"There is no text \"{key}\".");
            return key;
        }

        return values.IsEmpty ? text : Format(key, Numbered(text, texts.GetValueOrDefault(Fallback, text)), values);
    }

    /// <summary>In a language that isn't the chosen one, for the list to choose from.</summary>
    public string GetIn(string locale, string key) => _table.GetValueOrDefault(key)?.GetValueOrDefault(locale) ?? Get(key);

    [GeneratedRegex("^[A-Z][A-Z0-9_]+$")]
    private static partial Regex Key();

    [GeneratedRegex(@"\{[A-Za-z_]\w*\}")]
    private static partial Regex NamedPlaceholder();

    private static string Numbered(string text, string english)
    {
        int number = 0;
        foreach (string name in NamedPlaceholder().Matches(english).Select(match => match.Value).Distinct())
            text = text.Replace(name, $"{{{number++}}}");
        return text;
    }

    // A translator's slip in a placeholder must not take a screen down.
    private string Format(string key, string text, ReadOnlySpan<object?> values)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, values);
        }
        catch (FormatException)
        {
            _log.Warning($"Text \"{key}\" has wrong placeholders: {text}");
            return text;
        }
    }
}
