namespace Movaria.Rendering.Lighting;

/// <summary>A lamp: a point light, a spot light when <see cref="ConeAngle"/> is below 360, or with <see cref="BeamTop"/> a head lamp.</summary>
public sealed class LocalLight
{
    public Vector3 Position;
    public Vector3 Direction = -Vector3.UnitY;

    /// <summary>Linear colour times strength; about 100 suits a street lamp. Of a beam it is what reaches the road, and about 5 does.</summary>
    public Vector3 Colour = new(30, 21, 12);
    public float Range = 22;

    /// <summary>Full opening angle in degrees.</summary>
    public float ConeAngle = 360;

    /// <summary>Makes it a flat fan that lights the road evenly, and ends so many degrees above its direction.</summary>
    public float? BeamTop;

    /// <summary>The radius of its glow in the night air, in metres.</summary>
    public float Halo;

    /// <summary>Where one light stands for the two of a car: metres between their halos.</summary>
    public float PairGap;

    /// <summary>It hangs from a tunnel's roof, and keeps the light of the sky from all that it reaches.</summary>
    public bool IsUnderRoof;
    public bool On = true;

    internal bool IsBeam => BeamTop.HasValue;

    internal float HalfCone => float.DegreesToRadians(ConeAngle / 2);
}
