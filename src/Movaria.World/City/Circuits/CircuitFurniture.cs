using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;
using Movaria.Roads.Network;

namespace Movaria.City.Circuits;

/// <summary>What stands along a race track: boards that count down to a bend, the gantry over the start, and the spectators.</summary>
internal static class CircuitFurniture
{
    /// <summary>Who comes out of a bend this wide needn't brake for it.</summary>
    private const float SlowBend = 95;

    private const float BoardGap = 50,
        StraightBefore = 130;

    private const float StandWidth = 30,
        StandDepth = 11,
        Rows = 9,
        Rise = .55f,
        Tread = .95f;

    private static readonly Vector3[] Clothes =
    [
        .. new[] { 0xE8E4DA, 0xC23B2E, 0x2F5FA8, 0xE0B13A, 0x3C7A4E, 0x30343C, 0xD98AA0, 0x7FB2D6 }.Select(Colour.Hex),
    ];
    private static readonly Vector3[] Skins = [.. new[] { 0xE8BE9C, 0xC68E66, 0x8A5A3C, 0xF0CDB0 }.Select(Colour.Hex)];

    public static void Dress(CityChunk chunk, RoadShape road, float from, float to, CityPlan plan)
    {
        foreach (var bend in SlowBends(road))
            for (var count = 1; count <= 3; count++)
                if (bend - count * BoardGap is var s && s >= from && s < to)
                    foreach (var side in new[] { -1, 1 })
                        chunk.Add($"BrakeBoard{count}", Beside(road, s, side, 2.2f), road.Direction(s));
        if (plan.Map.Track is not { } track)
            return;
        if (track.IsInPort)
            PortSide.Dress(chunk, road, from, to, plan);
        if (track.Road == road.Road.Id && track.Line >= from && track.Line < to)
            Gantry(chunk.SolidBuilder, road, track.Line);
        foreach (var stand in track.Stands)
            if (stand.Road == road.Road.Id && stand.Along >= from && stand.Along < to)
            {
                var side = stand.Side == Side.Right ? 1 : -1;
                var way = road.Direction(stand.Along);
                chunk.Add("Grandstand", Beside(road, stand.Along, side, road.Kind.RunOff + 3), new Vector2(-way.Y, way.X) * side);
            }
    }

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        for (var stripes = 1; stripes <= 3; stripes++)
            models[$"BrakeBoard{stripes}"] = [Board(stripes)];
        models["Floodlight"] = [PortSide.Floodlight()];
        models["Grandstand"] = [Stand(people: 52), Stand(people: 20)];
    }

    private static Vector3 Beside(RoadShape road, float s, int side, float room) => road.Place(s, road.Kerb(side) + side * room);

    /// <summary>Where a straight ends in front of a bend that one has to brake for.</summary>
    private static IEnumerable<float> SlowBends(RoadShape road)
    {
        var straightSince = 0f;
        for (var s = 0f; s < road.Length; s += 5)
        {
            if (road.Axis.RadiusNear(s) > SlowBend)
                continue;
            if (s - straightSince > StraightBefore)
                yield return s;
            straightSince = s;
        }
    }

    private static void Gantry(MeshBuilder solid, RoadShape road, float at)
    {
        float left = road.Kerb(-1) - 3,
            right = road.Kerb(1) + 3;
        var frame = new Frame(road.Place(at, 0), road.Direction(at));
        solid.Tint = new Vector3(.16f, .17f, .19f);
        foreach (var x in new[] { left, right })
            solid.Box("PaintedMetal", frame, new Vector3(x - .3f, -1, -.3f), new Vector3(x + .3f, 7.4f, .3f));
        solid.Tint = new Vector3(.92f);
        solid.Box("PaintedMetal", frame, new Vector3(left, 6, -.35f), new Vector3(right, 7.4f, .35f), bottom: true);
        const float square = .35f;
        solid.Tint = new Vector3(.02f);
        for (var row = 0; row < 4; row++)
        for (var x = left + row % 2 * square; x < right - square; x += 2 * square)
            foreach (var z in new[] { -.36f, .36f })
                solid.Box(
                    "PaintedMetal",
                    frame,
                    new Vector3(x, 6 + row * square, z - .01f),
                    new Vector3(x + square, 6 + (row + 1) * square, z + .01f)
                );
        solid.Box("PaintedMetal", frame, new Vector3(road.Middle - 2.6f, 5.1f, -.3f), new Vector3(road.Middle + 2.6f, 6, .1f), bottom: true);
        solid.Tint = Vector3.One;
        for (var lamp = 0; lamp < Circuit.StartLamps; lamp++)
        {
            // The drivers look at the end that has a cap.
            var x = road.Middle + (lamp - (Circuit.StartLamps - 1) / 2f) * 1.2f;
            solid.Tube("SignalRed", frame.At(x, 5.55f, -.3f), frame.At(x, 5.55f, -.36f), .3f, .3f, 12);
        }
    }

    private static MeshData Board(int stripes)
    {
        var m = new MeshBuilder { Tint = new Vector3(.3f) };
        foreach (var x in new[] { -.45f, .45f })
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .04f, 0, -.02f), new Vector3(x + .04f, 1.9f, .06f));
        m.Tint = new Vector3(.93f);
        m.Box("PaintedMetal", Frame.Identity, new Vector3(-.6f, .7f, -.05f), new Vector3(.6f, 2.1f, -.02f), bottom: true);
        m.Tint = Colour.Hex(0xC4201A);
        for (var i = 0; i < stripes; i++)
        {
            float low = .8f + i * .42f,
                high = low + .24f;
            m.Quad("PaintedMetal", new(-.52f, low, -.06f), new(-.52f, high, -.06f), new(.52f, high + .14f, -.06f), new(.52f, low + .14f, -.06f));
        }
        return m.Mesh;
    }

    /// <summary>Looks towards +Z from its front edge at the origin.</summary>
    /// <param name="people">In a row; fewer of them are wider, for the view from afar.</param>
    private static MeshData Stand(int people)
    {
        var m = new MeshBuilder { Tint = new Vector3(.8f) };
        var dice = new Dice(23);
        float half = StandWidth / 2,
            each = StandWidth / people;
        for (var row = 0; row < Rows; row++)
        {
            float floor = 1 + row * Rise,
                back = -row * Tread;
            m.Tint = new Vector3(.8f);
            m.Box("Concrete", Frame.Identity, new Vector3(-half, -2, back - Tread), new Vector3(half, floor, back));
            for (var i = 0; i < people; i++)
            {
                if (dice.Chance(.12f))
                    continue;
                float x = -half + (i + .5f) * each + dice.Between(-.08f, .08f),
                    wide = MathF.Max(.22f, each * .4f),
                    tall = dice.Between(.8f, 1.25f);
                m.Tint = dice.Pick(Clothes);
                Upright(x, wide, floor, floor + tall, back - .5f);
                m.Tint = dice.Pick(Skins);
                Upright(x, wide * .55f, floor + tall, floor + tall + .27f, back - .5f);
            }
        }

        m.Tint = new Vector3(.86f);
        foreach (var x in new[] { -half + .3f, 0, half - .3f })
            m.Box("PaintedMetal", Frame.Identity, new Vector3(x - .12f, 0, -StandDepth + 1.6f), new Vector3(x + .12f, 9.4f, -StandDepth + 1.9f));
        m.Box("Corrugated", Frame.Identity, new Vector3(-half - .5f, 9.4f, -StandDepth), new Vector3(half + .5f, 9.6f, 0), bottom: true);
        return m.Mesh;

        void Upright(float x, float wide, float low, float high, float z) =>
            m.Quad("Fabric", new(x + wide, low, z), new(x + wide, high, z), new(x - wide, high, z), new(x - wide, low, z));
    }
}
