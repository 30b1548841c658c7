using Movaria.People.Clay;
using Movaria.People.Figure;

namespace Movaria.People.Face;

/// <summary>Models skull, face and ears around the point between the eyes, which is the origin.</summary>
internal static class HeadClay
{
    public static void Model(Sculpture clay, BodyShape shape, FaceShape face)
    {
        static Vector3 P(float x, float y, float z) => new(x, y, z);
        float jaw = shape.Pick(1, .86f) * (1 + face.Jaw * .08f),
            nose = 1 + face.Nose * .22f,
            chin = face.Chin * .006f;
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
        clay.AddPair(s => new Ellipsoid(P(s * .0370f, -.052f, .0420f), new Vector3(.0205f, .0250f, .0215f) * shape.Pick(.98f, 1f)), .035f);
        clay.Add(new Ellipsoid(P(0, -.0985f - chin, .0675f), new(.0205f * jaw, .0140f, .0130f)), .022f);

        // Brows and eye sockets: the eyeballs and lids are their own pieces.
        clay.AddPair(s => new Stick(P(s * .013f, .0235f, .0765f), P(s * .045f, .0225f, .0610f), shape.Pick(.0078f, .0060f), .0050f), .018f);
        clay.CarvePair(s => new Ellipsoid(P(s * .0315f, .0014f, .0832f), new Vector3(.0210f, .0118f, .0150f) * shape.Pick(1, 1.05f)), .013f);

        float tip = FaceLayout.NoseTip(shape),
            far = shape.Pick(.0935f, .0915f);
        nose *= shape.Pick(1, .88f);
        clay.Add(new Stick(P(0, .014f, .0725f), P(0, tip + .008f, far - .0065f), .0052f, .0068f * nose), .018f);
        clay.Add(new Ellipsoid(P(0, tip, far - .0010f), new Vector3(.0092f, .0084f, .0092f) * nose), .012f);
        clay.AddPair(s => new Ellipsoid(P(s * .0096f * nose, tip - .0030f, .0835f), new Vector3(.0064f, .0058f, .0080f) * nose), .009f);

        // Mouth: a soft muzzle and two lips; the line between them is a piece of its own.
        float full = shape.Pick(1, 1.25f) * (1 + face.Lips * .25f),
            m = FaceLayout.MouthHeight,
            wide = shape.Pick(.0235f, .0215f);
        clay.Add(new Ellipsoid(P(0, m + .002f, .0590f), new(.030f, .024f, .0185f)), .022f);
        clay.AddPair(s => new Stick(P(s * .003f, m + .0034f, .0768f), P(s * wide * .86f, m + .0010f, .0690f), .0034f * full, .0014f), .006f);
        clay.AddPair(s => new Stick(P(0, m - .0046f, .0758f), P(s * wide * .80f, m - .0014f, .0690f), .0045f * full, .0016f), .006f);

        clay.AddPair(
            s => new Ellipsoid(
                P(s * .0745f, -.006f, -.008f),
                new(.0070f, .0270f, .0160f),
                Quaternion.CreateFromYawPitchRoll(s * -.34f, -.16f, s * -.08f)
            ),
            .006f
        );
        clay.CarvePair(
            s => new Ellipsoid(P(s * .0815f, -.005f, -.002f), new(.0052f, .0160f, .0085f), Quaternion.CreateFromYawPitchRoll(s * -.34f, -.16f, 0)),
            .005f
        );
    }
}
