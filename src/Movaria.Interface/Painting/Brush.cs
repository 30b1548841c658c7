using SkiaSharp;

namespace Movaria.Interface.Painting;

/// <summary>
/// A gradient that fits itself to the shape it fills. It remembers its last shader, so an element that
/// keeps its brush and its size allocates nothing when it is painted again.
/// </summary>
public sealed class Brush
{
    private readonly SKColor[] _colors;
    private readonly float _degrees;
    private readonly bool _radial;
    private SKShader? _shader;
    private SKRect _shaderArea;

    private Brush(SKColor[] colors, float degrees, bool radial) => (_colors, _degrees, _radial) = (colors, degrees, radial);

    /// <param name="degrees">0 runs left to right, 90 top to bottom.</param>
    public static Brush Linear(float degrees, params SKColor[] colors) => new(colors, degrees, false);

    public static Brush Radial(params SKColor[] colors) => new(colors, 0, true);

    internal SKShader For(SKRect area)
    {
        if (_shader is not null && _shaderArea == area)
            return _shader;
        _shader?.Dispose();
        _shaderArea = area;
        var middle = new SKPoint(area.MidX, area.MidY);
        if (_radial)
            return _shader = SKShader.CreateRadialGradient(middle, Math.Max(area.Width, area.Height) / 2, _colors, SKShaderTileMode.Clamp);
        var (sin, cos) = MathF.SinCos(_degrees * MathF.PI / 180);
        var reach = (MathF.Abs(cos) * area.Width + MathF.Abs(sin) * area.Height) / 2;
        var offset = new SKPoint(cos * reach, sin * reach);
        return _shader = SKShader.CreateLinearGradient(middle - offset, middle + offset, _colors, SKShaderTileMode.Clamp);
    }
}
