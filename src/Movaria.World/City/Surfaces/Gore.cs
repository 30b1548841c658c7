using Movaria.City.Plan;
using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Surfaces;

/// <summary>The paved wedge between two roads at a motorway exit or entry, from the fork until there is room for a verge between them.</summary>
internal sealed class Gore
{
    private const float Step = 4,
        Widest = 3.2f;

    /// <summary>Strips side by side, so that the wedge can take the shape of the ground at its end.</summary>
    private const int Strips = 6;

    /// <summary>The edges of curved roads are drawn in long pieces: the wedge reaches a little under them, so that there are no cracks.</summary>
    private const float Lap = .35f,
        LapDepth = .04f;

    private readonly record struct Row(Vector3 Left, Vector3 Right, Vector3 Aside, float Width)
    {
        /// <summary>Those before the first and after the last strip lie under the roads.</summary>
        public Vector3 At(int strip)
        {
            if (strip <= 0 || strip >= Strips)
            {
                var (edge, under) = strip <= 0 ? (Left, -Aside * Lap) : (Right, Aside * Lap);
                return strip is 0 or Strips ? edge : edge + under - Vector3.UnitY * LapDepth;
            }
            var share = (float)strip / Strips;
            var across = Vector3.Lerp(Left, Right, share);
            if (Width <= Widest / 2)
                return across;
            var median = Left.Y - new Median(Width, Right.Y - Left.Y).DepthAt(Width * share);
            return across with { Y = float.Lerp(across.Y, median, Smooth(Widest / 2, Widest, Width)) };
        }
    }

    private readonly Mouth _left,
        _right;
    private readonly List<Row> _rows = [];
    private readonly float _length;

    /// <summary>From left to right, as seen from the fork.</summary>
    public Gore(CityPlan plan, Mouth left, Mouth right)
    {
        (_left, _right) = (left, right);
        var last = Across(0);
        for (var s = Step; s < MathF.Min(left.Road.Length, right.Road.Length) && last.Width < Widest; s += Step)
        {
            if (plan.IsRaised(left.Road, Along(left, s)) || plan.IsRaised(right.Road, Along(right, s)))
                break;
            var next = Across(s);
            if (last.Width <= 0 && next.Width > 0)
            {
                // Where the roads still overlap, their long pieces can leave a crack between them.
                var under = (last.Left + last.Right) / 2 - Vector3.UnitY * LapDepth;
                _rows.Add(new Row(under, under, next.Aside, 0));
                _rows.Add(Between(0));
            }
            var isEnd = next.Width >= Widest;
            if (next.Width > 0)
                _rows.Add(isEnd ? Between(Widest) : next);
            _length = isEnd ? s - Step * (next.Width - Widest) / (next.Width - last.Width) : s;

            Row Between(float width)
            {
                var share = (width - last.Width) / (next.Width - last.Width);
                return new Row(Vector3.Lerp(last.Left, next.Left, share), Vector3.Lerp(last.Right, next.Right, share), next.Aside, width);
            }
            last = next;
        }
    }

    public void Build(MeshBuilder ground, string material)
    {
        for (var i = 0; i + 1 < _rows.Count; i++)
        for (var k = -1; k <= Strips; k++)
            ground.Quad(material, _rows[i].At(k), _rows[i + 1].At(k), _rows[i + 1].At(k + 1), _rows[i].At(k + 1));
    }

    /// <summary>What is left of a stretch of road whose edge on this side has no wedge beside it.</summary>
    public (float From, float To) Clip(RoadShape road, int side, (float From, float To) stretch)
    {
        foreach (var (mouth, inner) in new[] { (_left, 1), (_right, -1) })
            if (mouth.Road == road && side == (mouth.Arm.Leaves ? inner : -inner))
                stretch = mouth.Arm.Leaves
                    ? (MathF.Max(stretch.From, _length), stretch.To)
                    : (stretch.From, MathF.Min(stretch.To, road.Length - _length));
        return stretch;
    }

    /// <summary>Up to the place where those of both roads meet, or the two lie level. A car would be thrown from one onto the other.</summary>
    public void Rails(CityChunk chunk, GuardRails rails)
    {
        const float level = .08f;
        var tip = _length;
        while (tip > Step && Across(tip - Step) is var row && row.Width > 2 * GuardRails.Aside && MathF.Abs(row.Left.Y - row.Right.Y) > level)
            tip -= Step;
        foreach (var (mouth, inner) in new[] { (_left, 1), (_right, -1) })
            if (mouth.Arm.Leaves)
                rails.BuildOnWedge(chunk, mouth.Road, _length, tip, inner);
            else
                rails.BuildOnWedge(chunk, mouth.Road, mouth.Road.Length - _length, mouth.Road.Length - tip, -inner);
    }

    private Row Across(float distance)
    {
        Vector3 left = _left.Place(distance, _left.Right),
            right = _right.Place(distance, -_right.Left);
        var aside = Ground.Right(Ground.Up(_left.Out(distance)));
        return new Row(left, right, aside, Vector3.Dot(right - left, aside));
    }

    private static float Along(Mouth mouth, float distance) => mouth.Arm.Leaves ? distance : mouth.Road.Length - distance;
}
