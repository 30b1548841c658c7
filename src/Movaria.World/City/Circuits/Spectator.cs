using Movaria.People;
using Movaria.Rendering.Materials;

namespace Movaria.City.Circuits;

/// <summary>Somebody in a stand, seen from the track: front halves of rounded shapes, some forty triangles in all.</summary>
internal static class Spectator
{
    private const string Material = "Fabric";

    /// <summary>Corners of the front half of an ellipse, in degrees from straight ahead.</summary>
    private static readonly (float Sin, float Cos)[] Front =
    [
        .. new[] { -90f, -32, 32, 90 }.Select(angle => MathF.SinCos(float.DegreesToRadians(angle))),
    ];

    /// <summary>Colours of clothes: half of them strong, as fans like them, half of them as people wear them in the street.</summary>
    public static readonly Vector3[] Clothes =
    [
        .. new[] { 0xE8E4DA, 0xC23B2E, 0x2F5FA8, 0xE0B13A, 0x3C7A4E, 0xD98AA0, 0x7FB2D6, 0xE07B5A }.Select(Colour.Hex),
        .. Passersby.Quiet.Select(Colour.Hex),
    ];
    public static readonly Vector3[] Skins = [.. Passersby.Skins.Select(Colour.Hex)];

    private static readonly Vector3[] Hairs = [.. Passersby.Hairs.Select(Colour.Hex)],
        Trousers = [.. Passersby.Denim.Select(Colour.Hex)];

    /// <param name="Wide">Half of its width.</param>
    private readonly record struct Ring(float Up, float Wide, float Deep, float Ahead = 0);

    /// <param name="floor">Below the middle of the seat; the person looks towards +Z.</param>
    public static void Build(MeshBuilder m, Vector3 floor, ref Dice dice)
    {
        var cheers = dice.Chance(1 / 6f);
        float size = dice.Between(.92f, 1.06f),
            hip = cheers ? .86f : .44f,
            lean = cheers ? 0 : dice.Between(-.06f, .16f);
        Vector3 top = dice.Pick(Clothes),
            skin = dice.Pick(Skins);
        m.Tint = dice.Pick(Trousers);
        if (cheers)
            Wrap(new(0, .13f, .08f), new(hip, .17f, .11f));
        else
        {
            Flat(new(0, hip + .1f, .05f), new(0, hip + .06f, .52f), .17f);
            Flat(new(0, hip + .06f, .52f), new(0, .05f, .46f), .15f);
        }

        m.Tint = top;
        Wrap(new(hip, .17f, .13f), new(hip + .42f, .23f, .13f, lean * .8f));
        Wrap(new(hip + .42f, .23f, .13f, lean * .8f), new(hip + .53f, .07f, .07f, lean));
        m.Tint = skin;
        Wrap(new(hip + .53f, .06f, .07f, lean + .02f), new(hip + .69f, .088f, .105f, lean + .03f));
        // One in four wears a cap.
        m.Tint = dice.Chance(.25f) ? dice.Pick(Clothes) : dice.Pick(Hairs);
        Wrap(new(hip + .66f, .1f, .112f, lean + .02f), new(hip + .77f, .082f, .085f, lean));
        Wrap(new(hip + .77f, .082f, .085f, lean), new(hip + .805f, .02f, .02f, lean));
        foreach (var side in new[] { -1, 1 })
        {
            var shoulder = new Vector3(side * .21f, hip + .4f, lean * .8f + .04f);
            if (cheers)
            {
                Vector3 elbow = shoulder + new Vector3(side * dice.Between(.04f, .14f), .27f, .08f),
                    hand = elbow + new Vector3(side * dice.Between(-.1f, .08f), .27f, .02f);
                m.Tint = top;
                Flat(elbow, shoulder, .05f);
                m.Tint = skin;
                Flat(hand, elbow, .036f);
            }
            else
            {
                m.Tint = top * .82f;
                Flat(shoulder, new Vector3(side * .2f, hip + .13f, .2f), .045f);
            }
        }

        Vector3 At(Vector3 p) => floor + p * size;

        void Wrap(Ring low, Ring high)
        {
            var part = m.Mesh.Part(Material).Indices;
            var slope = (low.Wide - high.Wide) / (high.Up - low.Up);
            var first = m.Mesh.Positions.Count;
            foreach (var (sin, cos) in Front)
            foreach (var ring in new[] { low, high })
                m.Vertex(
                    At(new Vector3(sin * ring.Wide, ring.Up, cos * ring.Deep + ring.Ahead)),
                    Vector3.Normalize(new Vector3(sin, slope, cos)),
                    Vector2.Zero
                );
            for (var i = first; i < first + (Front.Length - 1) * 2; i += 2)
                part.AddRange([i + 2, i + 3, i + 1, i + 2, i + 1, i]);
        }

        // A limb, wide across the view.
        void Flat(Vector3 high, Vector3 low, float wide)
        {
            var aside = new Vector3(wide, 0, 0);
            m.Quad(Material, At(low + aside), At(high + aside), At(high - aside), At(low - aside));
        }
    }
}
