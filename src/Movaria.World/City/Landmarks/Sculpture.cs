/*
 * Adds a single model under the name of the concrete class, so renaming a subclass also changes
 * the model it asks for. Subclasses supply only their room.
 */
using Movaria.City.Blocks;
using Movaria.City.Props;

namespace Movaria.City.Landmarks;

/// <summary>A landmark that is one model.</summary>
internal abstract class Sculpture(float room) : Landmark
{
    public override float Room => room;

    public override void Build(CityChunk chunk, Frame site, Block? block, ref Dice dice) => chunk.Add(GetType().Name, site.Origin, site.Forward);
}

internal sealed class Fountain() : Sculpture(7);

internal sealed class Column() : Sculpture(9);

internal sealed class Statue() : Sculpture(5);

internal sealed class Pavilion() : Sculpture(7);
