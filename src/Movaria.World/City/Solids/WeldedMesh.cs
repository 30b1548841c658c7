using System.Runtime.InteropServices;
using Movaria.Physics.Meshes;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.City.Solids;

/// <summary>Gathers triangles and joins corners that lie on each other, so that nothing catches on the seams.</summary>
internal sealed class WeldedMesh
{
    private const float StepsAMetre = 500;

    private readonly Dictionary<(int X, int Y, int Z), int> _known = [];
    private readonly List<Vector3> _corners = [];
    private readonly List<int> _indices = [];
    private readonly List<byte> _surfaces = [];
    private readonly List<ushort> _parts = [];

    /// <param name="part">As in <see cref="StaticMeshDefinition.Parts"/>.</param>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Surface surface, ushort part = 0)
    {
        var (first, second, third) = (IndexOf(a), IndexOf(b), IndexOf(c));
        if (Vector3.Cross(_corners[second] - _corners[first], _corners[third] - _corners[first]).LengthSquared() < 1e-8f)
            return;
        _indices.AddRange(first, second, third);
        _surfaces.Add((byte)surface);
        _parts.Add(part);
    }

    public StaticMeshDefinition Finish() =>
        new StaticMeshDefinition
        {
            Vertices = [.. _corners],
            Indices = [.. _indices],
            Surfaces = [.. _surfaces],
            Parts = _parts.Exists(part => part > 0) ? [.. _parts] : null,
        }.Prepared();

    private int IndexOf(Vector3 corner)
    {
        var cell = Vector3.Round(corner * StepsAMetre);
        ref var index = ref CollectionsMarshal.GetValueRefOrAddDefault(_known, ((int)cell.X, (int)cell.Y, (int)cell.Z), out var isKnown);
        if (!isKnown)
        {
            index = _corners.Count;
            _corners.Add(corner);
        }
        return index;
    }
}
