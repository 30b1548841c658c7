using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Plan;

/// <summary>Where a herd crosses a road, with a meadow to either side.</summary>
public sealed class Pasture(Herd herd, RoadShape road)
{
    /// <summary>Of each meadow, in metres along the road and away from it.</summary>
    public const float Length = 24,
        Depth = 13;

    /// <summary>Between the road's edge and the meadow.</summary>
    private const float Verge = 4.5f;

    private readonly float _along = herd.At * road.Length;

    public Herd Herd => herd;

    public RoadShape Road => road;

    public Vector3 Crossing => road.Place(_along, road.Middle);

    public Vector3 Heading => Ground.Up(road.Direction(_along), 0);

    /// <summary>Of the road, from kerb to kerb.</summary>
    public float Width => road.Kerb(1) - road.Kerb(-1);

    /// <summary>1 if the herd grazes to the right of the road at first, else -1.</summary>
    public int Home => herd.Side == Side.Right ? 1 : -1;

    /// <summary>The middle of one of its meadows, at the road's height.</summary>
    public Vector3 Meadow(int side) => road.Place(_along, road.Kerb(side) + side * (Verge + Depth / 2));

    /// <summary>Metres to the right of the road's middle.</summary>
    public float Aside(Vector3 place) => Vector3.Dot(place - Crossing, Ground.Right(Heading));

    public bool Covers(Vector2 p, float margin)
    {
        var (way, heading) = (p - Ground.Flat(Crossing), road.Direction(_along));
        return MathF.Abs(Vector2.Dot(way, heading)) < Length / 2 + margin
            && MathF.Abs(Ground.Cross(heading, way)) < Width / 2 + Verge + Depth + margin;
    }
}
