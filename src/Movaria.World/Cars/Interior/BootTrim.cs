using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>
/// The inside of the body behind the doors, on both sides. Without it one would see the road through the car, and the backs of
/// the tail lamps as red crumbs.
/// </summary>
public static class BootTrim
{
    private const float Inset = 0.03f,
        Depth = 0.3f;

    /// <param name="from">How far back the trims of the doors reach.</param>
    public static MeshData Right(CarDesign car, BodySurface surface, float from)
    {
        const int Corner = 8;
        var mesh = new MeshData();
        float tail = car.Size.TailZ + 0.4f,
            aboveArches = 2f * car.Size.WheelRadius + car.Body.ArchGap + 0.03f;
        var rings = new List<Vector3[]>();
        for (float z = from; z > tail; z -= 0.15f)
            rings.Add(Ring(z, 0f));
        for (int i = 0; i <= Corner; i++)
            rings.Add(Ring(tail, i * MathF.PI / 2f / Corner));
        new Shape().Loft(rings, closedRing: false).AddTo(mesh, "Interior", 60f);
        mesh.Kept = [.. Enumerable.Range(0, mesh.Positions.Count)]; // as for the doors
        return mesh;

        // From the lower edge of the windows down, as seen from the middle of the car: 0 is to the right, a quarter turn on is the tail.
        Vector3[] Ring(float z, float angle)
        {
            var (back, right) = MathF.SinCos(angle);
            float top = MathF.Min(surface.Belt(z), car.Side.Deck) + 0.01f,
                low = MathF.Min(top - 0.05f, MathF.Max(top - Depth, aboveArches));
            return
            [
                .. Enumerable
                    .Range(0, 4)
                    .Select(i => surface.Leave(new Vector3(0f, float.Lerp(top, low, i / 3f), z), new Vector3(right, 0f, -back)))
                    .Select(point => point - surface.Normal(point) * Inset),
            ];
        }
    }
}
