using Movaria.Cars.Body;
using Movaria.Game.Livery.Drawing;
using Movaria.Game.Livery.Layers;
using Movaria.Game.LiveryStudio.Editing;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Workbench;

/// <summary>
/// A livery without layers: each decal is stamped into one picture. That is quick for as many as you like, but only the last
/// ones can be taken back. The studio works with layers; this is for a paint shop that needs none.
/// </summary>
public sealed class StampedLivery : IDisposable
{
    private const int MostUndoSteps = 20;

    private readonly List<SKBitmap> _undoTex = [];
    private readonly LiverySheet _sheet;
    private readonly GpuTexture _texture;
    private readonly LiveryMap _map;

    /// <param name="texture">What the car wears; it stays the caller's.</param>
    public StampedLivery(LiveryMap map, GpuTexture texture)
    {
        (_map, _texture, _sheet) = (map, texture, new LiverySheet(texture.Width));
        SaveTexture();
    }

    public SKBitmap Picture => _sheet.Picture;

    /// <summary>Stamps a decal there, in the shape that the brush has.</summary>
    public void Paste(Decal decal, SKColorF color, LiveryBrush brush, Vector2 onSheet) =>
        Paint([new DecalLayer(decal, 0, color, onSheet, brush.Scale, brush.BrushRotation)]);

    /// <summary>Adds all layers of a livery, which are one picture from then on.</summary>
    public void BakeLayersToTexture(LayerManager layers) => Paint(layers.Layers);

    /// <returns>False if there is nothing left to take back.</returns>
    public bool Undo()
    {
        if (_undoTex.Count == 0)
            return false;

        using var before = _undoTex[^1];
        _undoTex.RemoveAt(_undoTex.Count - 1);
        before.GetPixelSpan().CopyTo(_sheet.Picture.GetPixelSpan());
        SaveTexture();
        return true;
    }

    public void Dispose()
    {
        _undoTex.ForEach(picture => picture.Dispose());
        _sheet.Dispose();
    }

    private void Paint(IEnumerable<DecalLayer> layers)
    {
        _undoTex.Add(_sheet.Picture.Copy());
        if (_undoTex.Count > MostUndoSteps)
        {
            _undoTex[0].Dispose();
            _undoTex.RemoveAt(0);
        }

        LiveryPainter.Draw(_sheet.Picture, _map, layers);
        SaveTexture();
    }

    private void SaveTexture()
    {
        _sheet.Shrink(_sheet.All);
        _sheet.Send(_texture, _sheet.All);
    }
}
