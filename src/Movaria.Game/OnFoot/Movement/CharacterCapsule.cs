using Movaria.Game.City.Respawn;

namespace Movaria.Game.OnFoot.Movement;

/// <summary>
/// The room that somebody on foot takes up. It slides along walls, steps onto kerbs, follows slopes, and gives way to a car
/// that comes too near. All who walk are moved by it, in free ride as in sessions.
/// </summary>
public sealed class CharacterCapsule : Component, IWalker
{
    public const Layers Solids = Layers.Default | Layers.Roads | Layers.Props | Layers.Vehicle | Layers.TrafficVehicle | Layers.CarCollider;

    private const int MostSlides = 4;
    private const float Skin = 0.02f,
        StepOffset = 0.36f,
        FootRadius = 0.16f,
        SteepestGround = 0.62f,
        PushSpeed = 0.08f,
        SlowestDodged = 1;

    [Inject]
    private PhysicsModule _physics;

    public float Height { get; init; } = 1.84f;

    public float Radius { get; init; } = 0.28f;

    /// <summary>Whether it stood on the ground after the last move.</summary>
    public bool IsGrounded { get; private set; } = true;

    /// <summary>Whoever moves it starts from rest there.</summary>
    public event Action? Teleported;

    /// <summary>Goes as far as there is room, and down to the ground if it stood there.</summary>
    public void Move(Vector3 way)
    {
        var place = Transform.Position;
        place = MakeRoom(place);
        place = Slide(place, way with { Y = 0 });
        Transform.Position = Settle(place, way.Y);
    }

    /// <inheritdoc/>
    public void Teleport(Vector3? place = null, Quaternion? rotation = null)
    {
        if (rotation is { } turn)
            Transform.Rotation = turn;
        if (place is { } there)
        {
            IsGrounded = true;
            Transform.Position = Settle(there + Vector3.UnitY * 0.1f, -1);
        }

        Teleported?.Invoke();
    }

    /// <summary>A car has been driven against it: it steps aside.</summary>
    private Vector3 MakeRoom(Vector3 place)
    {
        var middle = place + Vector3.UnitY * (Height / 2);
        if (!_physics.SphereCast(middle, Radius * 0.7f, Vector3.UnitY, 0.001f, Solids, out var hit) || hit.Distance > 0)
            return place;
        var away = (hit.Normal with { Y = 0 });
        if (away.LengthSquared() < 1e-4f)
        {
            var (from, way) = hit.Body is { } body ? (body.WorldCenterOfMass, body.Velocity with { Y = 0 }) : (hit.Point, Vector3.Zero);
            away = (middle - from) with { Y = 0 };
            // Out of the way of a train, not along with it.
            if (way.Length() > SlowestDodged)
                away = Vector3.Cross(Vector3.UnitY, way) * (Vector3.Dot(Vector3.Cross(Vector3.UnitY, way), away) < 0 ? -1 : 1);
        }

        return away.LengthSquared() < 1e-6f ? place : place + Vector3.Normalize(away) * PushSpeed;
    }

    private Vector3 Slide(Vector3 place, Vector3 way)
    {
        var first = Vector3.Zero;
        for (int slide = 0; slide < MostSlides && way.LengthSquared() > 1e-8f; slide++)
        {
            float length = way.Length();
            var direction = way / length;
            var (free, normal) = Room(place, direction, length + Skin);
            float gone = Math.Clamp(free - Skin, 0, length);
            place += direction * gone;
            if (gone >= length - 1e-5f)
                break;

            way -= direction * gone;
            way -= normal * MathF.Min(0, Vector3.Dot(way, normal));
            // Between two walls there is no way on.
            if (first != Vector3.Zero && Vector3.Dot(way, first) < 0)
                break;
            first = normal;
        }

        return place;
    }

    /// <summary>How far it can go, and the wall that ends that. What is lower than a step is none.</summary>
    private (float Distance, Vector3 Normal) Room(Vector3 place, Vector3 direction, float distance)
    {
        var normal = Vector3.Zero;
        float low = StepOffset + Radius,
            high = Height - Radius;
        for (int i = 0; i < 3; i++)
        {
            var centre = place + Vector3.UnitY * float.Lerp(low, high, i / 2f);
            if (!_physics.SphereCast(centre, Radius, direction, distance, Solids, out var hit))
                continue;
            var wall = hit.Normal with { Y = 0 };
            // What it touches from behind doesn't hold it.
            if (wall.LengthSquared() < 1e-4f || Vector3.Dot(wall, direction) >= 0)
                continue;
            (distance, normal) = (hit.Distance, Vector3.Normalize(wall));
        }

        return (distance, normal);
    }

    private Vector3 Settle(Vector3 place, float rise)
    {
        // From the height of a step above the feet to as far below: kerbs and slopes are walked, not fallen down.
        float reach = StepOffset + (IsGrounded && rise <= 0 ? StepOffset : MathF.Max(0, -rise));
        var above = place + Vector3.UnitY * (StepOffset + FootRadius);
        if (rise > 0 || !_physics.SphereCast(above, FootRadius, -Vector3.UnitY, reach, Solids, out var ground))
        {
            IsGrounded = false;
            return place + Vector3.UnitY * rise;
        }

        IsGrounded = true;
        // It is inside of something that has run over it, and leaves that to the side: from here it would climb to the roof.
        if (ground.Distance <= 0)
            return place;

        place.Y = above.Y - ground.Distance - FootRadius;
        // Too steep to stand on: it slides off.
        if (_physics.RayCast(above, -Vector3.UnitY, reach + FootRadius + 0.2f, Solids, out var slope) && slope.Normal.Y < SteepestGround)
            place = Slide(place, (slope.Normal with { Y = 0 }) * 0.06f);
        return place;
    }
}
