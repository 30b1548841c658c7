using Movaria.Rendering.Meshes;

namespace Movaria.Cars;

public enum Slot
{
    Shell,
    FrontBumper,
    RearBumper,
    Skirts,
    Bonnet,
    Roof,
    Spoiler,
    MirrorLeft,
    MirrorRight,
    Exhaust,
    Fenders,
    Cargo,
    BobbleHead,
    HangingObject,
    Interior,
    SteeringWheel,
    Details,
    Underbody,
    WiperLeft,
    WiperRight,

    /// <summary>On trailers: it swings up when a car takes the weight.</summary>
    Stand,
}

/// <summary>One replaceable piece; it turns around its pivot if it moves at all.</summary>
public sealed record CarPart(Slot Slot, MeshData Mesh, Vector3 Pivot = default, Vector3 Axis = default);

public sealed record WheelMount(Vector3 Centre, bool Left, bool Steered, bool Rear = false);

/// <summary>A finished car: parts in car space, one wheel mesh for each axle, and named points.</summary>
public sealed record CarModel
{
    public required IReadOnlyList<CarPart> Parts { get; init; }
    public required IReadOnlyList<WheelMount> Mounts { get; init; }
    public required MeshData Wheel { get; init; }

    /// <summary>The same as the front wheel on most cars, wider on fast ones.</summary>
    public required MeshData RearWheel { get; init; }
    public required MeshData Brake { get; init; }
    public required IReadOnlyDictionary<string, Vector3> Anchors { get; init; }

    /// <summary>The whole car in one mesh, for pictures.</summary>
    public MeshData Assemble(bool interior = true)
    {
        var all = new MeshData();
        foreach (var part in Parts)
        {
            if (interior || part.Slot is not (Slot.Interior or Slot.SteeringWheel))
                all.Append(part.Mesh);
        }

        foreach (var mount in Mounts)
        {
            var place = Matrix4x4.CreateScale(mount.Left ? -1f : 1f, 1f, 1f) * Matrix4x4.CreateTranslation(mount.Centre);
            all.Append(mount.Rear ? RearWheel : Wheel, place);
            all.Append(Brake, place);
        }

        // They are all but clear, and a sketch would paint them over what lies behind.
        all.SubMeshes.RemoveAll(part => part.Material is "Lens" or "ShutLine");
        return all;
    }
}
