using Movaria.People.Animation.Rig;
using static Movaria.People.Animation.Rig.RigPose;

namespace Movaria.People.Animation.Limbs;

/// <summary>Where a driver finds things, in the car's space.</summary>
/// <param name="Hip">Middle of the driver's hips.</param>
/// <param name="Axis">Direction of the steering column, away from the driver.</param>
public readonly record struct Cockpit(Vector3 Hip, Vector3 Wheel, Vector3 Axis, float WheelRadius, Vector3 Pedals);

/// <summary>Seats a person at the wheel: hands follow the rim, feet the pedals, eyes the road.</summary>
public static class DrivingPose
{
    /// <param name="size">Scale at which the person is drawn.</param>
    /// <param name="steering">Angle of the wheel in degrees, positive to the right.</param>
    /// <param name="hands">Degrees by which each has gone along with the rim.</param>
    /// <param name="look">Point to look at, in the car's space.</param>
    /// <param name="load">Sideways and lengthways acceleration in g; the body leans against it.</param>
    public static void Sit(
        Skeleton skeleton,
        float size,
        in Cockpit cockpit,
        float steering,
        (float Left, float Right) hands,
        Vector3 look,
        Vector2 load,
        float seconds,
        RigPose pose,
        Posture posture
    )
    {
        var breath = MathF.Sin(seconds * 1.6f) * .6f;
        pose.Hips = (cockpit.Hip / size - skeleton.Offsets[0]) / skeleton.Scale;
        pose[Bone.Hips] = Turn(-17, 0, 0);
        pose[Bone.Spine] = Turn(4 - load.Y * 3, steering * .015f, load.X * 3.5f);
        pose[Bone.Chest] = Turn(7 + breath - load.Y * 3, steering * .02f, load.X * 3.5f);
        pose[Bone.Neck] = Turn(3, 0, -load.X * 2);
        pose[Bone.Head] = Turn(3, 0, -load.X * 3);
        posture.Solve(skeleton, pose, Bones.Body);
        foreach (var side in (ReadOnlySpan<Side>)[Side.Left, Side.Right])
        {
            var s = side == Side.Right ? 1 : -1;
            pose[Bone.LeftClavicle.On(side)] = Turn(0, -s * 14, s * 2);
            // The left foot rests beside the pedals.
            var foot = cockpit.Pedals + new Vector3(s > 0 ? .06f : -.11f, s > 0 ? 0 : .02f, s > 0 ? 0 : -.03f);
            Reach.Foot(skeleton, pose, posture, side, foot / size, new Vector3(s * .16f, 1, .35f), Turn(-34, s * 7, 0));
        }
        posture.Solve(skeleton, pose, Bones.Body);
        Hand(skeleton, size, cockpit, Side.Left, hands.Left, pose, posture);
        Hand(skeleton, size, cockpit, Side.Right, hands.Right, pose, posture);
        posture.Solve(skeleton, pose, Bones.Body);
        Reach.Look(pose, posture, look / size, 1);
    }

    private static void Hand(Skeleton skeleton, float size, in Cockpit cockpit, Side side, float along, RigPose pose, Posture posture)
    {
        var s = side == Side.Right ? 1 : -1;
        var axis = Vector3.Normalize(cockpit.Axis);
        var up = Vector3.Normalize(Vector3.UnitY - axis * axis.Y);
        // Quarter to three, a little above the middle.
        var angle = s * (MathF.PI / 2 - .16f) + float.DegreesToRadians(along);
        Vector3 outward = Vector3.UnitX * MathF.Sin(angle) + up * MathF.Cos(angle),
            onwards = (Vector3.UnitX * MathF.Cos(angle) - up * MathF.Sin(angle)) * -s;
        var rim = cockpit.Wheel + outward * cockpit.WheelRadius;
        // The rim lies across the palm from the root of the index finger to the heel of the hand.
        var toWrist = Vector3.Normalize(-axis * .80f - onwards * .60f + outward * .10f);
        var back = Vector3.Normalize(outward - toWrist * Vector3.Dot(outward, toWrist));
        var x = back * s;
        var z = Vector3.Cross(x, toWrist);
        var hand = Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(x.X, x.Y, x.Z, 0, toWrist.X, toWrist.Y, toWrist.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)
        );
        var wrist = rim / size + (back * .022f + toWrist * .074f) * skeleton.Scale;
        Reach.Hand(skeleton, pose, posture, side, wrist, new Vector3(s * .55f, -1, -.25f), hand);
        for (var finger = Bone.LeftIndex1; finger <= Bone.LeftLittle1; finger += 3)
        {
            pose[finger.On(side)] = Turn(0, 0, -s * 52);
            pose[(finger + 1).On(side)] = Turn(0, 0, -s * 66);
            pose[(finger + 2).On(side)] = Turn(0, 0, -s * 40);
        }
        pose[Bone.LeftThumb1.On(side)] = Turn(2, -s * 26, 0);
        pose[(Bone.LeftThumb1 + 1).On(side)] = Turn(12, -s * 34, 0);
        pose[(Bone.LeftThumb1 + 2).On(side)] = Turn(10, -s * 30, 0);
    }
}
