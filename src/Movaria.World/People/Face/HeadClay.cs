using Movaria.People.Clay;
using Movaria.People.Figure;

namespace Movaria.People.Face;

/// <summary>Models skull, face and ears around the point between the eyes, which is the origin.</summary>
internal static class HeadClay
{
    public static void Model(Sculpture clay, BodyShape shape, FaceShape face)
    {
        static Vector3 P(float x, float y, float z) => new(x, y, z);
        float jaw = shape.Pick(1, .80f) * (1 + face.Jaw * .08f),
            nose = 1 + face.Nose * .22f,
            chin = face.Chin * .006f - shape.Pick(0, .0040f);
        clay.Add(new Ellipsoid(P(0, .034f, -.020f), new(.0755f, .089f, .096f)), .02f);
        clay.Add(
            new Loft(
                P(0, 0, .012f),
                Vector3.UnitY,
                Vector3.UnitZ,
                .014f,
                .05f,
                new(-.104f - chin, .0250f * jaw, .0590f, .030f),
                new(-.090f, .0385f * jaw, .0650f, .045f),
                new(-.070f, .0490f * jaw, .0655f, .060f),
                new(-.045f, .0570f * (jaw * .6f + .4f), .0650f, .072f),
                new(-.012f, .0635f, .0655f, .080f),
                new(.025f, .0690f, .0665f, .085f),
                new(.060f, .0670f, .0605f, .085f)
            ),
            .022f
        );
        // The jaw bone gives a clear line from ear to chin.
        clay.AddPair(s => new Stick(P(s * .0500f * jaw, -.054f, .004f), P(s * .018f * jaw, -.0985f - chin, .0560f), .0120f, .0115f), .022f);
        clay.AddPair(s => new Ellipsoid(P(s * .0400f, -.026f, .0510f), new Vector3(.024f, .019f, .0195f)), .035f);
        clay.AddPair(s => new Ellipsoid(P(s * .0370f, -.052f, .0420f), new Vector3(.0200f, .0245f, .0205f) * shape.Pick(.88f, .80f)), .035f);
        clay.Add(new Ellipsoid(P(0, -.0985f - chin, .0675f), new(.0200f * jaw, .0135f, .0128f)), .022f);

        // Brows and eye sockets: the eyeballs and lids are their own pieces.
        clay.AddPair(s => new Stick(P(s * .013f, .0235f, .0765f), P(s * .045f, .0225f, .0610f), shape.Pick(.0074f, .0050f), .0048f), .020f);
        clay.CarvePair(s => new Ellipsoid(P(s * .0320f, .0016f, .0836f), new Vector3(.0228f, .0122f, shape.Pick(.0148f, .0138f))), .014f);

        float tip = FaceLayout.NoseTip(shape),
            far = shape.Pick(.0935f, .0915f);
        nose *= shape.Pick(1, .88f);
        clay.Add(new Stick(P(0, .014f, .0725f), P(0, tip + .008f, far - .0065f), .0052f, .0068f * nose), .018f);
        clay.Add(new Ellipsoid(P(0, tip, far - .0010f), new Vector3(.0092f, .0084f, .0092f) * nose), .012f);
        clay.AddPair(s => new Ellipsoid(P(s * .0096f * nose, tip - .0030f, .0835f), new Vector3(.0064f, .0058f, .0080f) * nose), .009f);

        // A soft muzzle; the lips on it are a piece of their own.
        clay.Add(new Ellipsoid(P(0, FaceLayout.MouthHeight + .002f, .0590f), new(.030f, .024f, .0190f)), .022f);
        // The fold between lower lip and chin.
        clay.Carve(new Ellipsoid(P(0, -.0835f - chin * .5f, .0890f), new(.0190f, .0055f, .0108f)), .015f);

        // Ears: a shell with a rim, a hollow, and the small flap before it.
        clay.AddPair(s => new Ellipsoid(P(s * .0750f, -.004f, -.009f), new(.0068f, .0275f, .0165f), Ear(s)), .006f);
        clay.CarvePair(s => new Ellipsoid(P(s * .0820f, -.0015f, -.0075f), new(.0062f, .0195f, .0105f), Ear(s)), .003f);
        clay.AddPair(s => new Ellipsoid(P(s * .0745f, -.010f, .0025f), new(.0040f, .0060f, .0035f)), .003f);

        static Quaternion Ear(float s) => Quaternion.CreateFromYawPitchRoll(s * -.34f, -.16f, s * -.08f);
    }
}
