using System.Runtime.InteropServices;
using Movaria.Physics.Meshes;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Drawing;

/// <summary>A place on the paint of a car.</summary>
/// <param name="Place">In the car's space.</param>
/// <param name="OnSheet">On the sheet that liveries are painted on, 0 to 1 from its lower left corner.</param>
public readonly record struct PaintPoint(Vector3 Place, Vector2 OnSheet);

/// <summary>
/// Finds the paint that a ray meets. Making it takes a few tenths of a second, on any thread; it knows the parts that the
/// car had then.
/// </summary>
public sealed class PaintedSkin
{
    private readonly List<Vector3> _corners = [];
    private readonly List<Vector2> _sheet = [];
    private readonly List<bool> _isPaint = [];
    private readonly TriangleBvh _body;

    public PaintedSkin(CarModel car)
    {
        foreach (var part in car.Parts)
        {
            if (part.Slot is not (Slot.Interior or Slot.SteeringWheel or Slot.BobbleHead or Slot.HangingObject))
                Add(part.Mesh);
        }

        _body = new(CollectionsMarshal.AsSpan(_corners), Enumerable.Range(0, _corners.Count).ToArray());
    }

    /// <summary>False if the ray meets no paint first, but glass, a lamp or nothing.</summary>
    public bool TryHit(Vector3 from, Vector3 direction, out PaintPoint point)
    {
        point = default;
        float distance = float.MaxValue;
        if (!_body.RayCast(from, direction, ref distance, out int slot) || _body.TriangleOf(slot) is var triangle && !_isPaint[triangle])
            return false;

        var place = from + direction * distance;
        var (b, c) = SharesOf(place, _corners[3 * triangle], _corners[3 * triangle + 1], _corners[3 * triangle + 2]);
        var (a, ab, ac) = (_sheet[3 * triangle], _sheet[3 * triangle + 1], _sheet[3 * triangle + 2]);
        point = new(place, a + (ab - a) * b + (ac - a) * c);
        return true;
    }

    /// <summary>Where a ray meets the car, on paint or not. Null beside it.</summary>
    public Vector3? PlaceAt(Vector3 from, Vector3 direction)
    {
        float distance = float.MaxValue;
        return _body.RayCast(from, direction, ref distance, out _) ? from + direction * distance : null;
    }

    private void Add(MeshData mesh)
    {
        // The joints between panels are drawn just above the paint, and lenses are all but clear.
        foreach (var part in mesh.SubMeshes.Where(part => part.Material is not ("ShutLine" or "Lens")))
        {
            bool isPaint = part.Material is "BodyPaint" or "PaintSecond";
            for (int i = 0; i < part.Indices.Count; i++)
            {
                var uv = mesh.Uvs[part.Indices[i]];
                _corners.Add(mesh.Positions[part.Indices[i]]);
                _sheet.Add(uv with { Y = 1 - uv.Y });
                // What has no place on the sheet lies at its origin.
                if (i % 3 == 2)
                    _isPaint.Add(isPaint && mesh.Uvs[part.Indices[i - 1]] != default);
            }
        }
    }

    /// <summary>How much the second and the third corner count at a point of the triangle.</summary>
    private static (float Second, float Third) SharesOf(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a,
            ac = c - a,
            way = point - a;
        float along = Vector3.Dot(ab, ab),
            across = Vector3.Dot(ac, ac),
            both = Vector3.Dot(ab, ac),
            first = Vector3.Dot(way, ab),
            second = Vector3.Dot(way, ac),
            area = MathF.Max(along * across - both * both, 1e-20f);
        return ((across * first - both * second) / area, (along * second - both * first) / area);
    }
}
