using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;

namespace Movaria.City.Landscape.Land;

/// <summary>Lets ripe fields stand as high as they are where one drives past them; from afar their colour does.</summary>
internal static class StandingCrops
{
    /// <summary>Metres from the edge of the road to the first row.</summary>
    private const float Verge = 9;

    private const int Deep = 3;

    public static IEnumerable<PropPlacement> Grow(CityPlan plan, RoadBeds beds, LandHeights heights, LandPaint paint)
    {
        if (paint.Fields is not { } fields)
            return [];
        return plan
            .Roads.Where(road => road.Kind.Style is RoadStyle.Country or RoadStyle.Track)
            .AsParallel()
            .AsOrdered()
            .SelectMany(road => Beside(road).ToList())
            .AsSequential();

        IEnumerable<PropPlacement> Beside(RoadShape road)
        {
            // The place of the last piece. The first one in each place stands at the verge, with nothing in front of it.
            var planted = 0f;
            foreach (var side in new[] { -1, 1 })
                for (var s = CropModels.Width; s < road.Length - 2 * CropModels.Width; s += CropModels.Width)
                for (var row = 0; row < Deep; row++)
                {
                    Vector3 At(float along, float share) =>
                        road.Place(s + along * CropModels.Width, road.Kerb(side) + side * (Verge + (row + share) * CropModels.Depth)) is var p
                            ? p with
                            {
                                Y = heights.At(Ground.Flat(p)),
                            }
                            : default;
                    Vector3 middle = At(.5f, .5f),
                        front = At(.5f, 0),
                        back = At(.5f, 1);
                    // The whole piece lies in one field, and by no other road.
                    if (
                        fields.StandingAt(Ground.Flat(middle)) is not { } crop
                        || new[] { front, back, At(0, .5f), At(1, .5f) }.Any(p => fields.StandingAt(Ground.Flat(p)) != crop)
                        || new[] { At(0, 0), At(1, 0), At(0, 1), At(1, 1) }.Any(p => !IsFree(Ground.Flat(p), Verge + row * CropModels.Depth - .6f))
                    )
                        continue;
                    Vector3 across = (At(1, .5f) - At(0, .5f)) * (-side / CropModels.Width),
                        outwards = (back - front) / CropModels.Depth;
                    // The plants in a field aren't all equally tall.
                    var tall = 1 + .06f * MathF.Sin(s * .13f + row * 2) + .05f * MathF.Sin(s * .047f + side);
                    // Behind the last row the field is only painted: the crop sinks into it without a step.
                    if (row == Deep - 1)
                        outwards.Y -= CropModels.HeightOf(crop) * tall / CropModels.Depth;
                    yield return new PropPlacement(
                        CropModels.ModelOf(crop, isFirst: planted != s * side),
                        new Matrix4x4(
                            across.X,
                            across.Y,
                            across.Z,
                            0,
                            0,
                            tall,
                            0,
                            0,
                            outwards.X,
                            outwards.Y,
                            outwards.Z,
                            0,
                            front.X,
                            front.Y,
                            front.Z,
                            1
                        ),
                        .5f
                    );
                    planted = s * side;
                }
        }

        bool IsFree(Vector2 p, float room) =>
            beds.Near(p).Distance > room
            && paint.Wood(p) < .1f
            && !plan.IsOnPasture(p)
            && !plan.Map.Sites.Exists(site => Vector2.Distance(new(site.X, site.Z), p) < 45);
    }
}
