using Movaria.Game.Audio;
using Movaria.Game.Audio.Places;
using Movaria.Game.Startup;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Tests.Audio;

public sealed class WinterSeasonTests
{
    [Theory]
    [InlineData(11, false)]
    [InlineData(12, true)]
    public void December_brings_the_winter_songs_to_the_garage_and_the_radio(int month, bool isWinter)
    {
        DateTime day = new(2025, month, 15, 12, 0, 0, DateTimeKind.Utc);
        using var game = new StartedGame(new GarageOpening(), prepare: host => host.Get<ScriptedCalendar>().Set(day));
        Assert.Equal(isWinter, game.Host.World.Find<GarageMusic>()!.UseSpecialMusic);
        RadioManager.Instance.PreviousStation();
        Assert.Equal(isWinter, RadioManager.Instance.CurrentSong is >= Radio_XMas_Music1 and <= Radio_XMas_Music4);
    }

    [Fact]
    public void Every_song_of_the_radio_has_a_station() =>
        Assert.Equal(
            new AudioRepository().GetByCategory(AudioCategoryID.RadioMusic).Select(song => song.Id).Order(),
            RadioData.On(new DateTime(2025, 12, 24)).RadioStations.SelectMany(station => station.Songs).Order()
        );
}
