namespace Movaria.People.Animation.Rig;

/// <summary>A posture: rotation of every joint against the standing posture, and where the hips are.</summary>
public sealed class RigPose
{
    public readonly Quaternion[] Turns = new Quaternion[Bones.Count];

    /// <summary>Movement of the hips from their standing place, for a body of scale 1.</summary>
    public Vector3 Hips;

    public RigPose() => Array.Fill(Turns, Quaternion.Identity);

    public ref Quaternion this[Bone bone] => ref Turns[(int)bone];

    /// <summary>A joint's rotation in degrees: first about the bone itself, then forwards, then to the side.</summary>
    public static Quaternion Turn(float x, float y, float z) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(z))
        * Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(x))
        * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(y));

    public static Quaternion Turn(Vector3 degrees) => Turn(degrees.X, degrees.Y, degrees.Z);
}

/// <summary>A posture worked out to positions, and the matrices that bend a mesh into it.</summary>
public sealed class Posture
{
    public readonly Vector3[] Joints = new Vector3[Bones.Count];
    public readonly Quaternion[] Turns = new Quaternion[Bones.Count];

    public void Solve(Skeleton skeleton, RigPose pose, int count = Bones.Count)
    {
        Turns[0] = pose.Turns[0];
        Joints[0] = skeleton.Offsets[0] + pose.Hips * skeleton.Scale;
        for (var i = 1; i < count; i++)
        {
            var parent = skeleton.Parents[i];
            Turns[i] = Turns[parent] * pose.Turns[i];
            Joints[i] = Joints[parent] + Vector3.Transform(skeleton.Offsets[i], Turns[parent]);
        }
    }

    /// <summary>Three rows per bone, ready for the GPU: dot(row, position) gives one coordinate.</summary>
    public void WriteMatrices(Skeleton skeleton, Span<Vector4> rows, int count = Bones.Count)
    {
        for (var i = 0; i < count; i++)
        {
            var q = Turns[i] * skeleton.FromModelling(i);
            float x2 = q.X + q.X,
                y2 = q.Y + q.Y,
                z2 = q.Z + q.Z;
            float xx = q.X * x2,
                xy = q.X * y2,
                xz = q.X * z2,
                yy = q.Y * y2,
                yz = q.Y * z2,
                zz = q.Z * z2,
                wx = q.W * x2,
                wy = q.W * y2,
                wz = q.W * z2;
            var a = new Vector3(1 - yy - zz, xy - wz, xz + wy);
            var b = new Vector3(xy + wz, 1 - xx - zz, yz - wx);
            var c = new Vector3(xz - wy, yz + wx, 1 - xx - yy);
            Vector3 rest = skeleton.Modelling[i],
                at = Joints[i];
            rows[i * 3] = new Vector4(a, at.X - Vector3.Dot(a, rest));
            rows[i * 3 + 1] = new Vector4(b, at.Y - Vector3.Dot(b, rest));
            rows[i * 3 + 2] = new Vector4(c, at.Z - Vector3.Dot(c, rest));
        }
    }
}
