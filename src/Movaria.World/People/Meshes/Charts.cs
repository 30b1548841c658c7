/*
 * Splits the body into five charts, torso, two arms and two legs, and unrolls each like a
 * cylinder. Of tests for an arm first, then a leg, and leaves the rest to the torso; Map takes
 * that number to find the axis to unroll around.
 */
using Movaria.People.Animation.Rig;
using Movaria.People.Figure;

namespace Movaria.People.Meshes;

/// <summary>Lays cloth around torso, arms and legs for texturing. Charts meet where clothes have seams.</summary>
internal sealed class Charts(BodyPlan plan)
{
    private const float Tile = .10f;

    public int Of(Vector3 p)
    {
        var side = p.X > 0 ? Side.Right : Side.Left;
        Vector3 shoulder = plan[Bone.LeftUpperArm.On(side)],
            arm = Vector3.Normalize(plan[Bone.LeftHand.On(side)] - shoulder);
        if (p.Y > plan[Bone.Hips].Y - .10f && Vector3.Dot(p - shoulder, arm) > .015f && Distance(p, shoulder, arm) < .12f)
            return 1 + (int)side;
        return p.Y < plan[Bone.LeftThigh].Y - .07f ? 3 + (int)side : 0;
    }

    /// <summary>Texture coordinates in tiles, and how many tiles go around.</summary>
    public (Vector2 Uv, float Around) Map(int chart, Vector3 p)
    {
        if (chart == 0)
            return Wrap(MathF.Atan2(p.X, p.Z + .01f), p.Y, 10);
        // Undoes the numbering in Of: charts 1 and 3 give side 0, charts 2 and 4 side 1.
        var side = (Side)((chart - 1) % 2);
        Vector3 from = plan[(chart < 3 ? Bone.LeftUpperArm : Bone.LeftThigh).On(side)],
            to = plan[(chart < 3 ? Bone.LeftHand : Bone.LeftFoot).On(side)];
        var axis = Vector3.Normalize(to - from);
        var q = p - from;
        var x = Vector3.Normalize(Vector3.Cross(axis, Vector3.UnitZ));
        return Wrap(MathF.Atan2(Vector3.Dot(q, x), q.Z), -Vector3.Dot(q, axis), chart < 3 ? 4 : 6);
    }

    /// <summary>
    /// The angle jumps by a full turn at the back, so U jumps by around there; callers need that
    /// number to close the seam.
    /// </summary>
    private static (Vector2, float) Wrap(float angle, float along, float around) => (new(angle / MathF.Tau * around, along / Tile), around);

    private static float Distance(Vector3 p, Vector3 from, Vector3 axis) => (p - from - axis * Vector3.Dot(p - from, axis)).Length();
}
