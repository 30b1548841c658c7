/*
 * Throws confetti up from a point and shows a banner, then leaves after a fixed time. The
 * constructor draws a throw and a spin for each scrap, and these don't change afterwards. Ticks
 * just add to the age and ask for a repaint, and painting works out every position from that age,
 * so no motion is stored between frames.
 */
using SkiaSharp;

namespace Movaria.Game.Garage.Elements;

/// <summary>Confetti over a car that has just been bought, and a word to go with it. It leaves by itself.</summary>
internal sealed class Celebration : Element, ITicker
{
    public const float Seconds = 3.2f;
    private const int Scraps = 140;
    private const float Drag = 2.6f,
        FallSpeed = 150;
    private static readonly SKColor[] Colours = [Palette.Signal, Palette.Paper, Palette.Amber, Palette.Signal, Palette.Route];

    private readonly Vector2 _centre;
    private readonly (Vector2 Throw, float Spin)[] _scraps = new (Vector2, float)[Scraps];
    private float _age;

    /// <param name="centre">Of the car, from (0, 0) at the bottom left to (1, 1).</param>
    public Celebration(string words, Vector2 centre)
    {
        (Name, Inert, _centre) = (nameof(Celebration), true, centre);
        // The seed is fixed, so the burst looks the same each time.
        var random = new Random(Scraps);
        for (int i = 0; i < Scraps; i++)
        {
            // The angle stays 0.15 radians clear of both horizontals, so the sine is positive and,
            // negated, points up the screen.
            var (sine, cosine) = MathF.SinCos(float.Lerp(0.15f, MathF.PI - 0.15f, random.NextSingle()));
            _scraps[i] = (new Vector2(cosine * 1.15f, -sine) * float.Lerp(350, 1300, random.NextSingle()), float.Lerp(-11, 11, random.NextSingle()));
        }

        var plate = Plates.Banner(Palette.Signal);
        Add(plate.Holding(new Label(words, TypeScale.Title, Palette.Ink)).Pad(Space.Xl, Space.S).Pin(Anchor.Top, top: 24).EnterFrom(0, -60));
        this.LeaveAfter(Seconds);
    }

    bool ITicker.Tick(float seconds)
    {
        _age += seconds;
        Invalidate();
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override void Paint(Painter painter)
    {
        // The centre counts up from the bottom but painting counts down from the top, hence 1 - Y.
        var origin = new Vector2(_centre.X * Bounds.Width, (1 - _centre.Y) * Bounds.Height);
        // Seconds' worth of throw covered under drag: 0 at first, about 0.36 after one second,
        // never above 1 / 2.6 = 0.38. A throw of 1300 thus carries at most 500.
        float flown = (1 - MathF.Exp(-Drag * _age)) / Drag;
        for (int i = 0; i < Scraps; i++)
        {
            var (thrown, spin) = _scraps[i];
            // The fall uses the time that drag has taken from the throw, so it starts from rest
            // and nears 150 a second: about 97 after the first second.
            var at = origin + thrown * flown + new Vector2(14 * MathF.Sin(spin * _age * 0.5f), FallSpeed * (_age - flown));
            var half = new Vector2(MathF.Cos(spin * _age + i), MathF.Sin(spin * _age + i)) * 6;
            // The changing width, from 1 to 7, makes a flat line look like paper turning over.
            painter.Line(
                at.X - half.X,
                at.Y - half.Y,
                at.X + half.X,
                at.Y + half.Y,
                Colours[i % Colours.Length],
                1 + 6 * MathF.Abs(MathF.Sin(spin * _age * 0.7f + i))
            );
        }
    }
}
