using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.City.Circuits;

/// <summary>Rows of seats under a roof, and the people in them. Looks towards +Z from its front edge at the origin.</summary>
internal static class SpectatorStand
{
    public const float Width = 30;

    private const float Depth = 11,
        Rows = 9,
        Rise = .55f,
        Tread = .95f;

    private static readonly Vector3 Seat = Colour.Hex(0x2A4A6E);

    public static MeshData[] Levels => [Build(people: 52, isNear: true), Build(people: 20, isNear: false)];

    /// <param name="people">In a row; fewer of them are wider, for the view from afar.</param>
    private static MeshData Build(int people, bool isNear)
    {
        var m = new MeshBuilder { Tint = new Vector3(.8f) };
        var dice = new Dice(23);
        float half = Width / 2,
            each = Width / people;
        for (var row = 0; row < Rows; row++)
        {
            float floor = 1 + row * Rise,
                back = -row * Tread;
            m.Tint = new Vector3(.8f);
            m.Box("Concrete", Frame.Identity, new Vector3(-half, -2, back - Tread), new Vector3(half, floor, back));
            for (var i = 0; i < people; i++)
            {
                var place = new Vector3(-half + (i + .5f) * each, floor, back - .62f);
                if (!isNear)
                {
                    if (!dice.Chance(.12f))
                        Bar(place + new Vector3(dice.Between(-.08f, .08f), 0, .12f), each * .4f, ref dice);
                }
                else if (dice.Chance(.2f))
                    EmptySeat(place);
                else
                    Spectator.Build(m, place + new Vector3(dice.Between(-.05f, .05f), 0, 0), ref dice);
            }
        }

        m.Tint = new Vector3(.86f);
        foreach (var x in new[] { -half + .3f, 0, half - .3f })
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .12f, 0, -Depth + 1.6f), new Vector3(x + .12f, 9.4f, -Depth + 1.9f));
        m.Box("Corrugated", Frame.Identity, new Vector3(-half - .5f, 9.4f, -Depth), new Vector3(half + .5f, 9.6f, 0), bottom: true);
        return m.Mesh;

        void EmptySeat(Vector3 p)
        {
            m.Tint = Seat;
            Upright(p.X, .22f, p.Y + .4f, p.Y + .8f, p.Z - .1f);
            m.Tint = Seat * 1.4f;
            m.Quad(
                "Fabric",
                p + new Vector3(.22f, .42f, -.1f),
                p + new Vector3(-.22f, .42f, -.1f),
                p + new Vector3(-.22f, .4f, .3f),
                p + new Vector3(.22f, .4f, .3f)
            );
        }

        void Bar(Vector3 foot, float wide, ref Dice dice)
        {
            var tall = dice.Between(.8f, 1.25f);
            m.Tint = dice.Pick(Spectator.Clothes);
            Upright(foot.X, wide, foot.Y, foot.Y + tall, foot.Z);
            m.Tint = dice.Pick(Spectator.Skins);
            Upright(foot.X, wide * .55f, foot.Y + tall, foot.Y + tall + .27f, foot.Z);
        }

        void Upright(float x, float wide, float low, float high, float z) =>
            m.Quad("Fabric", new(x + wide, low, z), new(x + wide, high, z), new(x - wide, high, z), new(x - wide, low, z));
    }
}
