using Movaria.City;

namespace Movaria.Game.City;

/// <summary>What a feature works out of every map and adds to its scene. It is found by being there.</summary>
public abstract class MapFitting
{
    /// <summary>Does the slow part, on any thread.</summary>
    public abstract MapPart Prepare(GeneratedCity city);
}

/// <param name="Name">That of its object in the map's scene.</param>
public record MapPart(string Name, Template Furnish);
