using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Drawing;

/// <summary>A part, a wheel or a brake, ready to be uploaded once. Any thread may pack.</summary>
public sealed record PackedPiece(PackedModel Mesh, CarPart? Part = null, WheelMount? Mount = null, bool Spins = false)
{
    public static PackedPiece Of(CarPart part) => new(new PackedModel(LampSides.Split(part.Mesh)), part);

    /// <summary>On several cores: the player may be waiting for this car.</summary>
    public static PackedPiece[] AllOf(CarModel car) => [.. car.Parts.AsParallel().AsOrdered().Select(Of), .. WheelsOf(car)];

    public static IEnumerable<PackedPiece> WheelsOf(CarModel car)
    {
        foreach (var mount in car.Mounts)
        {
            var wheel = mount.Rear ? car.RearWheel : car.Wheel;
            yield return new(new PackedModel(mount.Left ? wheel.Mirrored() : wheel), Mount: mount, Spins: true);
            yield return new(new PackedModel(mount.Left ? car.Brake.Mirrored() : car.Brake), Mount: mount);
        }
    }
}
