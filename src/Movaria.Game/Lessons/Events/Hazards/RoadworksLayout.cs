using Movaria.Game.City;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Modelling;
using Movaria.Physics.Bodies;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>Cones close the lane to the right of the place, for a heap of earth, for pipes, or for no reason that one could see.</summary>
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
        point.Add(
            new RouteEventAvoidObject
            {
                Stretch = stop.Stretch(Warning, Length + 5),
                MustAlign = true,
                SpawnPosition = site,
                SpawnOptions = [Cones, site => CloseFor(site, Earth()), site => CloseFor(site, Pipes())],
                Warning = Advice.Roadworks,
            }
        );
    }

    private static void Cones(SceneObject site)
    {
        var mesh = Cone();
        for (float along = 0; along <= Length; along += 1.8f)
        {
            var place = new Vector3(float.Lerp(HalfWidth, -HalfWidth, MathF.Min(1, along / Taper)), 0.01f, along);
            Put(site, place, mesh, new(0.34f, 0.7f, 0.34f), mass: 4);
        }

        var middle = site.AddChild("Closed");
        middle.Transform.LocalPosition = Vector3.UnitZ * Length / 2;
        middle.Add(new TrafficObstacle(2 * HalfWidth, Length));
        AddArea(middle, new RouteEventForbiddenArea(), Zone(width: 2 * HalfWidth, length: Length - Taper + 2, ahead: Taper / 2 - 1));
        CityMap.Instance.Traffic.Clear(middle.Transform.Position, Length);
    }

    private static void CloseFor(SceneObject site, MeshData load)
    {
        Cones(site);
        Put(site, new(0, 0.01f, (Length + Taper) / 2), load, new(1.5f, 0.8f, 4), mass: 2000);
    }

    private static void Put(SceneObject site, Vector3 place, MeshData mesh, Vector3 size, float mass)
    {
        var thing = site.AddChild("Thing");
        thing.Transform.LocalPosition = place;
        // Driving into them is punished once, by the rule for this area, and not as a collision as well.
        (thing.Layer, thing.Tag) = (Layers.Props, Tag.IgnoreRules);
        thing.Add(new MeshView { Mesh = mesh });
        thing.Add(
            new Body
            {
                Definition = new BodyDefinition { Mass = mass, Colliders = [new BoxCollider(size) { Offset = Vector3.UnitY * size.Y / 2 }] },
            }
        );
    }

    private static MeshData Earth()
    {
        var heap = new MeshBuilder();
        foreach (float along in (float[])[-1.2f, 0, 1.2f])
            heap.Dome("Soil", Vector3.UnitZ * along, 0.85f, 0.85f - 0.15f * MathF.Abs(along), sides: 14, rows: 4);
        return heap.Mesh;
    }

    private static MeshData Pipes()
    {
        const float radius = 0.24f;
        var pipes = new MeshBuilder { Tint = Colour.Hex(0xC8622E) };
        foreach (var (x, row) in ((float, int)[])[(-2, 0), (0, 0), (2, 0), (-1, 1), (1, 1)])
        {
            var middle = new Vector3(x * radius, radius * (1 + 1.73f * row), 0);
            pipes.Tube(Plastic, middle + 2 * Vector3.UnitZ, middle - 2 * Vector3.UnitZ, radius, radius, sides: 14);
        }

        return pipes.Mesh;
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
