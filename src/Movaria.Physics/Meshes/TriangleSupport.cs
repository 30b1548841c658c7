/*
 * Presents three corners to Jitter's collision tests as a convex shape, with the corner farthest
 * along a direction as its support point and the mean of the corners as its centre.
 */
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Movaria.Physics.Meshes;

/// <summary>A single triangle as the narrow phase wants to see it.</summary>
internal readonly struct TriangleSupport(Vector3 a, Vector3 b, Vector3 c) : ISupportMappable
{
    public void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 d = direction.ToNumerics();
        // The farthest point of a triangle is at a corner, so comparing three dot products is
        // enough; ties go to the earlier corner.
        float da = Vector3.Dot(a, d),
            db = Vector3.Dot(b, d),
            dc = Vector3.Dot(c, d);
        result = (da >= db ? (da >= dc ? a : c) : (db >= dc ? b : c)).ToJitter();
    }

    public void GetCenter(out JVector point) => point = ((a + b + c) / 3).ToJitter();
}
