using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Limbs;

/// <summary>Bends arms and legs so that hands and feet arrive at a place, and turns heads.</summary>
public static class Reach
{
    /// <summary>Puts a hand at a place in the body's space. The elbow points towards <paramref name="elbow"/>.</summary>
    /// <param name="hand">Wanted rotation of the hand, as if the arm hung down with the thumb forward; null leaves it to the arm.</param>
    public static void Hand(
        Skeleton skeleton,
        RigPose pose,
        Posture posture,
        Side side,
        Vector3 target,
        Vector3 elbow,
        Quaternion? hand,
        float weight = 1
    )
    {
        Bone upper = Bone.LeftUpperArm.On(side),
            fore = Bone.LeftForeArm.On(side),
            wrist = Bone.LeftWrist.On(side),
            end = Bone.LeftHand.On(side);
        var (first, second) = Bend(posture.Joints[(int)upper], target, skeleton.UpperArm, skeleton.ForeArm, elbow, forward: true);
        var clavicle = posture.Turns[(int)upper.Parent()];
        Turn(pose, upper, clavicle, first, weight);
        Turn(pose, fore, first, second, weight);
        if (hand is not { } wanted)
            return;
        // Half of the twist happens in the forearm, as in a real arm.
        var twist = Twist(Quaternion.Inverse(second) * wanted);
        var half = Quaternion.Slerp(Quaternion.Identity, twist, .6f);
        Turn(pose, wrist, second, second * half, weight);
        Turn(pose, end, second * half, wanted, weight);
    }

    /// <summary>Puts an ankle at a place in the body's space and keeps the sole at a pitch.</summary>
    public static void Foot(Skeleton skeleton, RigPose pose, Posture posture, Side side, Vector3 target, Vector3 knee, Quaternion sole)
    {
        Bone thigh = Bone.LeftThigh.On(side),
            shin = Bone.LeftShin.On(side),
            foot = Bone.LeftFoot.On(side);
        var (first, second) = Bend(posture.Joints[(int)thigh], target, skeleton.Thigh, skeleton.Shin, knee, forward: false);
        var hips = posture.Turns[0];
        Turn(pose, thigh, hips, first, 1);
        Turn(pose, shin, first, second, 1);
        Turn(pose, foot, second, sole, 1);
    }

    /// <summary>Turns head, neck and a little of the chest towards a point; eyes take the rest.</summary>
    public static void Look(RigPose pose, Posture posture, Vector3 target, float weight)
    {
        if (weight <= 0)
            return;
        var head = posture.Joints[(int)Bone.Head] + new Vector3(0, .08f, 0);
        var way = Vector3.Transform(target - head, Quaternion.Inverse(posture.Turns[(int)Bone.Chest]));
        var yaw = Math.Clamp(MathF.Atan2(way.X, way.Z), -1.35f, 1.35f) * weight;
        var pitch = Math.Clamp(-MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z)), -.6f, .7f) * weight;
        pose[Bone.Neck] = Share(.34f) * Quaternion.Slerp(pose[Bone.Neck], Quaternion.Identity, weight);
        pose[Bone.Head] = Share(.52f) * Quaternion.Slerp(pose[Bone.Head], Quaternion.Identity, weight);
        pose[Bone.LeftEye] = pose[Bone.RightEye] = Share(.16f);

        Quaternion Share(float part) => Quaternion.CreateFromYawPitchRoll(yaw * part, pitch * part, 0);
    }

    /// <summary>World rotations of two bones whose ends meet the target.</summary>
    private static (Quaternion First, Quaternion Second) Bend(Vector3 root, Vector3 target, float a, float b, Vector3 toward, bool forward)
    {
        var way = target - root;
        var distance = Math.Clamp(way.Length(), MathF.Abs(a - b) + .01f, (a + b) * .9985f);
        var axis = way / MathF.Max(way.Length(), 1e-5f);
        var side = toward - axis * Vector3.Dot(toward, axis);
        side = side.LengthSquared() < 1e-8f ? Vector3.Normalize(Vector3.Cross(axis, Vector3.UnitX)) : Vector3.Normalize(side);
        var along = (a * a + distance * distance - b * b) / (2 * distance);
        var joint = axis * along + side * MathF.Sqrt(MathF.Max(a * a - along * along, 0));
        // The joint opens to the side away from where it points.
        var inner = forward ? -side : side;
        return (Frame(joint, inner), Frame(axis * distance - joint, inner));
    }

    /// <summary>Rotation of a bone that hangs down at rest, now pointing along a way with its front towards a side.</summary>
    private static Quaternion Frame(Vector3 way, Vector3 front)
    {
        var y = -Vector3.Normalize(way);
        var x = Vector3.Normalize(Vector3.Cross(y, front));
        var z = Vector3.Cross(x, y);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    private static void Turn(RigPose pose, Bone bone, Quaternion parent, Quaternion world, float weight)
    {
        var local = Quaternion.Inverse(parent) * world;
        pose[bone] = weight >= 1 ? local : Quaternion.Slerp(pose[bone], local, weight);
    }

    /// <summary>The part of a rotation that spins around the bone.</summary>
    private static Quaternion Twist(Quaternion q)
    {
        var t = new Quaternion(0, q.Y, 0, q.W);
        return t.LengthSquared() < 1e-8f ? Quaternion.Identity : Quaternion.Normalize(t);
    }
}
