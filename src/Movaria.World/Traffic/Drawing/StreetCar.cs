using System.Text.Json;
using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.Cars.Parts;
using Movaria.Engine.Files;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Traffic.Drawing;

/// <summary>
/// A car of the catalogue as the street needs it: one mesh for each distance, and its measures for the traffic. The
/// origin lies on the ground under the middle of the body. Joint 0 is the body, each wheel has one of its own.
/// </summary>
public sealed class StreetCar
{
    private static readonly string Code = $"{ModelFile.Version} {CodeVersion.Of(typeof(StreetCar), typeof(PackedModel))}";

    /// <param name="keep">Building a car takes a hundred times as long as reading it.</param>
    public StreetCar(CarDesign design, PoolEntry entry, Keep keep)
    {
        (Design, Entry) = (design, entry);
        using var file = new BinaryReader(keep("street-car", $"{Code} {JsonSerializer.Serialize(design)}", () => new MemoryStream(Build(design))));
        var length = file.ReadSingle();
        AxlesMiddle = new Vector3(0, 0, file.ReadSingle());
        Wheels = new WheelMount[file.ReadInt32()];
        for (var i = 0; i < Wheels.Length; i++)
            Wheels[i] = new WheelMount(
                new Vector3(file.ReadSingle(), file.ReadSingle(), file.ReadSingle()),
                file.ReadBoolean(),
                file.ReadBoolean(),
                file.ReadBoolean()
            );
        (Model, Driver) = (ModelFile.Read(file), ModelFile.Read(file));
        Type = new VehicleType
        {
            Name = design.Id,
            Share = entry.Share,
            Length = length,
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

    public PackedModel Driver { get; }
    public WheelMount[] Wheels { get; }

    /// <summary>The point between the axles, from which physics measures.</summary>
    public Vector3 AxlesMiddle { get; }

    public float LampHeight => Design.Front.Lamp.MiddleAt(Design.Front.Lamp.Inner, Design.Side.Nose);

    public bool IsHeavy => Design.Category is "truck" or "bus";

    private static byte[] Build(CarDesign design)
    {
        var near = CarBuilder.Build(design, Detail.Near);
        var plain = CarBuilder.Build(design, Detail.Traffic);
        var cabin = new StreetCabin(design);
        var (shell, driver) = (plain.Parts.First(part => part.Slot == Slot.Shell).Mesh, cabin.Driver());
        MeshData[] levels =
        [
            Join(near, cabin.Furniture(shell, Detail.Near)),
            Join(plain, cabin.Furniture(shell, Detail.Traffic)),
            Join(CarBuilder.Build(design, Detail.Far), new MeshData()),
        ];

        // Measured, not read: a lorry's frame reaches beyond its cab.
        float front = levels[0].Positions.Max(p => p.Z),
            rear = levels[0].Positions.Min(p => p.Z);
        var middle = new Vector3(0, 0, -(front + rear) / 2);
        foreach (var level in levels.Append(driver))
            for (var i = 0; i < level.Positions.Count; i++)
                level.Positions[i] += middle;
        using var bytes = new MemoryStream();
        using var file = new BinaryWriter(bytes);
        file.Write(front - rear);
        file.Write(middle.Z);
        file.Write(near.Mounts.Count);
        foreach (var wheel in near.Mounts)
        {
            var centre = wheel.Centre + middle;
            file.Write(centre.X);
            file.Write(centre.Y);
            file.Write(centre.Z);
            file.Write(wheel.Left);
            file.Write(wheel.Steered);
            file.Write(wheel.Rear);
        }
        ModelFile.Write(file, new PackedModel(levels) { GroundShade = GroundShade.Under([.. near.Mounts.Select(wheel => wheel.Centre + middle)]) });
        ModelFile.Write(file, new PackedModel(driver));
        return bytes.ToArray();
    }

    private static MeshData Join(CarModel car, MeshData furniture)
    {
        var mesh = new MeshData();
        mesh.Reserve(furniture.Positions.Count + car.Parts.Sum(part => part.Mesh.Positions.Count) + car.Mounts.Count * car.Wheel.Positions.Count);
        void Add(MeshData part, Matrix4x4 place, int joint)
        {
            mesh.Append(part, place);
            mesh.Joints.AddRange(Enumerable.Repeat((uint)joint, part.Positions.Count));
            mesh.JointWeights.AddRange(Enumerable.Repeat(255u, part.Positions.Count));
        }

        Add(furniture, Matrix4x4.Identity, 0);
        foreach (var part in car.Parts)
            Add(part.Mesh, Matrix4x4.Identity, 0);
        foreach (var (index, mount) in car.Mounts.Index())
        {
            var place = Matrix4x4.CreateScale(mount.Left ? -1 : 1, 1, 1) * Matrix4x4.CreateTranslation(mount.Centre);
            Add(mount.Rear ? car.RearWheel : car.Wheel, place, index + 1);
        }
        foreach (var part in mesh.SubMeshes.FindAll(part => StandIn(part.Material) != part.Material))
        {
            mesh.SubMeshes.Remove(part);
            mesh.Part(StandIn(part.Material)).Indices.AddRange(part.Indices);
        }

        return LampSides.Split(mesh);
    }

    /// <summary>Each of thousands of parked cars has a copy of every material, so those that look alike from outside become one.</summary>
    private static string StandIn(string material) =>
        material switch
        {
            "Glass" => "StreetGlass",
            "Gap" or "Grille" or "Intake" or "Rubber" or "Bed" or "Tyre" => "PlasticBlack",
            "Alu" or "BrakeDisc" or MirrorGlass.Right => "Chrome",
            "LampHousing" => "RimDark",
            _ => material,
        };
}
