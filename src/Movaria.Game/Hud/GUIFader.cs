using Movaria.Game.Driving.Keys;

namespace Movaria.Game.Hud;

/// <summary>Takes the HUD away and brings it back. While it is away nobody drives. Without a fader the calls do nothing.</summary>
public sealed class GUIFader : Component
{
    private const float Seconds = 1;

    [Inject]
    private DrivingKeys _keys;
    private IDisposable? _blocked;
    private float _target = 1;
    private float _duration;

    public static float FadeInDuration => Instance.IsAlive ? Seconds : 0;

    public static float FadeOutDuration => FadeInDuration;

    public required Element Canvas { get; init; }

    private static GUIFader? Instance => GameHost.Current.World.Find<GUIFader>();

    public static void FadeIn(float duration = Seconds) => Instance.Alive?.Fade(1, duration);

    public static void FadeOut(float duration = Seconds) => Instance.Alive?.Fade(0, duration);

    public static void FadeInInstantly() => FadeIn(0);

    public static void FadeOutInstantly() => FadeOut(0);

    protected override void OnCreated()
    {
        if (Instance == this)
            return;

        Log.Warning("There shouldn't be more than one GUIFader in the same scene");
        Destroy();
    }

    protected override void OnFrame()
    {
        if (Canvas.Opacity != _target)
            Canvas.Opacity = Math.Clamp(Canvas.Opacity + (_target * 2 - 1) * Time.RealDelta / MathF.Max(_duration, 1e-3f), 0, 1);
    }

    private void Fade(float target, float duration)
    {
        // A fade that is still running jumps to its end.
        Canvas.Opacity = duration > 0 ? _target : target;
        (_target, _duration) = (target, duration);
        Canvas.Inert = target == 0;
        _blocked?.Dispose();
        _blocked = target == 0 ? _keys.Blocked.Take(UntilDestroyed) : null;
    }
}
