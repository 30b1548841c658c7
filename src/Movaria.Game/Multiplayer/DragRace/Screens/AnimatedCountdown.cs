using SkiaSharp;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>A number in the middle of the picture that shrinks away, slowly at first.</summary>
internal sealed class AnimatedCountdown : Element, ITicker
{
    private const float ANIMATION_DURATION = 0.75f;

    private readonly Label _text = new("", TypeScale.FigureLarge with { Size = 190 });
    private float _time = ANIMATION_DURATION;

    public AnimatedCountdown()
    {
        (Name, Visible) = ("Countdown", false);
        Add(_text.Pin(Anchor.Center));
    }

    public bool IsPlaying => _time < ANIMATION_DURATION;

    /// <summary>Ends the one before at once.</summary>
    public void Play(string text, SKColor colour)
    {
        bool wasPlaying = IsPlaying;
        (_text.Text, _text.Color, _time, Visible) = (text, colour, 0, true);
        Show();
        if (!wasPlaying)
            Root?.AddTicker(this);
    }

    public void Stop()
    {
        (_time, _text.Text, Visible) = (ANIMATION_DURATION, "", false);
    }

    public bool Tick(float seconds)
    {
        _time += seconds;
        if (!IsPlaying)
            Stop();
        else
            Show();
        return IsPlaying && Root is not null;
    }

    private void Show()
    {
        float gone = MathF.Pow(_time / ANIMATION_DURATION, 4);
        (Zoom, Opacity) = (1 - gone, 1 - gone);
    }
}
