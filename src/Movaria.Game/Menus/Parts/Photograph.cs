using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>A picture from the content that fills its place. It is read in the background and held only while it is shown.</summary>
/// <param name="address">Without ".jpg".</param>
public sealed class Photograph(string address) : Element
{
    private AssetHandle<SKImage>? _handle;

    internal static async Task<SKImage> Load(string address, CancellationToken cancel)
    {
        var game = GameHost.Current;
        string path = Path.Combine(game.Get<GameOptions>().ContentFolder, address + ".jpg");
        return await game.Dispatcher.InBackground(() =>
        {
            using var pixels = SKBitmap.Decode(path) ?? throw new InvalidDataException($"{address} is no picture.");
            pixels.SetImmutable();
            return SKImage.FromBitmap(pixels);
        });
    }

    protected override void OnAttached() => Show(_handle = GameHost.Current.Get<Assets>().Load<SKImage>(address)).Forget();

    protected override void OnDetached()
    {
        foreach (var picture in Children.OfType<Picture>())
            picture.Image = null;
        _handle?.Dispose();
        _handle = null;
    }

    private async Task Show(AssetHandle<SKImage> handle)
    {
        await handle;
        if (_handle != handle || handle.Value is not { } image)
            return;

        if (Children is [Picture known])
            known.Image = image;
        else
            Add(new Picture(image, ImageFit.Cover).EnterFrom(0, 0));
    }
}
