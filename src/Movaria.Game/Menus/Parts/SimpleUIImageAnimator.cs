using SkiaSharp;

namespace Movaria.Game.Menus.Parts;

/// <summary>The pictures of one cycle, each painted into the area it is given.</summary>
public sealed record CoinAnimationData(IReadOnlyList<Action<Painter, SKRect>> Frames)
{
    private const int FramesATurn = 16;

    private static readonly SKColor Rim = new(0xFFB9770C);

    /// <summary>A coin that turns once about its upright axis.</summary>
    public static readonly CoinAnimationData Coin = new([
        .. Enumerable.Range(0, FramesATurn).Select(frame => Turned(frame * MathF.Tau / FramesATurn)),
    ]);

    private static Action<Painter, SKRect> Turned(float angle) =>
        (painter, area) =>
        {
            float side = MathF.Min(area.Width, area.Height) * 0.42f;
            painter.Canvas.Save();
            painter.Canvas.Translate(area.MidX, area.MidY);
            // Seen from the edge it is still as thick as a coin.
            painter.Canvas.Scale(MathF.Max(0.14f, MathF.Abs(MathF.Cos(angle))), 1);
            painter.Circle(default, side, Palette.Amber);
            painter.Ring(default, side * 0.74f, Rim, side * 0.12f);
            painter.Canvas.Restore();
        };
}

/// <summary>Shows one picture after the other; a whole cycle takes a second, however many there are.</summary>
public sealed class SimpleUIImageAnimator : Element, ITicker
{
    private readonly CoinAnimationData _coinAnimationData;
    private float _timer;

    public SimpleUIImageAnimator(CoinAnimationData coinAnimationData, float size) =>
        (_coinAnimationData, Name, Width, Height, Floats, IsOnTop) = (coinAnimationData, nameof(SimpleUIImageAnimator), size, size, true, true);

    public int CurrentFrame { get; private set; }

    bool ITicker.Tick(float seconds)
    {
        int count = _coinAnimationData.Frames.Count;
        _timer += seconds;
        int steps = (int)(_timer * count);
        if (steps > 0)
        {
            _timer -= steps / (float)count;
            CurrentFrame = (CurrentFrame + steps) % count;
            Invalidate();
        }

        return Root is not null && count > 0;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override void Paint(Painter painter) => _coinAnimationData.Frames.ElementAtOrDefault(CurrentFrame)?.Invoke(painter, LocalBounds);
}
