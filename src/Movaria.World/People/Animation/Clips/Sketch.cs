using Movaria.People.Animation.Limbs;
using Movaria.People.Animation.Rig;
using Movaria.People.Face;

namespace Movaria.People.Animation.Clips;

/// <summary>
/// A posture as an animator describes it: angles in degrees with the same meaning on both sides, feet that stay where
/// they are put, and hands that may be sent to a place. Sketches are plain numbers, so keys blend as curves.
/// </summary>
internal sealed class Sketch
{
    private const int Goals = Bones.Count + 1;

    /// <summary>Rotation of each bone as pitch, yaw, roll; then hip place, two feet (place, angles) and two hands (place, elbow, palm, weight).</summary>
    private readonly Vector3[] _values = new Vector3[Goals + 4 + 8];

    public Sketch()
    {
        // Nobody stands like a doll: arms a little off the body, elbows and fingers bent.
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            Arm(side, 2, 8, 20, 15).Fingers(side, 22, 36).Foot(side, 0, 0, 0);
            Goal(side, 1) = new Vector3(0, side == Side.Right ? 9 : -9, 0);
        }
    }

    private Sketch(Vector3[] from) => from.CopyTo(_values, 0);

    public Sketch Copy() => new(_values);

    private static float Sign(Side side) => side == Side.Right ? 1 : -1;

    private ref Vector3 Of(Bone bone) => ref _values[(int)bone];

    private ref Vector3 Goal(Side side, int part) => ref _values[Goals + (int)side * 2 + part];

    private ref Vector3 HandGoal(Side side, int part) => ref _values[Goals + 4 + (int)side * 4 + part];

    /// <summary>Metres to the right, up, forward.</summary>
    public Sketch Hips(float right, float up, float forward)
    {
        _values[Bones.Count] = new(right, up, forward);
        return this;
    }

    public Sketch Pelvis(float lean, float turn, float tilt)
    {
        Of(Bone.Hips) = new(lean, turn, -tilt);
        return this;
    }

    /// <summary>Bends forward, turns right, leans right.</summary>
    public Sketch Back(float bend, float turn = 0, float lean = 0)
    {
        Of(Bone.Spine) = new(bend * .45f, turn * .45f, -lean * .5f);
        Of(Bone.Chest) = new(bend * .55f, turn * .55f, -lean * .5f);
        return this;
    }

    public Sketch Head(float nod, float turn = 0, float tilt = 0)
    {
        Of(Bone.Neck) = new(nod * .4f, turn * .4f, -tilt * .4f);
        Of(Bone.Head) = new(nod * .6f, turn * .6f, -tilt * .6f);
        return this;
    }

    /// <summary>Swings forward, lifts to the side, turns inwards, bends the elbow.</summary>
    public Sketch Arm(Side side, float forward, float outward, float inward = 20, float elbow = 15)
    {
        var s = Sign(side);
        Of(Bone.LeftUpperArm.On(side)) = new(-forward, -s * inward, s * outward);
        Of(Bone.LeftForeArm.On(side)) = new(-elbow, 0, 0);
        HandGoal(side, 3) = Vector3.Zero;
        return this;
    }

    public Sketch Shoulder(Side side, float up, float forward = 0)
    {
        Of(Bone.LeftClavicle.On(side)) = new(0, -Sign(side) * forward, Sign(side) * up);
        return this;
    }

    /// <summary>Bends to the palm, tilts to the thumb, turns the palm back.</summary>
    public Sketch Wrist(Side side, float bend, float tilt = 0, float twist = 0)
    {
        var s = Sign(side);
        Of(Bone.LeftWrist.On(side)) = new(0, -s * twist * .6f, 0);
        Of(Bone.LeftHand.On(side)) = new(-tilt, -s * twist * .4f, -s * bend);
        return this;
    }

    public Sketch Fingers(Side side, float curl, float thumb = 30)
    {
        var s = Sign(side);
        for (var finger = Bone.LeftIndex1; finger <= Bone.LeftLittle1; finger += 3)
        {
            // The outer fingers curl a little more, which is what makes a hand look relaxed.
            var c = curl * (1 + (finger - Bone.LeftIndex1) / 3 * (curl < 50 ? .16f : .0f));
            Of(finger.On(side)) = new(0, 0, -s * c * .9f);
            Of((finger + 1).On(side)) = new(0, 0, -s * c * 1.1f);
            Of((finger + 2).On(side)) = new(0, 0, -s * c * .7f);
        }
        Of(Bone.LeftThumb1.On(side)) = new(thumb * .35f, -s * thumb * .6f, 0);
        Of((Bone.LeftThumb1 + 1).On(side)) = new(thumb * .4f, -s * thumb * .6f, 0);
        Of((Bone.LeftThumb1 + 2).On(side)) = new(thumb * .4f, -s * thumb * .6f, 0);
        return this;
    }

    /// <summary>Stretches the thumb away from a fist.</summary>
    public Sketch ThumbUp(Side side)
    {
        var s = Sign(side);
        Of(Bone.LeftThumb1.On(side)) = new(-46, s * 24, 0);
        Of((Bone.LeftThumb1 + 1).On(side)) = new(-4, s * 4, 0);
        Of((Bone.LeftThumb1 + 2).On(side)) = new(-8, 0, 0);
        return this;
    }

    /// <summary>Moves a foot from where it stands; pitch above 0 lifts the heel.</summary>
    public Sketch Foot(Side side, float outward, float up, float forward, float pitch = 0, float turnOut = 9)
    {
        Goal(side, 0) = new(Sign(side) * outward, up, forward);
        Goal(side, 1) = new(pitch, Sign(side) * turnOut, 0);
        return this;
    }

    /// <summary>Sends a hand to a place in front of the chest: metres outwards, up from the shoulder line, forward.</summary>
    /// <param name="palm">Rotation of the hand: pitch lifts it forward, yaw turns the palm, roll opens it outwards.</param>
    public Sketch Hand(Side side, float outward, float up, float forward, Vector3 palm, Vector3 elbow)
    {
        var s = Sign(side);
        HandGoal(side, 0) = new(s * outward, up, forward);
        HandGoal(side, 1) = new(elbow.X * s, elbow.Y, elbow.Z);
        HandGoal(side, 2) = new(-palm.X, -s * palm.Y, s * palm.Z);
        HandGoal(side, 3) = new(1, 0, 0);
        return this;
    }

    /// <summary>Corners of the mouth, brows, open mouth, closed eyes; 0 to 1.</summary>
    public Sketch Face(float smile, float brows = 0, float mouth = 0, float blink = 0)
    {
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            var s = Sign(side);
            Of(Bone.LeftSmile.On(side)) = new(-smile * 3.5f, s * smile * 5, s * smile * 7.5f);
            Of(Bone.LeftBrow.On(side)) = new(-brows * 4.5f, 0, 0);
            Of(Bone.LeftLid.On(side)) = new(Math.Clamp(blink, 0, 1) * FaceLayout.LidClosing + smile * 4 - MathF.Max(brows, 0) * 7, 0, 0);
        }
        Of(Bone.Jaw) = new(mouth * 13, 0, 0);
        return this;
    }

    /// <summary>A curve through four sketches. Parts further out on the body are late, which gives weight to movements.</summary>
    public static Sketch Between(Func<float, (Sketch A, Sketch B, Sketch C, Sketch D, float T)> at, float time)
    {
        var result = new Sketch();
        Span<float> delays = [0, .035f, .07f, .11f];
        for (var d = 0; d < delays.Length; d++)
        {
            var (a, b, c, e, t) = at(time - delays[d]);
            for (var i = 0; i < result._values.Length; i++)
            {
                if (Delay(i) != d)
                    continue;
                Vector3 p = a._values[i],
                    q = b._values[i],
                    r = c._values[i],
                    s = e._values[i];
                Vector3 m = (r - p) * .5f,
                    n = (s - q) * .5f;
                // No overshoot where a key is held.
                if ((r - q).LengthSquared() < 1e-9f)
                {
                    result._values[i] = q;
                    continue;
                }
                float t2 = t * t,
                    t3 = t2 * t;
                result._values[i] = q * (2 * t3 - 3 * t2 + 1) + m * (t3 - 2 * t2 + t) + r * (3 * t2 - 2 * t3) + n * (t3 - t2);
            }
        }
        return result;
    }

    private static int Delay(int value) =>
        value switch
        {
            >= Goals => 0,
            >= (int)Bone.LeftThumb1 => 3,
            (int)Bone.LeftHand or (int)Bone.RightHand or (int)Bone.LeftWrist or (int)Bone.RightWrist => 2,
            (int)Bone.LeftForeArm or (int)Bone.RightForeArm or (int)Bone.Head => 1,
            _ => 0,
        };

    /// <summary>Works the numbers out to rotations, on the body the clips are made for.</summary>
    public RigPose Finish(Skeleton skeleton)
    {
        var pose = new RigPose { Hips = _values[Bones.Count] };
        for (var i = 0; i < Bones.Count; i++)
            pose.Turns[i] = RigPose.Turn(_values[i]);
        var posture = new Posture();
        posture.Solve(skeleton, pose);
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            var rest = skeleton.Modelling[(int)Bone.LeftFoot.On(side)];
            Vector3 place = Goal(side, 0),
                angles = Goal(side, 1);
            var sole = RigPose.Turn(angles);
            var knee = Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angles.Y * MathF.PI / 180));
            // The ball of the foot stays on the ground when the heel lifts.
            var ball = skeleton.Modelling[(int)Bone.LeftToes.On(side)] - rest;
            var lifted = angles.X > 0 ? ball - Vector3.Transform(ball, sole) : Vector3.Zero;
            Reach.Foot(skeleton, pose, posture, side, rest + place + lifted with { X = 0 }, knee, sole);
            if (angles.X > 0)
                pose[Bone.LeftToes.On(side)] = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.Min(angles.X, 50) * MathF.PI / 180);
            var weight = HandGoal(side, 3).X;
            if (weight < .01f)
                continue;
            Vector3 middle = (posture.Joints[(int)Bone.LeftUpperArm] + posture.Joints[(int)Bone.RightUpperArm]) * .5f;
            var chest = posture.Turns[(int)Bone.Chest];
            var hand = Vector3.Transform(HandGoal(side, 0), chest) + middle;
            Reach.Hand(
                skeleton,
                pose,
                posture,
                side,
                hand,
                Vector3.Transform(HandGoal(side, 1), chest),
                chest * RigPose.Turn(HandGoal(side, 2)),
                MathF.Min(weight, 1)
            );
        }
        return pose;
    }
}
