namespace Movaria.Game.Multiplayer.Chat;

/// <summary>Masks bad words, in all languages of the game at once: nobody says in which one he writes.</summary>
internal sealed class BadWordsFilter(Assets assets)
{
    private const string Mask = "@^%&$";

    private HashSet<string>? _words;

    /// <summary>Every word is followed by a blank, the last one, too.</summary>
    public string FilterBadWords(string sentence) => string.Concat(sentence.Split(' ').Select(word => (IsBad(word) ? Mask : word) + ' '));

    public bool ContainsBadWords(string sentence) => sentence.Split(' ').Any(IsBad);

    private bool IsBad(string word)
    {
        _words ??= [.. assets.Get<MaskedWords>("multiplayer/masked-words").Words];
        return _words.Contains(word.Trim('.', ',', '!', '?', ':', ';', '"', '\'', '(', ')').ToLowerInvariant());
    }

    private sealed record MaskedWords
    {
        public string[] Words { get; init; } = [];
    }
}
