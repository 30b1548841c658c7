using Movaria.People.Animation.Rig;

namespace Movaria.People.Animation.Limbs;

/// <summary>Fits a posture made for flat ground to kerbs, stairs and slopes.</summary>
public static class Footing
{
    /// <param name="height">Height of the ground at a place in the body's space; 0 is where the body stands.</param>
    public static void Fit(Skeleton skeleton, RigPose pose, Posture posture, Func<Vector3, float> height)
    {
        Span<Vector3> feet = stackalloc Vector3[2];
        Span<Quaternion> soles = stackalloc Quaternion[2];
        var lowest = float.MaxValue;
        for (var i = 0; i < 2; i++)
        {
            var foot = (int)Bone.LeftFoot.On((Side)i);
            var ground = height(posture.Joints[foot]);
            feet[i] = posture.Joints[foot] + new Vector3(0, ground, 0);
            soles[i] = posture.Turns[foot];
            lowest = MathF.Min(lowest, ground);
        }
        // The hips follow the lower foot, the higher leg bends.
        pose.Hips.Y += lowest * .92f / skeleton.Scale;
        posture.Solve(skeleton, pose, Bones.Body);
        for (var i = 0; i < 2; i++)
        {
            var side = (Side)i;
            var knee = Vector3.Transform(Vector3.UnitZ, posture.Turns[(int)Bone.LeftThigh.On(side)]);
            Reach.Foot(skeleton, pose, posture, side, feet[i], knee, soles[i]);
        }
        posture.Solve(skeleton, pose);
    }
}
