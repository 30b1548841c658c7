using Movaria.People.Animation.Rig;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Animation.Limbs;

/// <summary>
/// Keeps the feet of somebody who walks where they are set down, and fits steps made for flat ground to kerbs and slopes.
/// </summary>
public sealed class Footing
{
    private const float Touch = .018f,
        LongestHold = .22f,
        HighestStep = .4f;

    private readonly Foot[] _feet = new Foot[2];
    private float _drop;

    private struct Foot
    {
        public Vector3 Heel,
            Toes,
            Held;
        public bool WasDown;
        public float Ground;
    }

    /// <param name="place">Of the body, with its scale; its height is that of the ground under it.</param>
    /// <param name="heightAt">Height of the ground in the world.</param>
    public void Fit(Skeleton skeleton, RigPose pose, Posture posture, Matrix4x4 place, Func<Vector3, float> heightAt, float seconds)
    {
        posture.Solve(skeleton, pose, Bones.Body);
        Matrix4x4.Invert(place, out var back);
        var size = MathF.Cbrt(place.GetDeterminant());
        var lowest = 0f;
        for (var i = 0; i < 2; i++)
        {
            ref var foot = ref _feet[i];
            var (heel, toes) = SoleOf(skeleton, posture, (Side)i);
            var isDown = MathF.Min(heel.Y, toes.Y) < Touch;
            // The weight rolls from heel to toes.
            var onToes = Smooth(-.02f, .02f, heel.Y - toes.Y);
            (heel, toes) = (Vector3.Transform(heel, place), Vector3.Transform(toes, place));
            // What the step would slide is taken back; in the air, or put somewhere else, the foot finds its own way again.
            var slid = Vector3.Lerp(heel - foot.Heel, toes - foot.Toes, onToes) with { Y = 0 };
            if (isDown && foot.WasDown && slid.Length() < LongestHold)
                foot.Held -= slid;
            else
                foot.Held *= MathF.Exp(-10 * seconds);
            if (foot.Held.Length() > LongestHold)
                foot.Held *= isDown ? MathF.Exp(-8 * seconds) : 0;
            (foot.Heel, foot.Toes, foot.WasDown) = (heel, toes, isDown);
            var ground = Math.Clamp(heightAt(Vector3.Lerp(heel, toes, .6f) + foot.Held) - place.Translation.Y, -HighestStep, HighestStep);
            foot.Ground = float.Lerp(foot.Ground, ground, 1 - MathF.Exp(-22 * seconds));
            lowest = MathF.Min(lowest, foot.Ground);
        }

        // The hips follow the lower foot; the higher leg bends.
        _drop = float.Lerp(_drop, lowest, 1 - MathF.Exp(-14 * seconds));
        pose.Hips.Y += _drop * .92f / (skeleton.Scale * size);
        posture.Solve(skeleton, pose, Bones.Body);
        for (var i = 0; i < 2; i++)
        {
            var side = (Side)i;
            var held = Vector3.TransformNormal(_feet[i].Held + Vector3.UnitY * _feet[i].Ground, back);
            var ankle = posture.Joints[(int)Bone.LeftFoot.On(side)] - Vector3.UnitY * (_drop * .92f / size) + held;
            var knee = Vector3.Transform(Vector3.UnitZ, posture.Turns[(int)Bone.LeftThigh.On(side)]);
            Reach.Foot(skeleton, pose, posture, side, ankle, knee, posture.Turns[(int)Bone.LeftFoot.On(side)]);
        }
    }

    /// <summary>Forgets where the feet were: the figure has been put somewhere else.</summary>
    public void Reset() => (_feet[0], _feet[1], _drop) = (default, default, 0);

    private static (Vector3 Heel, Vector3 Toes) SoleOf(Skeleton skeleton, Posture posture, Side side)
    {
        Bone ankle = Bone.LeftFoot.On(side),
            ball = Bone.LeftToes.On(side);
        var heel = new Vector3(0, -skeleton.Modelling[(int)ankle].Y, -.03f);
        return (
            posture.Joints[(int)ankle] + Vector3.Transform(heel, posture.Turns[(int)ankle]),
            posture.Joints[(int)ball] - Vector3.UnitY * skeleton.Modelling[(int)ball].Y
        );
    }
}
