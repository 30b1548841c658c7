using Movaria.Roads.Geometry;
using Movaria.Roads.Network;

namespace Movaria.Traffic.Pedestrians;

/// <summary>Somebody on foot. Some time after leaving, the same object comes back as somebody else.</summary>
public sealed class Walker
{
    public float Pace { get; internal set; }

    /// <summary>Keeps people from walking in one line.</summary>
    public float Offset { get; internal set; }
    public FootLink Link { get; internal set; } = null!;
    public FootNode Start { get; internal set; } = null!;
    public float Along { get; internal set; }
    public float Waiting { get; internal set; }
    public bool IsWalking => Waiting == 0;

    public Vector3 Heading => Link.Start == Start ? Link.Curve.DirectionAt(Along) : -Link.Curve.DirectionAt(Link.Curve.Length - Along);

    public Vector3 Position =>
        (Link.Start == Start ? Link.Curve.At(Along) : Link.Curve.At(Link.Curve.Length - Along)) + Ground.Right(Heading) * Offset;
}
