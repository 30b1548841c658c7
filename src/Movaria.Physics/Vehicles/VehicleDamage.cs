namespace Movaria.Physics.Vehicles;

/// <summary>Wear of the parts that matter for driving: 0 new, 1 broken.</summary>
public sealed class VehicleDamage
{
    public float Engine { get; set; }
    public float Brakes { get; set; }

    /// <summary>Bent steering; the sign says to which side it pulls.</summary>
    public float Steering { get; set; }

    /// <summary>Front left, front right, rear left, rear right.</summary>
    public float[] Tyres { get; } = new float[4];

    internal float EnginePower => 1 - 0.7f * Math.Clamp(Engine, 0, 1);
    internal float BrakePower => 1 - 0.6f * Math.Clamp(Brakes, 0, 1);
    internal float SteeringPull => 4 * Math.Clamp(Steering, -1, 1);

    internal float TyreGrip(int wheel) => 1 - 0.5f * Math.Clamp(Tyres[wheel], 0, 1);

    /// <summary>Wears parts by a blow, given by its change of speed (m/s) and where it struck, from -1 left or rear to 1 right or front.</summary>
    public void TakeBlow(float speedChange, float side, float front)
    {
        float blow = MathF.Max(0, speedChange - 2.5f) / 18;
        if (blow <= 0)
            return;
        Engine = MathF.Min(1, Engine + blow * MathF.Max(0, front));
        Brakes = MathF.Min(1, Brakes + blow * 0.3f);
        Steering = Math.Clamp(Steering + blow * 0.5f * side * (front > 0 ? 1 : 0.3f), -1, 1);
        int corner = (front > 0 ? 0 : 2) + (side > 0 ? 1 : 0);
        Tyres[corner] = MathF.Min(1, Tyres[corner] + blow * 0.5f);
    }
}
