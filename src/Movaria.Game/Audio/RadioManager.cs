/*
 * Keeps a list of radio stations and plays the current one song after song. Play stops the running
 * song, draws another and starts it with a callback to Play for when it ends, so the chain goes on
 * by itself. Changing station moves the station index and enters the same path.
 */
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Audio;

public sealed record RadioStation(string Name, IReadOnlyList<AudioElementID> Songs);

public sealed record RadioData(IReadOnlyList<RadioStation> RadioStations)
{
    /// <summary>Each station's jingle comes round like a song.</summary>
    public static RadioData Default { get; } =
        new([
            new("Afterglow", [Radio1, .. Range(Radio_1_Music_1, Radio_1_Music_8)]),
            new("Velvet Avenue", [Radio2, .. Range(Radio_2_Music_1, Radio_2_Music_8)]),
            new("Gravel & Chrome", [Radio3, .. Range(Radio_3_Music_1, Radio_3_Music_9)]),
        ]);

    /// <summary>
    /// Must stand below Default: static initialisers run in textual order, and this one reads
    /// Default.
    /// </summary>
    private static RadioData Winter { get; } = new([.. Default.RadioStations, new("Snowline", Range(Radio_XMas_Music1, Radio_XMas_Music4))]);

    public static RadioData On(DateTime day) => WinterSeason.Includes(day) ? Winter : Default;

    /// <summary>
    /// Both ends are included, and the order is that of the enum's numeric values.
    /// </summary>
    internal static AudioElementID[] Range(AudioElementID first, AudioElementID last) =>
        [.. Enum.GetValues<AudioElementID>().Where(id => id >= first && id <= last)];
}

/// <summary>The car's radio: the songs of one station in random order, never the same twice in a row.</summary>
public sealed class RadioManager : Manager<RadioManager>
{
    private const float TuningSeconds = 0.2f;

    private RadioData _data = RadioData.Default;
    private int _currentStationIndex;
    private int _currentSongIndex = -1;
    private Action<Guid>? _playNext;
    private Guid _currentSong;

    public string CurrentStationName => Station.Name;

    public AudioElementID? CurrentSong => AudioManager.Instance.IsPlaying(_currentSong) ? Station.Songs[_currentSongIndex] : null;

    private RadioStation Station => _data.RadioStations[_currentStationIndex];

    public void SetData(RadioData data) => (_data, _currentStationIndex, _currentSongIndex) = (data, 0, -1);

    /// <summary>Plays until <see cref="AudioCategoryID.RadioMusic"/> is stopped, as every change of scene does.</summary>
    public void Play()
    {
        AudioManager.Instance.Stop(_currentSong, TuningSeconds);
        ChooseRandomSong();
        _currentSong = AudioManager.Instance.Play(Station.Songs[_currentSongIndex], manner: new() { OnStop = _playNext ??= _ => Play() });
    }

    public void NextStation() => Tune(+1);

    public void PreviousStation() => Tune(-1);

    private void Tune(int step)
    {
        int count = _data.RadioStations.Count;
        // Adding count keeps the left side of % from going negative: from station 0 of 3, a step
        // of -1 gives 2.
        _currentStationIndex = (_currentStationIndex + count + step) % count;
        _currentSongIndex = -1;
        Play();
    }

    private void ChooseRandomSong()
    {
        int count = Station.Songs.Count;
        // The offset runs from 1 to count - 1, so it can't land on the current song: with 9 songs
        // and index 8, draws of 0 to 7 give songs 0 to 7. A lone song repeats.
        _currentSongIndex = _currentSongIndex < 0 ? Random.Shared.Next(count) : (_currentSongIndex + 1 + Random.Shared.Next(count - 1)) % count;
    }
}
