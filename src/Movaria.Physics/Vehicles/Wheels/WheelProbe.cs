using Movaria.Physics.Queries;

namespace Movaria.Physics.Vehicles.Wheels;

/// <summary>
/// Finds where the ground lifts a wheel. Several rays across the wheel's outline find the point that a round tyre
/// would touch first, so a wheel rolls up a kerb instead of jumping onto it.
/// </summary>
internal static class WheelProbe
{
    /// <summary>Where the rays are, in wheel radii ahead of the hub.</summary>
    private static readonly float[] Outline = [0, 0.3f, -0.3f, 0.6f, -0.6f, 0.88f, -0.88f];

    private const float RayHeadroom = 0.06f;

    /// <returns>How far the ground pushes the hub up from its place on level ground; null when out of reach.</returns>
    public static float? FindTravel(Wheel wheel, PhysicsQueries queries, in CastFilter filter, Vector3 hub, Vector3 up, Vector3 ahead)
    {
        float radius = wheel.Axle.Tyre.Radius;
        float headroom = wheel.Axle.BumpTravel + RayHeadroom;
        float reach = headroom + radius + wheel.Axle.DroopTravel;
        float highest = float.MinValue;
        wheel.HasGroundPlane = false;
        wheel.GroundBody = null;

        foreach (float place in Outline)
        {
            float offset = place * radius;
            float rise = radius * MathF.Sqrt(1 - place * place);
            Vector3 from = hub + ahead * offset + up * headroom;
            if (!queries.RayCast(from, -up, reach, filter, out CastHit hit))
                continue;

            float ground = headroom - hit.Distance; // above the hub's normal place
            if (place != 0 && ground > -0.2f * radius)
                continue; // a wall, not a step: the body's business
            float travel = ground + rise;
            if (travel <= highest)
                continue;

            highest = travel;
            wheel.Surface = (Surface)hit.Surface;
            wheel.GroundBody = hit.Body;
            wheel.ContactPoint = hit.Point;
            wheel.ContactNormal = NormalAt(hit.Normal, up, ahead, place);
            wheel.GroundPlane = new Plane(hit.Normal, -Vector3.Dot(hit.Normal, hit.Point));
            wheel.HasGroundPlane = true;
        }
        return highest < -wheel.Axle.DroopTravel ? null : highest;
    }

    /// <summary>A cheap guess from the last ground found: for traffic, between two real probes.</summary>
    public static float? GuessTravel(Wheel wheel, Vector3 hub, Vector3 up)
    {
        if (!wheel.HasGroundPlane)
            return null;
        float slope = Vector3.Dot(wheel.GroundPlane.Normal, up);
        if (slope < 0.2f)
            return null;
        float below = Plane.DotCoordinate(wheel.GroundPlane, hub) / slope;
        wheel.ContactPoint = hub - up * below;
        float travel = wheel.Axle.Tyre.Radius - below;
        return travel < -wheel.Axle.DroopTravel ? null : travel;
    }

    /// <summary>One ray straight down: enough for cars that nobody drives.</summary>
    public static float? FindTravelSimply(Wheel wheel, PhysicsQueries queries, in CastFilter filter, Vector3 hub, Vector3 up)
    {
        float headroom = wheel.Axle.BumpTravel + RayHeadroom;
        float reach = headroom + wheel.Axle.Tyre.Radius + wheel.Axle.DroopTravel + 0.1f;
        wheel.HasGroundPlane = queries.RayCast(hub + up * headroom, -up, reach, filter, out CastHit hit);
        if (!wheel.HasGroundPlane)
            return null;
        wheel.Surface = (Surface)hit.Surface;
        wheel.GroundBody = hit.Body;
        wheel.ContactNormal = hit.Normal;
        wheel.GroundPlane = new Plane(hit.Normal, -Vector3.Dot(hit.Normal, hit.Point));
        return GuessTravel(wheel, hub, up);
    }

    /// <summary>On a face the ground pushes along its normal; on the edge of a step, from the edge to the hub.</summary>
    private static Vector3 NormalAt(Vector3 face, Vector3 up, Vector3 ahead, float place)
    {
        float expected = -Vector3.Dot(face, ahead); // where a round wheel touches this slope
        float beyond = place - expected;
        if (MathF.Abs(beyond) < 0.35f)
            return face;
        return Vector3.Normalize(up * MathF.Sqrt(1 - place * place) - ahead * place);
    }
}
