using Movaria.City.Blocks;
using Movaria.Roads.Description;

namespace Movaria.City.Landmarks;

/// <summary>
/// Something large by which people find the way. Each is a class of its own in this folder, found by being there; the
/// description of a map names it, places it and turns it.
/// </summary>
internal abstract class Landmark
{
    private static readonly Dictionary<string, Landmark> All = typeof(Landmark)
        .Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Landmark)) && !type.IsAbstract)
        .ToDictionary(type => type.Name, type => (Landmark)Activator.CreateInstance(type)!, StringComparer.OrdinalIgnoreCase);

    public static IEnumerable<string> Names => All.Keys;

    public static Landmark Of(string kind) => All[kind];

    /// <summary>Metres around its middle that houses and trees leave free.</summary>
    public virtual float Room => 0;

    /// <summary>What is heard of it, if anything.</summary>
    public virtual LoudPlaceKind? Sound => null;

    /// <summary>Metres from the landmark's middle to where the sound comes from.</summary>
    public virtual float SoundAhead => 0;

    /// <param name="site">On the ground or the sea, looking to where its front faces. Heights count from there.</param>
    /// <param name="block">The land around it; none on a roundabout and outside the towns.</param>
    public abstract void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice);

    public static Frame SiteOf(LandmarkPlace place, float height)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(place.Turn));
        return new Frame(new Vector3(place.X, height, place.Z), new Vector2(sin, cos));
    }
}
