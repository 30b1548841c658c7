using System.Globalization;

namespace Movaria.Engine.Files;

/// <summary>Small choices by key: numbers, texts, yes or no. Written by <see cref="Save"/> and when the game ends.</summary>
public sealed class Preferences : IDisposable
{
    private const string FileName = "preferences.json";

    private readonly PlayerFiles _files;
    private readonly Log _log;
    private readonly Dictionary<string, string> _values;
    private bool _isChanged;

    public Preferences(PlayerFiles files, Log log)
    {
        _files = files;
        _log = log;
        _values = [];
        try
        {
            _values = files.ReadJson<Dictionary<string, string>>(FileName, out var condition) ?? [];
            if (condition is FileCondition.Restored or FileCondition.Lost)
                log.Warning($"The preferences were damaged: {condition}.");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Error(exception, "The preferences could not be read");
        }
    }

    public bool Has(string key) => _values.ContainsKey(key);

    /// <summary>The stored value, or the fallback when there is none that can be read.</summary>
    public T Get<T>(string key, T fallback)
        where T : IParsable<T> =>
        _values.TryGetValue(key, out var text) && T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public void Set<T>(string key, T value)
        where T : IParsable<T>
    {
        _values[key] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        _isChanged = true;
    }

    public void Remove(string key) => _isChanged |= _values.Remove(key);

    /// <summary>A full disk or a read-only folder is only logged; the next call tries again.</summary>
    public void Save()
    {
        if (!_isChanged)
            return;

        try
        {
            _files.WriteJson(FileName, _values);
            _isChanged = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _log.Error(exception, "The preferences could not be saved");
        }
    }

    void IDisposable.Dispose() => Save();
}
