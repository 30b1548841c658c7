/*
 * Keeps a row of 32 bits for each layer, where bit n says whether it collides with layer n.
 */
namespace Movaria.Physics.Filters;

/// <summary>Says which layers collide with which. Everything collides until told otherwise.</summary>
public sealed class LayerMatrix
{
    public const int LayerCount = 32;

    private readonly uint[] _collidesWith = Enumerable.Repeat(uint.MaxValue, LayerCount).ToArray();

    public bool Collides(int layerA, int layerB) => (_collidesWith[layerA] & (1u << layerB)) != 0;

    /// <summary>
    /// Writes both rows, so Collides can read just one and the order of its arguments doesn't
    /// matter.
    /// </summary>
    public void SetCollides(int layerA, int layerB, bool collides)
    {
        SetBit(layerA, layerB, collides);
        SetBit(layerB, layerA, collides);
    }

    private void SetBit(int row, int column, bool value)
    {
        if (value)
            _collidesWith[row] |= 1u << column;
        else
            _collidesWith[row] &= ~(1u << column);
    }
}
