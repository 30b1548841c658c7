namespace Movaria.People.Animation.Rig;

/// <summary>
/// Where the joints of one body are. Two postures matter: the <b>modelling</b> posture, arms spread by 45 degrees,
/// in which meshes are made, and the <b>standing</b> posture, arms hanging, which is zero for every animation.
/// </summary>
public sealed class Skeleton
{
    private readonly Quaternion[] _fromModelling;

    /// <summary>Joint positions in the modelling posture.</summary>
    public Vector3[] Modelling { get; }

    /// <summary>Joint positions relative to the parent in the standing posture.</summary>
    public Vector3[] Offsets { get; } = new Vector3[Bones.Count];
    public float UpperArm { get; }
    public float ForeArm { get; }
    public float Thigh { get; }
    public float Shin { get; }
    public float HipHeight => Modelling[(int)Bone.Hips].Y;

    /// <summary>Size against the body the clips were made for.</summary>
    public float Scale => HipHeight / .96f;

    public int[] Parents { get; }

    /// <param name="toStanding">Brings a bone from the modelling to the standing posture; people spread their arms.</param>
    /// <param name="parentOf">Where a body is joined otherwise than a person's.</param>
    public Skeleton(Vector3[] modelling, Func<Bone, Quaternion>? toStanding = null, Func<Bone, Bone>? parentOf = null)
    {
        Modelling = modelling;
        _fromModelling = Enumerable.Range(0, Bones.Count).Select(i => (toStanding ?? ArmTurn)((Bone)i)).ToArray();
        Parents = Enumerable.Range(0, Bones.Count).Select(i => (int)(parentOf ?? Bones.Parent)((Bone)i)).ToArray();
        Offsets[0] = modelling[0];
        for (var i = 1; i < Bones.Count; i++)
            Offsets[i] = Vector3.Transform(modelling[i] - modelling[Parents[i]], _fromModelling[Parents[i]]);
        UpperArm = Length(Bone.LeftForeArm);
        ForeArm = Length(Bone.LeftWrist) + Length(Bone.LeftHand);
        Thigh = Length(Bone.LeftShin);
        Shin = Length(Bone.LeftFoot);
    }

    /// <summary>Brings a bone from the modelling to the standing posture.</summary>
    public Quaternion FromModelling(int bone) => _fromModelling[bone];

    private float Length(Bone bone) => Offsets[(int)bone].Length();

    private static Quaternion ArmTurn(Bone bone)
    {
        var left = bone is >= Bone.LeftUpperArm and <= Bone.LeftHand or >= Bone.LeftThumb1 and <= Bone.LeftLittle3;
        var right = bone is >= Bone.RightUpperArm and <= Bone.RightHand or >= Bone.RightThumb1;
        return Quaternion.CreateFromAxisAngle(
            Vector3.UnitZ,
            left ? MathF.PI / 4
                : right ? -MathF.PI / 4
                : 0
        );
    }
}
