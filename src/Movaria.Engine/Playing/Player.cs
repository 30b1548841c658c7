using Movaria.Engine.Window;
using SkiaSharp;

namespace Movaria.Engine.Playing;

/// <summary>
/// The virtual player of a play. Keys, pointer and gamepad take the same way as a person's. Features add their own
/// words (drive along the lane, buy this car) as extension methods.
/// </summary>
public sealed partial class Player(GameHost game, PlayReport report, string playName, string? pictureFolder)
{
    private readonly List<string> _expected = [];
    private int _pictures;

    public GameHost Game => game;

    /// <summary>Set it to play another day.</summary>
    public ScriptedCalendar Calendar => game.Get<ScriptedCalendar>();

    /// <summary>Length of a frame; change it to try another picture rate.</summary>
    public float FrameSeconds { get; set; } = 1 / 60f;

    public Task Open<T>()
        where T : Opening, new() => new T().Open(game);

    public async Task Wait(float seconds) => await Waiting.Wait.RealSeconds(seconds);

    /// <summary>Counts as a check; the play ends here if it doesn't come true in time.</summary>
    public async Task Until(string what, Func<bool> condition, float atMost = 20)
    {
        if (!condition() && !await Waiting.Wait.Until(condition, atMost))
            throw new PlayException($"{what}: not within {atMost} s");
        report.Add(what, true);
    }

    public void Check(string what, bool holds) => report.Add(what, holds);

    public void Note(string line) => report.Note(line);

    /// <summary>Lets warnings and errors with these words pass: the play brings them about on purpose.</summary>
    public void ExpectInLog(string words)
    {
        lock (_expected)
            _expected.Add(words);
    }

    /// <summary>Draws the next frame and keeps it, if the play was given a folder for pictures.</summary>
    public async Task Picture(string name)
    {
        using var picture = await Look();
        Keep(picture, name);
    }

    /// <summary>Draws the next frame; null if the play keeps no pictures.</summary>
    public async Task<SKBitmap?> Look()
    {
        var display = game.Get<Display>();
        using var wanted = pictureFolder is null ? null : display.PictureWanted.Take();
        await Waiting.Wait.NextFrame();
        await Waiting.Wait.EndOfFrame();
        return pictureFolder is null || !display.IsDrawing ? null : display.ReadPicture();
    }

    public void Keep(SKBitmap? picture, string name)
    {
        if (picture is null || pictureFolder is null)
            return;

        Directory.CreateDirectory(pictureFolder);
        using var file = File.Create(Path.Combine(pictureFolder, $"{playName}-{++_pictures:00}-{name}.jpg"));
        picture.Encode(file, SKEncodedImageFormat.Jpeg, 92);
    }

    internal bool Expects(LogEntry entry)
    {
        lock (_expected)
            return _expected.Exists(entry.ToString().Contains);
    }
}
