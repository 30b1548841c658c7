using Movaria.Game.Audio;
using Movaria.Game.Texts;

namespace Movaria.Game.Tests.Audio;

public sealed class VoiceLineTests
{
    [Fact]
    public void The_instructor_speaks_the_players_language_where_he_can()
    {
        using var game = StartedGame.InGarage();
        var (library, languages) = (game.Host.Get<SoundModule>().Library, game.Host.Get<LocalizationSelector>());
        foreach (var language in Languages.All.Append(LanguageType.ENGLISH))
        {
            int before = game.Complaints.Count;
            languages.ChangeLocale(language.Code());
            Assert.Equal(Languages.HasVoiceLocalization(language) ? 0 : 1, game.Complaints.Count - before);
            AudioManager.Instance.ForEachAudioElement(element =>
            {
                bool isSpoken = $"{element.Id}".StartsWith("Mission_", StringComparison.Ordinal) && Languages.HasVoiceLocalization(language);
                Assert.Equal(isSpoken ? $"voice/{language.Code()}/{element.Id}" : element.OwnClip, element.AudioClip);
                if (isSpoken)
                    Assert.InRange(library.SecondsOf(element.AudioClip), 0.4, 5);
            });
        }
    }
}
