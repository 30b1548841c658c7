using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Drawing;

/// <summary>A part, a wheel or a brake, ready to be uploaded once. Any thread may pack.</summary>
public sealed record PackedPiece(PackedModel Mesh, CarPart? Part = null, WheelMount? Mount = null, bool Spins = false)
{
    /// <param name="mounts">Of the car's wheels, for the shell, which darkens the ground.</param>
    public static PackedPiece Of(CarPart part, IEnumerable<WheelMount>? mounts = null) =>
        new(
            new PackedModel(LampSides.Split(part.Mesh))
            {
                GroundShade = part.Slot == Slot.Shell ? GroundShade.Under([.. mounts?.Select(mount => mount.Centre) ?? []]) : null,
            },
            part
        );

    /// <summary>On several cores: the player may be waiting for this car.</summary>
    public static PackedPiece[] AllOf(CarModel car) => [.. car.Parts.AsParallel().AsOrdered().Select(part => Of(part, car.Mounts)), .. WheelsOf(car)];

    /// <summary>Side by side, since the player tries on one set after the other.</summary>
    public static PackedPiece[] WheelsOf(CarModel car) => [.. car.Mounts.AsParallel().AsOrdered().SelectMany(mount => WheelAt(mount, car))];

    private static PackedPiece[] WheelAt(WheelMount mount, CarModel car)
    {
        var wheel = mount.Rear ? car.RearWheel : car.Wheel;
        return
        [
            new(new PackedModel(mount.Left ? wheel.Mirrored() : wheel), Mount: mount, Spins: true),
            new(new PackedModel(mount.Left ? car.Brake.Mirrored() : car.Brake), Mount: mount),
        ];
    }
}
