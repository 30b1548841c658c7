using Movaria.City.Plan;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using static Movaria.Rendering.Easing;

namespace Movaria.City.Landscape.Land;

/// <summary>How high the land lies. Along roads it is cut and filled until they lie on it.</summary>
internal sealed class LandHeights(CityPlan plan, RoadBeds beds)
{
    /// <summary>Under a road the land only has to stay out of sight.</summary>
    public const float Sunk = .35f;

    /// <summary>
    /// So far beyond the edge the ground stays level, under the verge, and so much farther where open roads meet: who misses the bend
    /// there crosses the corner between two roads.
    /// </summary>
    private const float Shelf = 5,
        Corner = 14;

    /// <summary>Rise of a bank or a cutting, in metres a metre, once it has become steep. A sharp foot would throw a car.</summary>
    private const float Slope = .5f,
        Foot = 16;

    /// <summary>
    /// In metres. A bank up to the height <see cref="Low"/> rises slowly over the width <see cref="Gentle"/>, so that no car takes off
    /// at its top. From <see cref="High"/> on, banks have the slope above.
    /// </summary>
    private const float Gentle = 16,
        Low = 1,
        High = 3;

    /// <summary>
    /// Around a junction the ground beside the roads lies this much higher: a car that misses the bend drives straight at the bank
    /// of another road, and would jump over it.
    /// </summary>
    private const float Raised = .2f,
        RaisedTo = 35,
        Unraised = 60;

    /// <summary>Where country roads meet, but no railway is near, whose ballast the ground would cover.</summary>
    private readonly Vector2[] _junctions =
    [
        .. plan
            .Junctions.Where(junction =>
                junction.Mouths.Length > 2
                && junction.Mouths.All(mouth => mouth.Road.Kind is { IsOpen: true, IsMotorway: false, RunOff: 0 })
                && plan.Network.Railways.All(railway => railway.Track.Project(junction.Centre).Offset > Unraised + 10)
            )
            .Select(junction => Ground.Flat(junction.Centre)),
    ];

    private readonly Vector2[] _corners =
    [
        .. plan
            .Junctions.Where(junction => junction.Mouths.Length > 2 && junction.Mouths.Any(mouth => mouth.Road.Kind is { IsOpen: true, RunOff: 0 }))
            .Select(junction => Ground.Flat(junction.Centre)),
    ];

    /// <summary>Depth of the sea.</summary>
    private const float SeaBed = 5;

    /// <summary>Higher mountains get steeper, not wider: else they would look like dunes.</summary>
    private const float WidestPeak = 1150;

    private readonly LandShape _shape = plan.Map.Land!;

    public float At(Vector2 p)
    {
        var height = Natural(p);
        var (distance, road) = beds.Near(p);
        if (distance < RoadBeds.Reach)
        {
            var beyond = MathF.Max(0, distance - Shelf - Corner * Nearness(_corners, p));
            var shelf = road - Sunk + Raised * Smooth(0, 3, distance) * Nearness(_junctions, p);
            var bank = shelf + Rise(beyond, height - shelf);
            height = float.Lerp(bank, height, Smooth(RoadBeds.Reach * .7f, RoadBeds.Reach, distance));
        }
        if (beds.RoofAt(p) is { } roof)
            return MathF.Max(height, roof);
        if (plan.Map.Sea is { } sea)
            height = float.Lerp(_shape.Water - SeaBed, height, sea.Cliffs ? Smooth(-7, 5, sea.Inland(p)) : Smooth(-40, 14, sea.Inland(p)));
        return plan.Rivers.Count == 0 ? height : float.Lerp(_shape.Water - 2.5f, height, Smooth(-6, 9 + Bank(p, height), plan.ToRiver(p)));
    }

    /// <summary>From 1 at a junction to 0 away from it.</summary>
    private static float Nearness(Vector2[] junctions, Vector2 p)
    {
        var nearest = float.MaxValue;
        foreach (var junction in junctions)
            nearest = MathF.Min(nearest, Vector2.DistanceSquared(p, junction));
        return 1 - Smooth(RaisedTo, Unraised, MathF.Sqrt(nearest));
    }

    /// <summary>How much of the way up to the land, or down to it, a bank has done so far beyond its foot.</summary>
    private static float Rise(float beyond, float whole)
    {
        var steep = Within(Slope * beyond * beyond / (beyond + Foot), whole);
        return float.Lerp(whole * Smooth(0, Gentle, beyond), steep, Smooth(Low, High, MathF.Abs(whole)));
    }

    /// <summary>A limit with a rounded corner, as the top of a bank has.</summary>
    private static float Within(float limit, float value)
    {
        if (limit <= 0)
            return 0;
        var share = value / limit;
        share *= share;
        return value / MathF.Sqrt(MathF.Sqrt(1 + share * share));
    }

    /// <summary>A river that lies deep has wide banks, but none under the road to a bridge.</summary>
    private float Bank(Vector2 p, float height) => 2.6f * MathF.Max(0, height - _shape.Water - 6) * Smooth(25, 80, beds.FarDistance(p));

    /// <summary>Rivers have made room for themselves, also where no road is near.</summary>
    private float ToValley(Vector2 p) => plan.Rivers.Count == 0 ? float.MaxValue : plan.ToRiver(p) * .8f;

    private float Natural(Vector2 p)
    {
        var far = beds.FarDistance(p);
        var height = plan.Network.Relief.At(p);
        height += _shape.Rough * Smooth(20, 90, far) * (Noise.At(p / 41) * .4f + Noise.At(p / 97) * .6f);
        if (_shape.Mountains is { } mountains)
            height +=
                mountains.Height
                * Smooth(mountains.From, mountains.Full, MathF.Min(far, ToValley(p)))
                * Noise.Ridges(p / MathF.Min(mountains.Height * 3.2f, WidestPeak));
        return height;
    }
}
