/*
 * Draws twenty items that pop up around a start, wait, then leave one after another for the
 * target. The constructor scatters them and works out the whole duration; being attached registers
 * the swarm as a ticker. From then on Tick moves the items, and Paint reads the same places and
 * elapsed time. The clock, not the count of arrivals, ends the flight.
 */
using Movaria.Game.Economy;
using SkiaSharp;

namespace Movaria.Game.Menus.Money;

/// <summary>One flight of banknotes or coins, with its own start and target. It removes itself when the last has arrived.</summary>
public sealed class CurrencySwarm : Element, ITicker
{
    private const int NumberOfPlayers = 20;
    private const float Speed = 12,
        SlowestPace = 60,
        FastestPace = 80,
        WaitForMoney = 0.6f,
        DelayBetweenItems = 0.05f,
        MinSize = 1.25f;
    private static readonly SKColor NoteInk = new(0xFF14693C),
        CoinRim = new(0xFFB9770C);

    private readonly (Vector2 Place, float Pace, float Angle)[] _items = new (Vector2, float, float)[NumberOfPlayers];
    /// <summary>
    /// _halfWay is the square of half the distance: 400 apart gives 160000 / 4 = 40000, or 200
    /// squared. Its minimum of 1 keeps Paint from dividing by zero when start and target coincide.
    /// </summary>
    private readonly float _targetScale,
        _halfWay,
        _duration;
    private float _elapsed;

    public CurrencySwarm(CurrencyType currency, Vector2 start, Vector2 target, float targetScale, float spawnRadius)
    {
        (Name, Currency, Target, _targetScale) = (nameof(CurrencySwarm), currency, target, targetScale);
        (_halfWay, _duration) = (MathF.Max(1, Vector2.DistanceSquared(start, target) / 4), DurationOf(Vector2.Distance(start, target) + spawnRadius));
        var random = Random.Shared;
        for (int i = 0; i < _items.Length; i++)
        {
            var (sine, cosine) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            // The square root spreads the items evenly over the disc; without it they would crowd
            // in the middle.
            var place = start + new Vector2(cosine, sine) * MathF.Sqrt(random.NextSingle()) * spawnRadius;
            _items[i] = (place, float.Lerp(SlowestPace, FastestPace, random.NextSingle()), random.NextSingle() * 360);
        }
    }

    public CurrencyType Currency { get; }

    public Vector2 Target { get; }

    public int Arrived => _items.Count(item => item.Place == Target);

    /// <summary>
    /// Reckons with the slowest pace: a distance of 720 takes 720 / (60 * 12) = 1 second, plus 0.6
    /// of waiting and 20 * 0.05 for the staggered starts, 2.6 in all.
    /// </summary>
    public static float DurationOf(float distance) => distance / (SlowestPace * Speed) + WaitForMoney + DelayBetweenItems * NumberOfPlayers;

    bool ITicker.Tick(float seconds)
    {
        _elapsed += seconds;
        for (int i = 0; i < _items.Length && _elapsed > WaitForMoney + DelayBetweenItems * i; i++)
        {
            ref var item = ref _items[i];
            float way = Vector2.Distance(item.Place, Target),
                step = item.Pace * Speed * seconds;
            // Lands exactly on Target, which the comparisons in Arrived and Paint rely on, and
            // avoids dividing by a way of zero.
            item.Place = way <= step ? Target : Vector2.Lerp(item.Place, Target, step / way);
        }

        Invalidate();
        if (_elapsed >= _duration)
            RemoveFromParent();
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    protected override void Paint(Painter painter)
    {
        // Items appear 0.03 seconds apart, the last after 0.57, just before the first one leaves
        // at 0.6.
        for (int i = 0; i < _items.Length && _elapsed > WaitForMoney * i / NumberOfPlayers; i++)
        {
            var (place, _, angle) = _items[i];
            if (place == Target)
                continue;
            // Full scale up to half way, then shrinking with the squared distance: with a quarter
            // of the way left, 0.25 of _targetScale, but not below MinSize.
            float shrunk = MathF.Max(MinSize, MathF.Min(1, Vector2.DistanceSquared(place, Target) / _halfWay) * _targetScale);
            painter.Canvas.Save();
            painter.Canvas.Translate(place.X, place.Y);
            painter.Canvas.Scale(shrunk * MathF.Min(1, _elapsed / WaitForMoney));
            if (Currency == CurrencyType.Soft)
                PaintNote(painter, angle);
            else
                PaintCoin(painter);
            painter.Canvas.Restore();
        }
    }

    private void PaintNote(Painter painter, float angle)
    {
        painter.Canvas.RotateDegrees(angle + 135 * _elapsed);
        painter.Canvas.Scale(Tilt(angle * 2 + 125 * _elapsed), Tilt(angle * 3 + 95 * _elapsed));
        painter.Fill(new SKRect(-10, -5.5f, 10, 5.5f), Palette.Go, 1);
        painter.Outline(new SKRect(-8.5f, -4, 8.5f, 4), NoteInk, 0.7f, 1);
        painter.Circle(default, 2.5f, NoteInk);
    }

    /// <summary>How long a side looks that is turned out of the picture.</summary>
    private static float Tilt(float degrees) => 0.65f + 0.35f * MathF.Cos(float.DegreesToRadians(degrees));

    private static void PaintCoin(Painter painter)
    {
        painter.Circle(default, 7, Palette.Amber);
        painter.Ring(default, 5.4f, CoinRim, 0.7f);
        painter.Icon(Symbol.Star, new SKRect(-4, -4, 4, 4), CoinRim);
    }
}
