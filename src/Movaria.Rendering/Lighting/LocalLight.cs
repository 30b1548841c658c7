namespace Movaria.Rendering.Lighting;

/// <summary>A lamp: a point light, or a spot light when <see cref="ConeAngle"/> is below 360.</summary>
public sealed class LocalLight
{
    public Vector3 Position;
    public Vector3 Direction = -Vector3.UnitY;

    /// <summary>Linear colour times strength; about 30 suits a street lamp.</summary>
    public Vector3 Colour = new(30, 21, 12);
    public float Range = 22;

    /// <summary>Full opening angle in degrees.</summary>
    public float ConeAngle = 360;

    /// <summary>The share of the cone over which its light fades out; at 1 it has no edge.</summary>
    public float Softness = .45f;
    public bool On = true;
}
