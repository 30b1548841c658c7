using Movaria.People.Animation.Rig;
using Movaria.People.Face;

namespace Movaria.People.Figure;

/// <summary>Places the joints of a body in the modelling posture: standing, arms spread by 45 degrees, palms down.</summary>
public sealed class BodyPlan
{
    private const float HandReach = .26f;

    private readonly Vector3[] _joints = new Vector3[Bones.Count];
    private readonly Dictionary<int, Vector3> _tips = [];

    public BodyShape Shape { get; }
    public Skeleton Skeleton { get; }

    /// <summary>Between the eyes, in the middle of the head; the face is modelled around it.</summary>
    public Vector3 HeadCentre { get; }
    public float HandSize { get; }

    /// <summary>Heads are a little larger than in nature: faces read better from a car's distance.</summary>
    public float HeadSize { get; }

    public BodyPlan(BodyShape shape)
    {
        Shape = shape;
        float drop = shape.Pick(0, -.075f);
        HandSize = shape.Pick(1.04f, .92f);
        HeadSize = shape.Pick(1.11f, 1.10f);
        HeadCentre = new Vector3(0, 1.672f + drop, .012f);
        Set(Bone.Hips, 0, .965f + drop * .55f, -.005f);
        Set(Bone.Spine, 0, 1.075f + drop * .62f, -.012f);
        Set(Bone.Chest, 0, 1.235f + drop * .75f, -.018f);
        Set(Bone.Neck, 0, 1.492f + drop, -.028f);
        Set(Bone.Head, 0, 1.585f + drop, -.008f);
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            float s = side == Side.Right ? 1 : -1;
            var arm = Vector3.Normalize(new Vector3(s, -1, 0));
            var shoulder = new Vector3(s * shape.Pick(.177f, .150f), 1.438f + drop * .95f, -.022f);
            var elbow = shoulder + arm * shape.Pick(.284f, .262f);
            var wrist = elbow + arm * shape.Pick(.252f, .232f);
            Set(Bone.LeftClavicle, side, new Vector3(s * .03f, shoulder.Y + .012f, 0));
            Set(Bone.LeftUpperArm, side, shoulder);
            Set(Bone.LeftForeArm, side, elbow);
            Set(Bone.LeftWrist, side, Vector3.Lerp(elbow, wrist, .55f));
            Set(Bone.LeftHand, side, wrist);
            float hip = s * shape.Pick(.092f, .090f);
            Set(Bone.LeftThigh, side, new Vector3(hip, .925f + drop * .5f, -.004f));
            Set(Bone.LeftShin, side, new Vector3(hip * 1.04f, .508f + drop * .3f, .006f));
            Set(Bone.LeftFoot, side, new Vector3(hip * 1.06f, .086f, -.026f));
            Set(Bone.LeftToes, side, new Vector3(hip * 1.1f, .024f, .088f));
            PlaceFace(side, s);
            PlaceFingers(side);
        }
        Set(Bone.Jaw, 0, HeadCentre.Y - .022f, HeadCentre.Z + .002f);
        Skeleton = new Skeleton(_joints);
    }

    public Vector3 this[Bone bone] => _joints[(int)bone];

    /// <summary>From the space in which heads are modelled, around the point between the eyes.</summary>
    public Vector3 FromHead(Vector3 q) => HeadCentre + q * HeadSize;

    public Vector3 ToHead(Vector3 p) => (p - HeadCentre) / HeadSize;

    /// <summary>A point of the hand: out of its back, up towards the wrist, forward to the thumb; as if the arm hung down.</summary>
    public Vector3 HandPoint(Side side, float back, float up, float thumb)
    {
        var s = side == Side.Right ? 1 : -1;
        return this[Bone.LeftHand.On(side)] + Vector3.Transform(new Vector3(back * s, up, thumb) * HandSize, HandTurn(side));
    }

    /// <summary>How far beyond the wrist a point is, in the direction of the forearm.</summary>
    public float PastWrist(Vector3 p, Side side)
    {
        var wrist = this[Bone.LeftHand.On(side)];
        return Vector3.Dot(p - wrist, Vector3.Normalize(wrist - this[Bone.LeftForeArm.On(side)]));
    }

    /// <summary>
    /// Distance from the space that one hand can take up. Being beyond the wrist isn't enough for that: the legs are beyond
    /// it as well.
    /// </summary>
    /// <param name="from">Where the hand begins, beyond the wrist.</param>
    public float FromHand(Vector3 p, Side side, float from) =>
        MathF.Max(from - PastWrist(p, side), Vector3.Distance(p, this[Bone.LeftHand.On(side)]) - HandReach);

    public static Quaternion HandTurn(Side side) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, side == Side.Right ? MathF.PI / 4 : -MathF.PI / 4);

    private void PlaceFace(Side side, float s)
    {
        var eye = FaceLayout.Eye(Shape, s);
        Set(Bone.LeftEye, side, HeadCentre + eye * HeadSize);
        Set(Bone.LeftLid, side, HeadCentre + eye * HeadSize);
        Set(Bone.LeftBrow, side, HeadCentre + new Vector3(s * .03f, -.005f, 0));
        Set(Bone.LeftSmile, side, HeadCentre + new Vector3(0, -.045f, .03f));
    }

    private void PlaceFingers(Side side)
    {
        Finger(Bone.LeftThumb1, (-.006f, -.024f, .026f), (-.34f, -.62f, .70f), .043f, .034f, .026f, .10f);
        Finger(Bone.LeftIndex1, (0, -.090f, .030f), (-.06f, -1, .075f), .038f, .023f, .019f, .13f);
        Finger(Bone.LeftMiddle1, (.002f, -.093f, .0095f), (-.06f, -1, .01f), .042f, .026f, .020f, .14f);
        Finger(Bone.LeftRing1, (.001f, -.089f, -.0105f), (-.07f, -1, -.06f), .039f, .024f, .020f, .15f);
        Finger(Bone.LeftLittle1, (-.001f, -.081f, -.029f), (-.08f, -1, -.14f), .031f, .018f, .017f, .16f);

        // A resting finger is never quite straight: each joint turns it a little further towards the palm.
        void Finger(Bone bone, (float X, float Y, float Z) at, (float X, float Y, float Z) way, float first, float second, float third, float curl)
        {
            var p = new Vector3(at.X, at.Y, at.Z);
            var d = Vector3.Normalize(new Vector3(way.X, way.Y, way.Z));
            foreach (var length in new[] { first, second, third })
            {
                _joints[(int)bone.On(side)] = HandPoint(side, p.X, p.Y, p.Z);
                p += d * length;
                d = Vector3.Normalize(d - new Vector3(curl, 0, 0));
                bone++;
            }
            _tips[(int)(bone - 1).On(side)] = HandPoint(side, p.X, p.Y, p.Z);
        }
    }

    public Vector3 FingerTip(Bone last) => _tips[(int)last];

    private void Set(Bone bone, float x, float y, float z) => _joints[(int)bone] = new Vector3(x, y, z);

    private void Set(Bone left, Side side, Vector3 at) => _joints[(int)left.On(side)] = at;
}
