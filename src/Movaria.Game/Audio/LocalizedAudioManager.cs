using Movaria.Game.Texts;

namespace Movaria.Game.Audio;

/// <summary>
/// Lets the spoken sounds follow the language. A line is the file <c>content/sounds/voice/&lt;language&gt;/&lt;id&gt;.ogg</c>,
/// found by being there; a language without it has the sound's own file.
/// </summary>
public sealed class LocalizedAudioManager : Manager<LocalizedAudioManager>
{
    [Inject]
    private Assets _assets;

    [Inject]
    private Strings _strings;

    private readonly Dictionary<string, HashSet<string>> _localizedAudioData = [];

    /// <summary>Null if the language has no such line.</summary>
    public string? GetLocalizedAudioClip(AudioElementID id, string language) =>
        _localizedAudioData.GetValueOrDefault(language)?.Contains($"{id}") == true ? $"voice/{language}/{id}" : null;

    protected override void OnCreated()
    {
        foreach (string language in Languages.All.Select(language => language.Code()))
            _localizedAudioData[language] = [.. _assets.AddressesIn($"sounds/voice/{language}", "ogg").Select(address => Path.GetFileName(address)!)];
        Listen(Strings.LocaleChanged, OnSelectedLocaleChanged);
        OnSelectedLocaleChanged();
    }

    private void OnSelectedLocaleChanged()
    {
        Log.Info($"Selected locale changed to {_strings.Locale}");
        if (_localizedAudioData.GetValueOrDefault(_strings.Locale) is not { Count: > 0 })
            Log.Warning($"No localized audio clips found for locale {_strings.Locale}");
        AudioManager.Instance.ForEachAudioElement(element => element.SetAudioClip(GetLocalizedAudioClip(element.Id, _strings.Locale)));
    }
}
