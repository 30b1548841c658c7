using SkiaSharp;

namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>Shows one of the pictures in <c>content/loading</c>; without any, the plain background stays.</summary>
internal sealed class LoadingBackgroundPicker : Component
{
    [Inject]
    private GameOptions _options;

    [Inject]
    private Dispatcher _dispatcher;

    public required Picture Holder { get; init; }

    protected override void OnCreated() => ShowPicture().Forget();

    protected override void OnDestroyed() => Holder.Image = null;

    private static SKImage? ReadAny(string folder)
    {
        if (!Directory.Exists(folder) || Directory.GetFiles(folder, "*.jpg") is not { Length: > 0 } files)
            return null;

        string file = files[Random.Shared.Next(files.Length)];
        using var pixels = SKBitmap.Decode(file) ?? throw new InvalidDataException($"Failed to load the background {file}");
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    private async Task ShowPicture()
    {
        if (await _dispatcher.InBackground(() => ReadAny(Path.Combine(_options.ContentFolder, "loading"))) is not { } image)
            return;

        Own(image);
        if (IsDestroyed)
            return;

        Holder.Image = image;
        Holder.Opacity = 0;
        Holder.FadeTo(1, Tempo.Panel);
    }
}
