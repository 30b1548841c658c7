using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.Roads.Building;

/// <summary>Where a motorway crosses itself: a low road, a high one above it, and over both the ramps that turn left, on two more levels.</summary>
internal sealed class InterchangePlanner
{
    /// <summary>From the crossing to the forks of the ramps that turn left and right.</summary>
    private const float ToLeftFork = 680,
        ToRightFork = 350;

    private const float HighRoad = 7.2f,
        LowFlyover = 14.2f,
        HighFlyover = 21.2f;

    /// <summary>The way of a ramp that turns left, up to its arc: metres before the crossing, aside of the carriageway, share of the height.</summary>
    private static readonly (float Before, float Aside, float Height)[] Climb =
    [
        (640, -1.5f, 0),
        (590, 4, .02f),
        (510, 11, .15f),
        (420, 14, .4f),
        (330, 15, .68f),
        (250, 15, .91f),
    ];
    private const float LeftRadius = 235,
        LeftAside = 15;

    /// <summary>Around the ramps that turn left, and below them.</summary>
    private static readonly (float Before, float Aside)[] Slip = [(310, -1.5f), (262, 12), (212, 33)];

    /// <summary>One of the four carriageways that reach the crossing.</summary>
    /// <param name="At">Where on the line the crossing is.</param>
    /// <param name="Side">1 along the line, -1 against it.</param>
    private readonly record struct Way(bool IsHigh, float At, int Side, Vector3 Heading, string Towards);

    private readonly Motorway _motorway;
    private readonly float _width;
    private readonly Func<float, float, Vector3> _aside;
    private readonly float _low,
        _high,
        _length;
    private readonly Way[] _ways;

    /// <param name="width">Of a carriageway.</param>
    /// <param name="aside">The place so far along the line and so far to its right.</param>
    public InterchangePlanner(Motorway motorway, Curve line, float width, Func<float, float, Vector3> aside)
    {
        (_motorway, _width, _aside, _length) = (motorway, width, aside, line.Length);
        (_low, _high) = CrossingOf(line) ?? throw new InvalidDataException($"motorway '{motorway.Id}': its line doesn't cross itself");
        var towards = motorway.Interchange!.Towards;
        _ways =
        [
            new(false, _low, 1, line.DirectionAt(_low), towards[0]),
            new(false, _low, -1, -line.DirectionAt(_low), towards[1]),
            new(true, _high, 1, line.DirectionAt(_high), towards[2]),
            new(true, _high, -1, -line.DirectionAt(_high), towards[3]),
        ];
    }

    /// <summary>Where ramps branch off and join, with the nodes on both carriageways.</summary>
    public IEnumerable<(float At, string Right, string Left)> Cuts =>
        from pass in new[] { _ways[0], _ways[2] }
        from distance in new[] { ToLeftFork, ToRightFork }
        from end in new[] { -1, 1 }
        select (
            pass.At + end * distance,
            NodeOf(pass with { Side = 1 }, leaves: end < 0, distance),
            NodeOf(pass with { Side = -1 }, leaves: end > 0, distance)
        );

    /// <summary>Of the carriageways over the ground.</summary>
    public float HeightAt(float at)
    {
        var away = MathF.Abs(at - _high);
        return HighRoad * (1 - Rendering.Easing.Smooth(105, 292, MathF.Min(away, _length - away)));
    }

    public IEnumerable<Road> Ramps() =>
        from way in _ways
        from next in _ways
        where way.IsHigh != next.IsHigh
        select Vector3.Dot(next.Heading, Ground.Right(way.Heading)) > 0
            ? RampOf(way, next, ToRightFork, "", TurnRight(way, next))
            : RampOf(way, next, ToLeftFork, " Flyover", TurnLeft(way, next));

    private Road RampOf(Way way, Way next, float toFork, string manner, IEnumerable<float[]> via) =>
        new()
        {
            Id = $"{NodeOf(way, leaves: true, toFork)}-ramp",
            Name = $"{next.Towards}{manner} Exit",
            Kind = _motorway.Ramp,
            From = NodeOf(way, leaves: true, toFork),
            To = NodeOf(next, leaves: false, toFork),
            Via = [.. via],
        };

    private IEnumerable<float[]> TurnRight(Way way, Way next)
    {
        var corner = (Before(way, 96, 96 - _width) + After(next, 96, 96 - _width)) / 2;
        return
        [
            .. Slip.Select(step => Point(Before(way, step.Before, step.Aside), 0)),
            Point(corner, 0),
            .. Slip.Reverse().Select(step => Point(After(next, step.Before, step.Aside), 0)),
        ];
    }

    private IEnumerable<float[]> TurnLeft(Way way, Way next)
    {
        var height = way.IsHigh ? HighFlyover : LowFlyover;
        // A quarter of a circle that begins and ends beside the carriageways.
        var aside = _motorway.Median / 2 + _width + LeftAside;
        Vector3 left = -Ground.Right(way.Heading),
            middle = _aside(way.At, 0) - way.Heading * (LeftRadius - aside) + left * (LeftRadius - aside);
        var arc = new[] { 0, 22.5f, 45, 67.5f, 90 }.Select(angle =>
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            return Point(middle + (way.Heading * sin - left * cos) * LeftRadius, height);
        });
        return
        [
            .. Climb.Select(step => Point(Before(way, step.Before, step.Aside), step.Height * height)),
            .. arc,
            .. Climb.Reverse().Select(step => Point(After(next, step.Before, step.Aside), step.Height * height)),
        ];
    }

    private static float[] Point(Vector3 place, float height) => [place.X, place.Z, height];

    /// <summary>So far before the crossing and beside the outer edge of a carriageway.</summary>
    private Vector3 Before(Way way, float metres, float aside) =>
        _aside(way.At - way.Side * metres, way.Side * (_motorway.Median / 2 + _width + aside));

    private Vector3 After(Way way, float metres, float aside) => Before(way, -metres, aside);

    private string NodeOf(Way way, bool leaves, float toFork) =>
        $"{_motorway.Id}.{(way.IsHigh ? "high" : "low")}.{(way.Side > 0 ? "right" : "left")}.{(leaves ? "off" : "on")}{(toFork == ToLeftFork ? 2 : 1)}";

    private static (float First, float Second)? CrossingOf(Curve line)
    {
        const float step = 10;
        var places = Enumerable.Range(0, (int)(line.Length / step)).Select(i => Ground.Flat(line.At(i * step))).ToList();
        for (var i = 0; i + 1 < places.Count; i++)
        for (var k = i + 2; k + 1 < places.Count; k++)
        {
            Vector2 first = places[i + 1] - places[i],
                second = places[k + 1] - places[k],
                between = places[k] - places[i];
            var square = Ground.Cross(first, second);
            float t = Ground.Cross(between, second) / square,
                u = Ground.Cross(between, first) / square;
            if (t is >= 0 and < 1 && u is >= 0 and < 1)
                return ((i + t) * step, (k + u) * step);
        }
        return null;
    }
}
