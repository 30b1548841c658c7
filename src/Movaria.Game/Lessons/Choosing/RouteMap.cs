/*
 * Paints a city map with one lesson's route, a pin at both ends and any mistakes. Show measures
 * the route's bounding box and starts two animations: one moves the framing from the present view
 * to the new one, the other lengthens the line. Paint works out the scale from the framing of that
 * moment and places everything through one MapView, so map, line and pins stay aligned. Until Show
 * has been called, nothing is painted.
 */
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Navigation;
using SkiaSharp;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>The city from above. It glides to a lesson's route and draws it from the start to the flag.</summary>
public sealed class RouteMap : Element
{
    private const float LargestScale = 1.3f,
        PinHeight = 52;
    private static readonly Motion Drawing = new(0.9f, Ease.Out);

    private readonly Edges _covered;
    private readonly MinimapProfile _map;
    private readonly AnimatedValue _glide,
        _drawn;
    private LessonRoute? _route;
    private string _number = "";
    private Framing _from,
        _to;

    /// <param name="covered">What other things hide at its edges; the route and its pins are fitted into the rest.</param>
    public RouteMap(MinimapProfile map, Edges covered)
    {
        (_map, _covered) = (map, covered);
        (_glide, _drawn) = (new(this, 1), new(this, 1));
    }

    /// <summary>Places to mark with a warning.</summary>
    public IReadOnlyList<Vector3> Mistakes { get; init; } = [];

    private Framing Current => new(Vector2.Lerp(_from.Centre, _to.Centre, _glide.Value), Vector2.Lerp(_from.Size, _to.Size, _glide.Value));

    public void Show(LessonRoute route, int number)
    {
        var places = route.Nodes.Select(node => new Vector2(node.worldPosition.X, node.worldPosition.Z)).ToList();
        // The route needs at least one node, as Aggregate throws on an empty list.
        var (min, max) = (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
        // Both sides are at least 1, so that a route with no extent along one axis doesn't make
        // Paint divide by zero.
        var next = new Framing((min + max) / 2, Vector2.Max(max - min, Vector2.One));
        (_from, _to) = (_route is null ? next : Current, next);
        (_route, _number) = (route, $"{number}");
        // Reset only after Current has been read above: a lesson chosen in mid-glide then starts
        // from the view on screen.
        _glide.Jump(0);
        _glide.To(1, Tempo.Slow);
        _drawn.Jump(0);
        _drawn.To(1, Drawing, 0.1f);
    }

    protected override void Paint(Painter painter)
    {
        if (_route is not { Nodes: var nodes })
            return;

        var free = new SKRect(_covered.Left, _covered.Top + PinHeight, Bounds.Width - _covered.Right, Bounds.Height - _covered.Bottom);
        var (centre, size) = Current;
        // The tighter side decides: a route of 1000 by 400 in a free area of 800 by 600 gives
        // min(0.8, 1.5) = 0.8. One of 100 by 100 would give 6 and is held at 1.3.
        float scale = MathF.Min(LargestScale, MathF.Min(free.Width / size.X, free.Height / size.Y));
        var view = new MapView(LocalBounds, new SKPoint(free.MidX, free.MidY), centre, scale);
        painter.Canvas.Save();
        painter.Canvas.ClipRect(LocalBounds);
        if (!_map.Paint(painter, view))
            this.After(0, static map => map.Invalidate());
        painter.Canvas.Restore();

        using var builder = new SKPathBuilder();
        builder.MoveTo(view.Show(nodes[0].worldPosition));
        // With 10 nodes and _drawn at 0.5 the line reaches node 4; at 1 it reaches node 9, the
        // last.
        for (int node = 1; node < nodes.Count * _drawn.Value; node++)
            builder.LineTo(view.Show(nodes[node].worldPosition));
        using var line = builder.Detach();
        painter.PathOutline(line, Palette.Signal.WithAlpha(46), 22);
        painter.PathOutline(line, Palette.Signal, 6);

        // Pin runs first, being an argument, so its plate lies beneath the icon.
        painter.Icon(Symbol.FlagCheckered, Square(Pin(painter, view.Show(nodes[^1].worldPosition), Palette.Paper), 24), Palette.Ink);
        painter.TextAt(_number, TypeScale.Heading, Pin(painter, view.Show(nodes[0].worldPosition), Palette.Signal), Palette.Ink);
        foreach (var place in Mistakes)
        {
            painter.Circle(view.Show(place), 15, Palette.Ink);
            painter.Icon(Symbol.AlertOctagon, Square(view.Show(place), 26), Palette.Amber);
        }
    }

    private static SKRect Square(SKPoint middle, float size) => SKRect.Create(middle.X - size / 2, middle.Y - size / 2, size, size);

    /// <returns>The middle of its plate.</returns>
    private static SKPoint Pin(Painter painter, SKPoint foot, SKColor colour)
    {
        // For a foot at (100, 200) the plate spans 81 to 127 across and 148 to 182 down, with its
        // middle at (104, 165).
        var plate = SKRect.Create(foot.X - 19, foot.Y - PinHeight, 46, 34);
        painter.Shadow(plate, Corner.Small, 8, 3, Palette.Ink);
        painter.Circle(foot, 9, Palette.Ink);
        painter.Circle(foot, 6, colour);
        painter.Line(foot.X, foot.Y, foot.X + 3, plate.Bottom, colour, 3);
        painter.Fill(plate, colour, Corner.Small, Corner.Lean);
        return new SKPoint(plate.MidX, plate.MidY);
    }

    private readonly record struct Framing(Vector2 Centre, Vector2 Size);
}
