/*
 * Records a city's map as Skia pictures and replays them at any scale. The constructor draws the
 * ground once and the names once for each enlargement; after that the painter holds just these
 * pictures and the style. Paint clips to a frame, sets up the transform, replays the ground and
 * lets PaintNames choose the set of names that is legible at that scale. The pictures count in
 * metres, with z negated because a canvas counts downwards.
 */
using Movaria.City.Plan;
using Movaria.Interface.Painting;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using SkiaSharp;

namespace Movaria.City.Map;

/// <summary>
/// Prints the map of a city: for the big map, the minimap and loading screens. The still part is recorded once;
/// <see cref="Paint"/> replays it at any place and scale. It doesn't hold on to the city, which is far larger: the menus
/// keep maps of places where nobody drives any more.
/// </summary>
public sealed class MapPainter
{
    /// <summary>
    /// Half the side of the recorded square, which is centred on the world's origin.
    /// </summary>
    private const float Reach = 3000;

    /// <summary>Metres: as high as a street is wide.</summary>
    private const float StreetLetters = 10;

    /// <summary>Below so many units in the window, letters can't be read.</summary>
    private const float SmallestLetters = 11;

    /// <summary>
    /// Must ascend, because PaintNames takes the first that is large enough. DrawNames treats 1 as
    /// a special case: names may overlap there.
    /// </summary>
    private static readonly float[] Enlargements = [1, 1.5f, 2.2f, 3.2f];

    private readonly MapStyle _style;
    private readonly SKPicture _ground;

    /// <summary>One for each of the <see cref="Enlargements"/>.</summary>
    private readonly SKPicture[] _names;

    public MapPainter(GeneratedCity city, MapStyle style)
    {
        _style = style;
        var bounds = new SKRect(-Reach, -Reach, Reach, Reach);
        // One recorder serves for all pictures, as each recording is ended before the next begins.
        // ConvertAll runs at once, so no lambda is left behind that would keep the city alive.
        using var recorder = new SKPictureRecorder();
        DrawGround(recorder.BeginRecording(bounds), city);
        _ground = recorder.EndRecording();
        _names = Array.ConvertAll(Enlargements, enlargement =>
        {
            DrawNames(recorder.BeginRecording(bounds), city.Plan, enlargement);
            return recorder.EndRecording();
        });
    }

    /// <param name="metres">Width of the shown piece of land.</param>
    public void Paint(SKCanvas canvas, SKRect frame, Vector2 centre, float metres, bool withNames = true)
    {
        canvas.Save();
        canvas.ClipRect(frame, antialias: true);
        // The clip is set already, so this clears the frame and not the whole canvas.
        canvas.Clear(_style.Land);
        // These act on a point from the last to the first: the centre goes to the origin, metres
        // become units, and the origin goes to the middle of the frame. Showing 1000 m in a frame
        // 200 wide gives .2, so a point 100 m east of the centre lands 20 units to its right.
        canvas.Translate(frame.MidX, frame.MidY);
        canvas.Scale(frame.Width / metres);
        canvas.Translate(-centre.X, centre.Y);
        canvas.DrawPicture(_ground);
        if (withNames)
            PaintNames(canvas, frame.Width / metres);
        canvas.Restore();
    }

    /// <summary>Streets and districts, on a canvas that counts metres, with z downwards.</summary>
    /// <param name="scale">Units of the window a metre: seen from farther away, fewer names are written larger.</param>
    public void PaintNames(SKCanvas canvas, float scale)
    {
        // At .6 units a metre the street letters would be 6, 9 and 13.2 high, so the third set is
        // taken. At .2 even the largest reach just 6.4: FindIndex gives -1 and the last set is
        // used all the same.
        int size = Array.FindIndex(Enlargements, enlargement => StreetLetters * enlargement * scale >= SmallestLetters);
        canvas.DrawPicture(_names[size < 0 ? ^1 : size]);
    }

    private static IEnumerable<Vector2> Line(Curve curve) => curve.Points.ToArray().Select(Ground.Flat);

    private void DrawGround(SKCanvas canvas, GeneratedCity city)
    {
        var plan = city.Plan;
        DrawLand(canvas, city);
        foreach (var railway in plan.Network.Railways)
        {
            // A solid line with narrower dashes in the land's colour on top leaves the ladder
            // pattern of a railway, with .7 m of rail at either edge.
            Stroke(canvas, Line(railway.Track), 3.2f, _style.Rail);
            Stroke(canvas, Line(railway.Track), 1.8f, _style.Land, dashes: [6, 6]);
        }
        // Casings before what they frame, and the beltway on top of the streets.
        foreach (var isMotorway in new[] { false, true })
        foreach (var isCasing in new[] { true, false })
        {
            // Higher ranks come later and so lie on top. As the fills follow in a pass of their
            // own, they cover the casings where streets meet, and no line cuts across a crossing.
            foreach (var road in plan.Roads.Where(road => road.IsMotorway == isMotorway).OrderBy(road => road.Kind.Rank))
                DrawRoad(canvas, road, isCasing);
            foreach (var junction in isMotorway ? [] : plan.Junctions)
                DrawJunction(canvas, junction, isCasing);
        }
        foreach (var line in plan.Elevated)
        {
            Stroke(canvas, Line(line.Line), 4.4f, _style.Casing);
            Stroke(canvas, Line(line.Line), 2.2f, _style.Rail, dashes: [9, 5]);
        }
    }

    private void DrawLand(SKCanvas canvas, GeneratedCity city)
    {
        using var fill = new SKPaint { IsAntialias = true };
        if (city.Plan.Map.Sea is { } sea)
        {
            // Towards is an angle in degrees from +z to +x: 90 with From = 900 puts water from x =
            // 900 to 6000. The strip is twice as long and deep as Reach, so that its far edges lie
            // outside the recorded square.
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(sea.Towards));
            Vector2 away = new(sin, cos),
                along = new(cos, -sin);
            Area(
                [
                    away * sea.From - along * 2 * Reach,
                    away * sea.From + along * 2 * Reach,
                    away * 2 * Reach + along * 2 * Reach,
                    away * 2 * Reach - along * 2 * Reach,
                ],
                _style.Water
            );
        }
        foreach (var (line, width) in city.Plan.Rivers)
            Stroke(canvas, Line(line), width, _style.Water);
        // Painted after the rivers, so a block covers any water under it; the footprints of the
        // chunks' colliders then go on top of the blocks.
        foreach (var block in city.Plan.Blocks)
            Area(block.Outline, ColourOf(block.Use));
        foreach (var site in city.Chunks.SelectMany(chunk => chunk.Colliders).Select(house => house.Footprint))
            Area([site.A, site.B, site.C, site.D], _style.House);

        void Area(IEnumerable<Vector2> outline, SKColor colour)
        {
            fill.Color = colour;
            using var path = Path(outline, isClosed: true);
            canvas.DrawPath(path, fill);
        }
    }

    private void DrawRoad(SKCanvas canvas, RoadShape road, bool isCasing)
    {
        // A street with kerbs at -5 and 5 is drawn 11.5 m wide, and its casing 15.5, which shows 2
        // m on either side.
        var (width, colour) = (road.Kerb(1) - road.Kerb(-1) + (road.IsMotorway ? 0 : 1.5f), ColourOf(road.Kind.Style));
        Stroke(canvas, Along([-6, .. road.Stations, road.Length + 6]), isCasing ? width + 4 : width, isCasing ? _style.Casing : colour);
        // Overpaints the part in the tunnel with a paler colour, which is why it waits for the
        // pass of the fills.
        if (!isCasing && road.Road.Tunnel is not null)
            Stroke(canvas, Along(road.Stations.Where(s => road.IsInTunnel(s))), width, ColorMixing.Mix(colour, _style.Land, .62f));

        IEnumerable<Vector2> Along(IEnumerable<float> stations) => stations.Select(s => Ground.Flat(road.Place(s, road.Middle)));
    }

    private void DrawJunction(SKCanvas canvas, JunctionShape junction, bool isCasing)
    {
        var isMain = junction.Mouths.Any(mouth => mouth.Road.Kind.Style is RoadStyle.Avenue or RoadStyle.Boulevard);
        using var path = Path(junction.Outline.Select(Ground.Flat), isClosed: true);
        using var paint = new SKPaint { IsAntialias = true, Color = isMain ? _style.MainRoad : _style.Road };
        // Stroking the outline 4 m wide adds 2 m outside it, the same as the casing of a road.
        if (isCasing)
            (paint.Color, paint.Style, paint.StrokeWidth) = (_style.Casing, SKPaintStyle.StrokeAndFill, 4);
        canvas.DrawPath(path, paint);
        if (isCasing || !junction.IsRoundabout)
            return;

        paint.Color = _style.Green;
        // Does not go through Path, so z has to be negated here.
        canvas.DrawCircle(junction.Centre.X, -junction.Centre.Z, junction.Island, paint);
    }

    private SKColor ColourOf(LandUse use) =>
        use switch
        {
            LandUse.Water => _style.Water,
            LandUse.Park or LandUse.Mall => _style.Green,
            LandUse.Suburb => ColorMixing.Mix(_style.Built, _style.Green, .35f),
            _ => _style.Built,
        };

    private SKColor ColourOf(RoadStyle style) =>
        style switch
        {
            RoadStyle.Highway or RoadStyle.Ramp => _style.Highway,
            RoadStyle.Avenue or RoadStyle.Boulevard => _style.MainRoad,
            _ => _style.Road,
        };

    private void DrawNames(SKCanvas canvas, CityPlan plan, float enlargement)
    {
        // Points along the names written so far, for this enlargement alone. Who comes first keeps
        // the room, so the order of the loops decides which names survive.
        var taken = new List<SKPoint>();
        using var font = new SKFont(SignFont.Bold, 11) { Subpixel = true, LinearMetrics = true };
        using var ink = new SKPaint { IsAntialias = true, Color = _style.Text };
        using var halo = new SKPaint
        {
            IsAntialias = true,
            Color = _style.Halo,
            Style = SKPaintStyle.Stroke,
            StrokeJoin = SKStrokeJoin.Round,
        };
        // Districts first, then places: where it gets crowded, the smaller names are left out.
        foreach (var district in plan.Map.Districts.Concat(plan.Map.Places).Where(district => district.Name is not null))
        {
            var isPlace = plan.Map.Places.Contains(district);
            // Districts grow with the root, so they don't swamp the map: from 25 to about 45 at
            // 3.2, while places go from 13 to 42.
            font.Size = isPlace ? 13 * enlargement : 25 * MathF.Sqrt(enlargement);
            ink.Color = isPlace ? _style.Text : _style.Text.WithAlpha(190);
            halo.StrokeWidth = isPlace ? 3 : 6;
            var text = isPlace ? district.Name! : district.Name!.ToUpperInvariant();
            var foot = new SKPoint(district.X, -district.Z + (isPlace ? 5 : -22));
            // The line runs through half the height of the letters, not along their foot. Path
            // negates y, hence the minus signs below.
            float half = font.MeasureText(text) / 2,
                middle = foot.Y - font.Size * .34f;
            using var line = Path([new(foot.X - half, -middle), new(foot.X + half, -middle)], isClosed: false);
            using var measure = new SKPathMeasure(line);
            // TryTake stands first on purpose: at enlargement 1 the name is written even if it
            // fails, but a free place is still noted.
            if (!TryTake(taken, measure, 0, 2 * half, font.Size) && enlargement > 1)
                continue;
            foreach (var paint in new[] { halo, ink })
                canvas.DrawText(text, foot.X, foot.Y, SKTextAlign.Center, font, paint);
        }

        (ink.Color, halo.StrokeWidth) = (_style.Text, 3 * enlargement);
        // Roads of the same name count as one street. Those of the highest rank go first and so
        // get the room; within a street the longest road does.
        var streets = plan.Roads.Where(road => road.Road.Name is not null && !road.IsMotorway).GroupBy(road => road.Road.Name);
        foreach (var street in streets.OrderByDescending(street => street.Max(road => road.Kind.Rank)))
        {
            // Once every few hundred metres is enough.
            var written = new List<Vector3>();
            foreach (var road in street.OrderByDescending(road => road.Length))
            {
                var middle = road.Place(road.Length / 2, 0);
                font.Size = (road.Kind.Rank > 2 ? 1.2f : 1) * StreetLetters * enlargement;
                float length = font.MeasureText(street.Key!);
                if (written.Exists(other => Vector3.Distance(other, middle) < 330 * enlargement))
                    continue;
                // Large letters run on over the next blocks of their street.
                float beyond = MathF.Max(0, length + 4 - road.Length) / 2;
                // A name of 100 m on a road of 80 needs 12 m more at either end. That is allowed
                // in the enlarged sets, and there only if the roads of the street add up to at
                // least 100 m.
                if (beyond > 0 && (enlargement == 1 || street.Sum(block => block.Length) < length))
                    continue;
                var points = road
                    .Stations.Select(s => Ground.Flat(road.Place(s, 0)))
                    .Prepend(Ground.Flat(road.Place(0, 0)) - road.Direction(0) * beyond)
                    .Append(Ground.Flat(road.Place(road.Length, 0)) + road.Direction(road.Length) * beyond)
                    .ToList();
                // Keeps the letters from standing on their heads: a path that leads west is
                // reversed, and so is one that leads nearly straight south, which makes its name
                // read upwards.
                var isBackwards = road.Direction(road.Length / 2) is var d && (d.X < -.05f || MathF.Abs(d.X) <= .05f && d.Y < 0);
                using var path = Path(isBackwards ? points.AsEnumerable().Reverse() : points, isClosed: false);
                using var measure = new SKPathMeasure(path);
                if (enlargement > 1 && !TryTake(taken, measure, (measure.Length - length) / 2, length, font.Size))
                    continue;
                // Noted just when the name is really written, so that a crowded road doesn't keep
                // it off the next one.
                written.Add(middle);
                // Centred by the library: it counts an offset along the path twice.
                foreach (var paint in new[] { halo, ink })
                    canvas.DrawTextOnPath(street.Key!, path, new SKPoint(0, font.Size * .34f), true, SKTextAlign.Center, font, paint);
            }
        }
    }

    /// <summary>False if another name is written there already.</summary>
    private static bool TryTake(List<SKPoint> taken, SKPathMeasure measure, float offset, float length, float size)
    {
        // Samples the text at every half letter height. With size 20 that is each 10 m, and a
        // point closer than 24 m to a taken one refuses the name. Nothing is added then, so a
        // refused name blocks no other.
        var places = new List<SKPoint>();
        for (float along = 0; along <= length; along += size / 2)
            places.Add(measure.GetPosition(offset + along));
        if (places.Exists(place => taken.Exists(other => SKPoint.Distance(place, other) < size * 1.2f)))
            return false;
        taken.AddRange(places);
        return true;
    }

    private static void Stroke(SKCanvas canvas, IEnumerable<Vector2> line, float width, SKColor colour, float[]? dashes = null)
    {
        using var path = Path(line, isClosed: false);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = colour,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeCap = dashes is null ? SKStrokeCap.Round : SKStrokeCap.Butt,
        };
        // Dashes get butt caps above, since round ones would lengthen them at both ends and eat
        // into the gaps. The effect must outlive the drawing, and is null for a solid line.
        using var effect = dashes is null ? null : SKPathEffect.CreateDash(dashes, 0);
        paint.PathEffect = effect;
        canvas.DrawPath(path, paint);
    }

    /// <summary>Paper counts downwards, the map upwards.</summary>
    private static SKPath Path(IEnumerable<Vector2> points, bool isClosed)
    {
        // The caller owns the path and has to dispose of it. Without points it comes back empty.
        using var builder = new SKPathBuilder();
        var isFirst = true;
        foreach (var p in points)
        {
            if (isFirst)
                builder.MoveTo(p.X, -p.Y);
            else
                builder.LineTo(p.X, -p.Y);
            isFirst = false;
        }
        if (isClosed)
            builder.Close();
        return builder.Detach();
    }
}
