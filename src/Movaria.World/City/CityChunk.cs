using Movaria.City.Buildings;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Network;

namespace Movaria.City;

/// <summary>One square of the city: made by one thread, and culled as a whole.</summary>
public sealed class CityChunk(Vector2 centre)
{
    /// <summary>From <see cref="NewBuilders"/>; lent until <see cref="Finish"/>, so that their lists needn't grow for each chunk anew.</summary>
    internal MeshBuilder[] Builders { private get; set; } = [];

    private readonly List<(int[] From, int[] To)> _upright = [];
    private Func<Vector2, float>? _heightAt;

    internal MeshBuilder GroundBuilder => Builders[0];
    internal MeshBuilder MarksBuilder => Builders[1];
    internal MeshBuilder SolidBuilder => Builders[2];
    internal MeshBuilder FineBuilder => Builders[3];
    internal MeshBuilder CoarseBuilder => Builders[4];

    internal CityStyle Style { get; init; } = CityStyle.Usual;

    public Vector2 Centre { get; } = centre;

    /// <summary>Roads, pavements, grass, water; also the ground collider.</summary>
    public PackedModel Ground { get; private set; } = PackedModel.Empty;
    public PackedModel Markings { get; private set; } = PackedModel.Empty;

    /// <summary>Bridges, barriers, pillars, canopies; also a collider.</summary>
    public PackedModel Structures { get; private set; } = PackedModel.Empty;

    /// <summary>From near by and from afar.</summary>
    public PackedModel Buildings { get; private set; } = PackedModel.Empty;
    public List<PropPlacement> Props { get; } = [];
    public List<ParkedCar> ParkedCars { get; } = [];
    public List<StreetLamp> Lamps { get; } = [];
    public List<BuildingCollider> Colliders { get; } = [];

    /// <summary>Fences, hedges, garages and sheds: as solid as the houses, but on no map.</summary>
    public List<BuildingCollider> Enclosures { get; } = [];

    /// <summary>Faces that stop a car but aren't drawn, each with its corners in the order of <see cref="MeshBuilder.Quad"/>.</summary>
    public List<(Vector3 A, Vector3 B, Vector3 C, Vector3 D)> Barriers { get; } = [];

    /// <summary>Faces of awnings and signs that hang over the pavement, with their corners in the same order.</summary>
    public List<(Vector3 A, Vector3 B, Vector3 C, Vector3 D)> Overhangs { get; } = [];

    /// <summary>Blocks that nobody can see through, below the roofs of the houses: what stands behind them needn't be drawn.</summary>
    public List<BuildingCollider> Occluders { get; } = [];

    internal void Occlude(Footprint walls, float top) => Occluders.Add(new BuildingCollider(walls, top));

    /// <summary>Makes a box solid; it stands on the ground.</summary>
    internal void Enclose(Frame frame, Vector3 low, Vector3 high) =>
        Enclosures.Add(new BuildingCollider(Footprint.Box(frame, low.X, high.X, low.Z, high.Z), frame.Origin.Y + high.Y) { Foot = frame.Origin.Y });

    /// <summary>What <paramref name="build"/> makes for level ground at height 0 ends up on ground of this height.</summary>
    internal void Raise(float height, Action build)
    {
        if (height == 0)
            build();
        else
            Lay(_ => height, build);
    }

    /// <summary>The same for ground that slopes. Only what stands <see cref="Upright"/> isn't bent with it.</summary>
    internal void Lay(Func<Vector2, float> heightAt, Action build)
    {
        var last = Count();
        _heightAt = heightAt;
        build();
        _heightAt = null;
        foreach (var (from, to) in _upright)
        {
            Move(last, from, heightAt);
            last = to;
        }
        Move(last, Count(), heightAt);
        _upright.Clear();
    }

    /// <summary>A house stands as high as the street in front of it, on a foundation that reaches down to the lowest corner.</summary>
    internal void Upright(Footprint house, Action build)
    {
        if (_heightAt is not { } heightAt)
        {
            build();
            return;
        }
        var height = (heightAt(house.A) + heightAt(house.B)) / 2;
        var lowest = Enumerable.Range(0, 4).Min(corner => heightAt(house[corner])) - height;
        var from = Count();
        build();
        if (lowest < -.05f)
            foreach (var mesh in new[] { FineBuilder, CoarseBuilder })
                for (var side = 0; side < 4; side++)
                    Shell.Blank(mesh, "Concrete", house[side], house[side + 1], lowest - .3f, .2f);
        var to = Count();
        Move(from, to, _ => height);
        _upright.Add((from, to));
    }

    private int[] Count() =>
        [
            .. Builders.Select(builder => builder.Mesh.Positions.Count),
            Props.Count,
            ParkedCars.Count,
            Lamps.Count,
            Colliders.Count,
            Enclosures.Count,
            Occluders.Count,
            Overhangs.Count,
        ];

    private void Move(int[] from, int[] to, Func<Vector2, float> heightAt)
    {
        var next = 0;
        foreach (var builder in Builders)
            Change(builder.Mesh.Positions, p => p + Up(p));
        Change(Props, prop => prop with { Transform = prop.Transform * Matrix4x4.CreateTranslation(Up(prop.Transform.Translation)) });
        Change(ParkedCars, car => car with { Position = car.Position + Up(car.Position) });
        Change(Lamps, lamp => lamp with { Position = lamp.Position + Up(lamp.Position) });
        Change(Colliders, Lift);
        Change(Enclosures, Lift);
        Change(Occluders, Lift);
        Change(Overhangs, face => (face.A + Up(face.A), face.B + Up(face.B), face.C + Up(face.C), face.D + Up(face.D)));

        Vector3 Up(Vector3 p) => new(0, heightAt(new Vector2(p.X, p.Z)), 0);

        BuildingCollider Lift(BuildingCollider house) =>
            heightAt(house.Footprint.Centre) is var height ? house with { Height = house.Height + height, Foot = house.Foot + height } : house;

        void Change<T>(List<T> list, Func<T, T> change)
        {
            for (var i = from[next]; i < to[next]; i++)
                list[i] = change(list[i]);
            next++;
        }
    }

    internal static MeshBuilder[] NewBuilders() => [new(), new(), new(), new(), new()];

    internal void Finish()
    {
        (Ground, Markings, Structures) = (new(GroundBuilder.Mesh), new(MarksBuilder.Mesh), new(SolidBuilder.Mesh));
        Buildings = new(FineBuilder.Mesh, CoarseBuilder.Mesh);
        foreach (var builder in Builders)
            builder.Clear();
        Builders = [];
    }
}

/// <param name="Seed">Between 0 and 1; picks colour or size variants.</param>
/// <param name="Signal">The road's end whose colours a traffic light shows.</param>
public readonly record struct PropPlacement(string Model, Matrix4x4 Transform, float Seed, (Junction Junction, Arm Arm)? Signal = null)
{
    /// <summary>Interned, because thirty thousand trees share a few names.</summary>
    public string Model { get; } = string.Intern(Model);
}

/// <summary>A car at the kerb; which one it is, the scene decides by the seed.</summary>
public readonly record struct ParkedCar(Vector3 Position, Vector3 Heading, float Seed)
{
    /// <summary>A parked lorry, of one of the models that drive on this map.</summary>
    public bool IsLorry { get; init; }
}

/// <param name="Halo">None for lamps that are hidden, or that stand for many.</param>
public readonly record struct StreetLamp(
    Vector3 Position,
    Vector3 Colour,
    float Range,
    float ConeAngle = 360,
    float Halo = 0,
    bool IsInTunnel = false
);

/// <summary>An upright prism: cheap and exact enough for cars.</summary>
/// <param name="Height">The height of its top in the world.</param>
public readonly record struct BuildingCollider(Footprint Footprint, float Height)
{
    /// <summary>Height of the ground it stands on.</summary>
    public float Foot { get; init; }
}
