using Movaria.Physics.Bodies;
using Movaria.Roads.Geometry;

namespace Movaria.Game.Rules;

/// <summary>Lays a rule over a piece of road.</summary>
public static class RuleZone
{
    /// <summary>Above and below the road: less than to any bridge.</summary>
    private const float Height = 2;

    /// <param name="place">Where the rule's object stands, looking along <paramref name="heading"/>.</param>
    /// <param name="corners">On the road; the zone is their convex hull.</param>
    public static void Add(SceneObject parent, TrafficRule rule, Vector3 place, Vector3 heading, IEnumerable<Vector3> corners)
    {
        var pose = Pose.Facing(place, heading);
        var hull = corners.SelectMany(corner => new[] { corner - Vector3.UnitY * Height, corner + Vector3.UnitY * Height });
        var shape = new ConvexCollider([.. hull.Select(corner => pose.ToLocal(corner))]);
        parent.AddChild(rule.GetType().Name, zone =>
        {
            zone.Transform.Pose = pose;
            zone.Add(new TriggerZone { Shape = shape, Notices = Layers.Vehicle });
            zone.Add(rule);
        });
    }

    /// <summary>The two corners to the left and right of a point of a line, which runs straight on beyond its ends.</summary>
    public static Vector3[] Across(Curve line, float along, float left, float right)
    {
        var (middle, side) = (line.AtExtended(along), Ground.Right(line.DirectionAt(along)));
        return [middle - side * left, middle + side * right];
    }
}
