using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Rendering.Meshes;

namespace Movaria.Traffic.Drawing;

/// <summary>
/// A car of the catalogue as the street needs it: one mesh for each distance, and its measures for the traffic. The
/// origin lies on the ground under the middle of the body. Joint 0 is the body, each wheel has one of its own.
/// </summary>
public sealed class StreetCar
{
    public StreetCar(CarDesign design, PoolEntry entry)
    {
        (Design, Entry) = (design, entry);
        var near = CarBuilder.Build(design, Detail.Near);
        var plain = CarBuilder.Build(design, Detail.Traffic);
        var cabin = StreetCabin.Build(design, plain);
        MeshData[] levels = [Join(near), Join(plain), Join(CarBuilder.Build(design, Detail.Far))];
        // Measured, not read: a lorry's frame reaches beyond its cab.
        float front = levels[0].Positions.Max(p => p.Z),
            rear = levels[0].Positions.Min(p => p.Z);
        AxlesMiddle = new Vector3(0, 0, -(front + rear) / 2);
        foreach (var level in levels.Append(cabin))
            for (var i = 0; i < level.Positions.Count; i++)
                level.Positions[i] += AxlesMiddle;
        (Model, Cabin) = (new PackedModel(levels), new PackedModel(cabin));
        Wheels = [.. near.Mounts.Select(mount => mount with { Centre = mount.Centre + AxlesMiddle })];
        Type = new VehicleType
        {
            Name = design.Id,
            Share = entry.Share,
            Length = front - rear,
            Width = design.Size.Width,
            Wheelbase = design.Size.Wheelbase,
            FrontOverhang = design.Size.FrontOverhang,
            TopSpeed = IsHeavy ? 23 : 50,
            Acceleration = IsHeavy ? 1.05f : 1.9f,
            Braking = IsHeavy ? 1.9f : 2.4f,
        };
    }

    public CarDesign Design { get; }
    public PoolEntry Entry { get; }
    public VehicleType Type { get; }
    public PackedModel Model { get; }

    /// <summary>With the driver: not for a parked car.</summary>
    public PackedModel Cabin { get; }
    public WheelMount[] Wheels { get; }

    /// <summary>The point between the axles, from which physics measures.</summary>
    public Vector3 AxlesMiddle { get; }

    public bool IsHeavy => Design.Category is "truck" or "bus";

    private static MeshData Join(CarModel car)
    {
        var mesh = new MeshData();
        void Add(MeshData part, Matrix4x4 place, int joint)
        {
            mesh.Append(part, place);
            mesh.Joints.AddRange(Enumerable.Repeat((uint)joint, part.Positions.Count));
            mesh.JointWeights.AddRange(Enumerable.Repeat(255u, part.Positions.Count));
        }

        foreach (var part in car.Parts.Where(part => part.Slot is not (Slot.Interior or Slot.SteeringWheel)))
            Add(part.Mesh, Matrix4x4.Identity, 0);
        foreach (var (index, mount) in car.Mounts.Index())
        {
            var place = Matrix4x4.CreateScale(mount.Left ? -1 : 1, 1, 1) * Matrix4x4.CreateTranslation(mount.Centre);
            Add(mount.Rear ? car.RearWheel : car.Wheel, place, index + 1);
            Add(car.Brake, place, 0);
        }
        PartIndicators(mesh);
        return mesh;
    }

    private static void PartIndicators(MeshData mesh)
    {
        var both = mesh.Part("Indicator");
        mesh.SubMeshes.Remove(both);
        foreach (var triangle in both.Indices.Chunk(3))
            mesh.Part(mesh.Positions[triangle[0]].X < 0 ? "IndicatorLeft" : "IndicatorRight").Indices.AddRange(triangle);
    }
}
