namespace Movaria.Physics.Vehicles.Wheels;

/// <summary>The surface numbers that ground meshes carry for each triangle.</summary>
public enum Surface : byte
{
    Asphalt,
    Concrete,
    Cobbles,
    Kerb,
    Gravel,
    Grass,
    Sand,
    Snow,
    Ice,

    /// <summary>Deep and loose, to stop a car beside a race track.</summary>
    GravelBed,
}

/// <param name="Grip">Against dry asphalt.</param>
/// <param name="WetGrip">What is left of that grip in heavy rain.</param>
/// <param name="Drag">Added rolling resistance.</param>
/// <param name="Ploughing">More of it for each m/s, where wheels sink in and push the ground away.</param>
internal readonly record struct SurfaceTraits(float Grip, float WetGrip, float Drag, float Ploughing = 0)
{
    private static readonly SurfaceTraits[] Table =
    [
        new(1.00f, 0.74f, 0), // asphalt
        new(0.97f, 0.72f, 0), // concrete
        new(0.85f, 0.60f, 0.004f), // cobbles
        new(0.92f, 0.60f, 0), // kerb
        new(0.62f, 0.90f, 0.030f), // gravel
        new(0.52f, 0.65f, 0.045f), // grass
        new(0.50f, 0.95f, 0.110f), // sand
        new(0.32f, 0.90f, 0.030f), // snow
        new(0.13f, 0.70f, 0), // ice
        new(0.45f, 0.95f, 0.080f, 0.010f), // gravel bed
    ];

    public static SurfaceTraits Of(Surface surface) => Table[Math.Min((int)surface, Table.Length - 1)];

    public float DragAt(float speed) => Drag + Ploughing * MathF.Abs(speed);

    public float GripWhen(float wetness) => Grip * (1 + (WetGrip - 1) * wetness);
}
