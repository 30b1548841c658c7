using Movaria.Rendering.Post;
using SkiaSharp;

namespace Movaria.Rendering;

/// <summary>Finished views as pictures on disk.</summary>
public static class Photo
{
    public const int Width = 1280,
        Height = 720;

    /// <summary>A larger view is scaled down: that stands in for the multisampling of a real graphics card.</summary>
    public static SKBitmap Read(Renderer renderer, CameraView view, int width = Width, int height = Height)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(view.Width, view.Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        renderer.ReadPicture(view).CopyTo(bitmap.GetPixelSpan());
        return bitmap.Resize(new SKImageInfo(width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    public static void SaveJpeg(this SKBitmap picture, string path)
    {
        using var file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Jpeg, 90);
    }
}
