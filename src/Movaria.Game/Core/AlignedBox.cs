namespace Movaria.Game.Core;

/// <summary>A box along the axes; its extents are half its size.</summary>
public readonly record struct AlignedBox(Vector3 Center, Vector3 Extents)
{
    public bool Contains(Vector3 point) => Vector3.LessThanOrEqualAll(Vector3.Abs(point - Center), Extents);

    public bool Encloses(AlignedBox inner) => Contains(inner.Center - inner.Extents) && Contains(inner.Center + inner.Extents);
}
