using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Movaria.Rendering.Lighting;

/// <summary>
/// Hundreds of lamps for a forward renderer without compute shaders: a flat grid over the ground before the camera
/// lists the lights that reach each cell. A city is flat, so this beats clusters along the view.
/// </summary>
internal sealed class LightGrid(GL gl) : IDisposable
{
    public const int Side = 48;
    public const float CellSize = 8;

    // A queue at a junction at night needs over twenty; a lamp that finds no room would light squares.
    private const int MostInCell = 32,
        Cells = Side * Side;
    private const float CellRadius = CellSize * .71f;

    private readonly byte[] _counts = new byte[Cells];
    private readonly ushort[] _slots = new ushort[Cells * MostInCell];
    private readonly float[] _packed = new float[Cells * (2 + MostInCell)];

    public HashSet<LocalLight> All { get; } = [];

    /// <summary>Those that are on and reach the grid.</summary>
    public LampTable Lamps { get; } = new(gl);
    public Vector2 Corner { get; private set; }

    /// <summary>Row of the lamps' table at which the cells begin.</summary>
    public int FirstCell { get; private set; }

    public void Build(Vector3 eye, Vector3 forward)
    {
        const float half = Side * CellSize / 2;
        // The grid's rim fades, so the camera keeps well inside.
        var corner = (Flat(eye) + Flat(forward) * half * .6f - new Vector2(half)) / CellSize;
        Corner = new Vector2(MathF.Floor(corner.X), MathF.Floor(corner.Y)) * CellSize;
        Lamps.Clear();
        Array.Clear(_counts);
        foreach (var light in All)
        {
            if (light.On && light.Colour != Vector3.Zero && List(light, (ushort)Lamps.Count))
                Lamps.Add(light);
        }
        FirstCell = Lamps.Upload(Pack());
    }

    public void Bind() => Lamps.Bind();

    public void Dispose() => Lamps.Dispose();

    private static Vector2 Flat(Vector3 v) => new(v.X, v.Z);

    /// <summary>Enters it in the cells that it reaches; false if it lies outside.</summary>
    private bool List(LocalLight light, ushort index)
    {
        Vector2 place = Flat(light.Position) - Corner,
            way = Flat(light.Direction);
        // A beam only reaches what lies before it, so its circle is smaller.
        var (middle, reach) = light.IsBeam ? (place + way * light.Range / 2, light.Range * .65f) : (place, light.Range);
        Vector2 low = Vector2.Max((middle - new Vector2(reach)) / CellSize, Vector2.Zero),
            high = Vector2.Min((middle + new Vector2(reach)) / CellSize, new Vector2(Side));
        if (low.X >= high.X || low.Y >= high.Y)
            return false;

        var spread = light.IsBeam ? MathF.Tan(light.HalfCone) : 0;
        for (var z = (int)low.Y; z < high.Y; z++)
        for (var x = (int)low.X; x < high.X; x++)
        {
            var (cell, centre) = (z * Side + x, new Vector2(x + .5f, z + .5f) * CellSize);
            if (_counts[cell] == MostInCell || Vector2.DistanceSquared(centre, middle) > (reach + CellRadius) * (reach + CellRadius))
                continue;
            if (!light.IsBeam || MathF.Abs(Vector2.Cross(centre - place, way)) < (Vector2.Dot(centre - place, way) + CellRadius) * spread + CellSize)
                _slots[cell * MostInCell + _counts[cell]++] = index;
        }
        return true;
    }

    /// <summary>For each cell where its list begins and how long it is, then all the lists; four numbers make a row.</summary>
    private ReadOnlySpan<Vector4> Pack()
    {
        var end = 2 * Cells;
        for (var cell = 0; cell < Cells; cell++)
        {
            (_packed[2 * cell], _packed[2 * cell + 1]) = (end, _counts[cell]);
            for (var i = 0; i < _counts[cell]; i++)
                _packed[end++] = _slots[cell * MostInCell + i];
        }
        return MemoryMarshal.Cast<float, Vector4>(_packed.AsSpan(0, (end + 3) & ~3));
    }
}
