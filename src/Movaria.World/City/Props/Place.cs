using Movaria.City.Surfaces;
using Movaria.Rendering.Materials;
using Movaria.Roads.Description;

namespace Movaria.City.Props;

/// <summary>Short ways to stand things in a chunk.</summary>
internal static class Place
{
    public static readonly Vector3 Warm = new(92, 60, 29),
        Cool = new(96, 78, 56);
    public static readonly Vector3 Kerb = new(0, StreetSurface.KerbHeight, 0);

    /// <summary>The model of a limit in km/h; none where the country has no such sign.</summary>
    public static string? LimitSign(SignCustom custom, int limit) =>
        custom switch
        {
            SignCustom.European => LimitSign<RoundSign>("Round", limit),
            SignCustom.Quebec => LimitSign<FrenchSign>("French", limit),
            _ => LimitSign<SignFace>("Sign", limit),
        };

    private static string? LimitSign<TFace>(string kind, int limit)
        where TFace : struct, Enum => Enum.TryParse<TFace>("Limit" + limit, out var face) ? kind + face : null;

    public static void Add(this CityChunk chunk, string model, Vector3 at, Vector2 forward) =>
        chunk.Props.Add(new PropPlacement(model, new Frame(at, forward).Matrix, 0));

    /// <summary>A panel of a fence: it leans with the slope, and its posts stay upright.</summary>
    /// <param name="way">What a metre of it covers.</param>
    public static void Panel(this CityChunk chunk, string model, Vector3 foot, Vector3 way)
    {
        var place = new Frame(foot, Vector2.Normalize(Roads.Geometry.Ground.Flat(way))).Matrix;
        (place.M31, place.M32, place.M33) = (way.X, way.Y, way.Z);
        chunk.Props.Add(new PropPlacement(model, place, 0));
    }

    /// <param name="street">The way to a street that the crown arches over.</param>
    public static void Tree(this CityChunk chunk, Vector3 at, int species, ref Dice dice, float size, Vector2? street = null)
    {
        var scale = size * dice.Between(.74f, 1.26f);
        var turn = street is { } way ? MathF.Atan2(way.Y, way.X) + dice.Between(-.5f, .5f) : dice.Between(0, MathF.Tau);
        var matrix = new Frame(at, new Vector2(MathF.Cos(turn), MathF.Sin(turn))).Matrix;
        chunk.Props.Add(
            new PropPlacement("Tree" + species, Matrix4x4.CreateScale(scale, scale * dice.Between(.92f, 1.1f), scale) * matrix, dice.Next())
        );
        if (street is null)
            FallenLeaves.Under(chunk, at, species, size);
    }

    public static void Lantern(this CityChunk chunk, Vector3 at)
    {
        chunk.Add("Lantern", at, Vector2.UnitY);
        chunk.Lamps.Add(new StreetLamp(at + new Vector3(0, 3.9f, 0), Warm * .76f, 16, Halo: 1.3f));
    }

    /// <summary>A mast whose arm reaches over the road.</summary>
    public static void Lamp(this CityChunk chunk, Vector3 at, Vector2 arm, Vector3 colour, float range)
    {
        chunk.Add("Lamp", at, arm);
        chunk.Lamps.Add(new StreetLamp(new Frame(at, arm).At(0, 8.1f, 2.73f), colour, range, ConeAngle: 116, Halo: 1.5f));
    }
}
