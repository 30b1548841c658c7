using Movaria.Game.City;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Modelling;
using Movaria.Physics.Bodies;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>Cones close the lane to the right of the place.</summary>
internal sealed class RoadworksLayout : EventLayout
{
    public const string Plastic = "PaintedMetal";

    private const float Warning = 50,
        Length = 18,
        Taper = 9,
        HalfWidth = 1.2f;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        if (stop.Node.Lane.Right is null)
            throw new InvalidDataException($"{stop.Place}: there is no lane to close");

        var site = point.AddChild("Site");
        site.Transform.LocalPosition = Vector3.UnitX * stop.Node.Lane.Road!.Kind.LaneWidth;
        AddArea(point, new RouteEventActiveArea(), Zone(width: 30, length: Warning + Length + 10, ahead: (Length - Warning) / 2));
        point.Add(
            new RouteEventAvoidObject
            {
                RouteCollider = point.Add(Zone(width: 14, length: Warning + 1, ahead: 0.5f - Warning / 2)),
                MustAlign = true,
                SpawnPosition = site,
                SpawnOptions = [Cones],
                Warning = Advice.Roadworks,
            }
        );
    }

    private static void Cones(SceneObject site)
    {
        var mesh = Cone();
        for (float along = 0; along <= Length; along += 1.8f)
        {
            var cone = site.AddChild("Cone");
            cone.Transform.LocalPosition = new Vector3(float.Lerp(HalfWidth, -HalfWidth, MathF.Min(1, along / Taper)), 0.01f, along);
            // Driving into them is one mistake, the area's, and no collision on top.
            (cone.Layer, cone.Tag) = (Layers.Props, Tag.IgnoreRules);
            cone.Add(new MeshView { Mesh = mesh });
            cone.Add(
                new Body
                {
                    Definition = new BodyDefinition
                    {
                        Mass = 4,
                        Colliders = [new BoxCollider(new(0.34f, 0.7f, 0.34f)) { Offset = new(0, 0.35f, 0) }],
                    },
                }
            );
        }

        var middle = site.AddChild("Closed");
        middle.Transform.LocalPosition = Vector3.UnitZ * Length / 2;
        middle.Add(new TrafficObstacle(2 * HalfWidth, Length));
        AddArea(middle, new RouteEventForbiddenArea(), Zone(width: 2 * HalfWidth, length: Length - Taper + 2, ahead: Taper / 2 - 1));
        CityMap.Instance.Traffic.Clear(middle.Transform.Position, Length);
    }

    private static MeshData Cone()
    {
        var orange = Colour.Hex(0xFF5A14);
        var cone = new MeshBuilder { Tint = orange };
        cone.Box(Plastic, new Frame(Vector3.Zero, Vector2.UnitY), new(-0.22f, 0, -0.22f), new(0.22f, 0.04f, 0.22f));
        float[] heights = [0.04f, 0.26f, 0.38f, 0.48f, 0.58f, 0.75f];
        for (int band = 0; band < heights.Length - 1; band++)
        {
            cone.Tint = band % 2 == 0 ? orange : Vector3.One;
            cone.Tube(
                Plastic,
                Vector3.UnitY * heights[band],
                Vector3.UnitY * heights[band + 1],
                RadiusAt(heights[band]),
                RadiusAt(heights[band + 1]),
                sides: 12
            );
        }

        return cone.Mesh;

        static float RadiusAt(float height) => 0.17f - 0.19f * height;
    }
}
