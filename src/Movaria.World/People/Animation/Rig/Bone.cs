/*
 * Numbers the joints of the rig and tells which joint each one hangs from. Poses and skeletons use
 * the numbers as array indices, so the order carries rules: a parent comes before its children,
 * which lets Posture.Solve work in one pass, and a right joint lies a fixed step after its left
 * twin. The static constructor describes the left side once and has On carry it over to the right.
 */
namespace Movaria.People.Animation.Rig;

/// <summary>
/// Joints of a person. The body comes first, so that people in the distance only need the first <see cref="Bones.Body"/>;
/// then face and fingers. Left and right follow in the same order.
/// </summary>
public enum Bone
{
    Hips,
    Spine,
    Chest,
    Neck,
    Head,
    LeftClavicle,
    LeftUpperArm,
    LeftForeArm,
    LeftWrist,
    LeftHand,
    LeftThigh,
    LeftShin,
    LeftFoot,
    LeftToes,
    RightClavicle,
    RightUpperArm,
    RightForeArm,
    RightWrist,
    RightHand,
    RightThigh,
    RightShin,
    RightFoot,
    RightToes,
    Jaw,
    LeftEye,
    LeftLid,
    LeftBrow,
    LeftSmile,
    RightEye,
    RightLid,
    RightBrow,
    RightSmile,
    LeftThumb1,
    LeftThumb2,
    LeftThumb3,
    LeftIndex1,
    LeftIndex2,
    LeftIndex3,
    LeftMiddle1,
    LeftMiddle2,
    LeftMiddle3,
    LeftRing1,
    LeftRing2,
    LeftRing3,
    LeftLittle1,
    LeftLittle2,
    LeftLittle3,
    RightThumb1,
    RightThumb2,
    RightThumb3,
    RightIndex1,
    RightIndex2,
    RightIndex3,
    RightMiddle1,
    RightMiddle2,
    RightMiddle3,
    RightRing1,
    RightRing2,
    RightRing3,
    RightLittle1,
    RightLittle2,
    RightLittle3,
}

public enum Side
{
    Left,
    Right,
}

public static class Bones
{
    public const int Count = (int)Bone.RightLittle3 + 1;
    /// <summary>
    /// A count, not a last index: RightToes is 22, so 23 bones are handled and the loop stops
    /// before Jaw.
    /// </summary>
    public const int Body = (int)Bone.RightToes + 1;

    /// <summary>
    /// Hips keeps the default entry 0 and so is its own parent; a walk upwards has to stop there.
    /// </summary>
    private static readonly Bone[] Parents = new Bone[Count];

    static Bones()
    {
        (Parents[1], Parents[2], Parents[3], Parents[4]) = (Bone.Hips, Bone.Spine, Bone.Chest, Bone.Neck);
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            // Only for joints with a left name: LeftEye 24 gives 24 + 4 = 28, RightEye, but Jaw,
            // 23, would land on a thumb.
            Bone Of(Bone left) => left.On(side);
            // The chain is mirrored but the root is taken as given, so a root that has a side must
            // go through Of first.
            void Chain(Bone root, params Bone[] chain)
            {
                var parent = root;
                foreach (var bone in chain)
                {
                    Parents[(int)Of(bone)] = parent;
                    parent = Of(bone);
                }
            }
            Chain(Bone.Chest, Bone.LeftClavicle, Bone.LeftUpperArm, Bone.LeftForeArm, Bone.LeftWrist, Bone.LeftHand);
            Chain(Bone.Hips, Bone.LeftThigh, Bone.LeftShin, Bone.LeftFoot, Bone.LeftToes);
            foreach (var face in new[] { Bone.LeftEye, Bone.LeftLid, Bone.LeftBrow, Bone.LeftSmile })
                Chain(Bone.Head, face);
            // Three joints per finger lie in a row, so steps of 3 visit the first joints: 32, 35,
            // 38, 41, 44.
            for (var finger = Bone.LeftThumb1; finger <= Bone.LeftLittle1; finger += 3)
                Chain(Of(Bone.LeftHand), finger, finger + 1, finger + 2);
        }
        Parents[(int)Bone.Jaw] = Bone.Head;
    }

    public static Bone Parent(this Bone bone) => Parents[(int)bone];

    /// <summary>The same joint on the wanted side; takes the left one.</summary>
    public static Bone On(this Bone left, Side side) =>
        side == Side.Left
            ? left
            : left switch
            {
                >= Bone.LeftThumb1 => left + 15,
                >= Bone.LeftEye => left + 4,
                _ => left + 9,
            };
}
