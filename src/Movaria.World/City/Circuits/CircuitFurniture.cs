using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.City.Signs;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Circuits;

/// <summary>What stands along a race track: boards that count down to a bend, the gantry over the start, and the spectators.</summary>
internal static class CircuitFurniture
{
    /// <summary>Metres. Nobody has to brake for a bend with a larger radius.</summary>
    private const float SlowBend = 95;

    private const float BoardGap = 50,
        StraightBefore = 130;

    public static void Dress(CityChunk chunk, RoadShape road, float from, float to, CityPlan plan, SignAtlas signs)
    {
        var boardRoom = road.Kind.RunOff > 0 ? RunOff.PavedOf(road.Kind.RunOff) + .9f : 2.2f;
        foreach (var bend in SlowBends(road))
        {
            for (var count = 1; count <= 3; count++)
                if (bend - count * BoardGap is var s && s >= from && s < to)
                    foreach (var side in new[] { -1, 1 })
                        chunk.Add($"BrakeBoard{count}", Beside(road, s, side, boardRoom), road.Direction(s));
            TyreWall.Dress(chunk, road, bend, from, to);
        }
        if (plan.Map.Track is not { } track)
            return;
        if (track.IsInPort)
            PortSide.Dress(chunk, road, from, to, plan);
        if (track.Road == road.Road.Id && track.Line >= from && track.Line < to)
            Gantry(chunk, road, track.Line);
        Sponsors.Dress(chunk, road, from, to, track, signs);
        PitLane.Of(plan.Map)?.Build(chunk, road, from, to, signs);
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
        models[StartLamps.Model] = [StartLamps.Row()];
        models["Floodlight"] = [PortSide.Floodlight()];
        models["Grandstand"] = SpectatorStand.Levels;
        TyreWall.AddTo(models);
    }

    private static Vector3 Beside(RoadShape road, float s, int side, float room) => road.Place(s, road.Kerb(side) + side * room);

    /// <summary>Where a straight ends in front of a bend that one has to brake for.</summary>
    public static IEnumerable<float> SlowBends(RoadShape road)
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

    private static void Gantry(CityChunk chunk, RoadShape road, float at)
    {
        var solid = chunk.SolidBuilder;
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
        chunk.Add(StartLamps.Model, frame.At(road.Middle, 0, 0), road.Direction(at));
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
}
