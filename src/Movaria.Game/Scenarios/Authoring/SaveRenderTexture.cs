using Movaria.Engine.Window;
using SkiaSharp;

namespace Movaria.Game.Scenarios.Authoring;

/// <summary>Saves what can be seen from its object as a picture for a small map.</summary>
public sealed class SaveRenderTexture : Component
{
    [Inject]
    private Display _display;

    [Inject]
    private GameOptions _options;

    public string FileName { get; init; } = "BakedTexture.png";

    /// <summary>Below the content folder, unless a script plays: it mustn't change the game's files.</summary>
    public string Folder => Path.Combine(_options.IsScripted ? _options.SaveFolder! : _options.ContentFolder, "minimaps");

    public async Task BakeTexture()
    {
        using var wanted = _display.PictureWanted.Take();
        var eye = Object.Add(new Viewpoint { Priority = 100 });
        await Wait.NextFrame(UntilDisabled);
        await Wait.EndOfFrame(UntilDisabled);
        eye.Destroy();
        if (!_display.IsDrawing)
            return;
        using var picture = _display.ReadPicture();
        Directory.CreateDirectory(Folder);
        using (var file = File.Create(Path.Combine(Folder, FileName)))
            picture.Encode(file, SKEncodedImageFormat.Png, 100);
        Log.Info($"Texture saved to: {Path.Combine(Folder, FileName)}");
    }
}
