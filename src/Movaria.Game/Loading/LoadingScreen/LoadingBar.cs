using Movaria.Game.Core;
using SkiaSharp;

namespace Movaria.Game.Loading.LoadingScreen;

/// <summary>
/// A lane that is being painted. One step may take seconds, so the bar creeps on between the steps, and its dashes
/// always run.
/// </summary>
internal sealed class LoadingBar : Element, ITicker
{
    private const float CatchUpRate = 9;

    /// <summary>Full before the screen has faded.</summary>
    private const float FinishRate = 30;
    private const float CreepRate = 0.16f;
    private const float DashPitch = 44;
    private const float DashSpeed = 130;

    private float _reached;
    private float _travelled;

    public LoadingBar() => Height = 10;

    /// <summary>The share that is filled now.</summary>
    public float Shown { get; private set; }

    /// <summary>It stands still while the player is asked something: nothing goes on behind the question.</summary>
    public bool Rests { get; set; }

    protected override float Overhang => 16;

    public void Reach(float share) => _reached = Math.Clamp(share, _reached, 1);

    bool ITicker.Tick(float seconds)
    {
        if (Rests)
            return Root is not null;

        float catchUp = (_reached - Shown) * Lag.Share(seconds, 1 / (_reached < 1 ? CatchUpRate : FinishRate));
        float creep = (1 - Shown) * Lag.Share(seconds, 1 / CreepRate);
        Shown += MathF.Max(catchUp, creep);
        _travelled = (_travelled + DashSpeed * seconds) % DashPitch;
        Invalidate();
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override void Paint(Painter painter)
    {
        float end = Bounds.Width * Shown;
        for (float x = end - _travelled; x < Bounds.Width; x += DashPitch)
        {
            var dash = new SKRect(MathF.Max(x, end), 3, MathF.Min(x + DashPitch * 0.55f, Bounds.Width), Bounds.Height - 3);
            if (dash.Width > 0)
                painter.Fill(dash, Palette.Paper.WithAlpha(90), 1, Corner.Lean);
        }

        var filled = SKRect.Create(0, 0, MathF.Max(end, Bounds.Height), Bounds.Height);
        painter.Glow(filled, Palette.Signal.WithAlpha(90), 2, 6, Corner.Lean);
        painter.Fill(filled, Palette.Signal, 2, Corner.Lean);
    }
}
