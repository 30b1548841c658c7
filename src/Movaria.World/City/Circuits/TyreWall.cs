using Movaria.City.Plan;
using Movaria.City.Props;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Geometry;

namespace Movaria.City.Circuits;

/// <summary>Stacks of old tyres before the rails, where somebody ends up who has braked too late.</summary>
internal static class TyreWall
{
    private const float Tyre = .3f,
        High = .24f,
        Length = 2.5f,
        Before = 10,
        Reach = 62,
        BeforeRails = .45f;
    private const int Stacks = 4,
        Tyres = 4;

    /// <summary>Narrower run-offs have no room for it.</summary>
    private const float Room = 4;

    public static void Dress(CityChunk chunk, RoadShape road, float bend, float from, float to)
    {
        if (road.Kind.RunOff < Room)
            return;
        var side = MathF.Sign(Ground.Turn(road.Axis.DirectionAt(bend), road.Axis.DirectionAt(MathF.Min(bend + 25, road.Length))));
        var right = road.Kerb(side) + side * (road.Kind.RunOff - BeforeRails);
        var foot = road.Place(bend + Before, right);
        var number = 0;
        for (var s = bend + Before; s < MathF.Min(bend + Reach, road.Length - 2); s += .1f)
        {
            var next = road.Place(s, right);
            if (Vector3.Distance(foot, next) < Length)
                continue;
            if (s >= from && s < to)
                chunk.Panel(number % 2 == 0 ? "TyresRed" : "TyresWhite", foot, (next - foot) / Length);
            foot = next;
            number++;
        }
    }

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        models["TyresRed"] = [Build(Colour.Hex(0xB8281E))];
        models["TyresWhite"] = [Build(new Vector3(.78f))];
    }

    /// <summary>Runs from the origin towards +Z.</summary>
    private static MeshData Build(Vector3 paint)
    {
        var m = new MeshBuilder();
        for (var stack = 0; stack < Stacks; stack++)
        for (var i = 0; i < Tyres; i++)
        {
            // Two in the middle are painted.
            m.Tint = i is 1 or 2 ? paint : new Vector3(.035f);
            Vector3 foot = new((stack % 2 - .5f) * .05f, i * High, (stack + .5f) * Length / Stacks),
                up = new(0, High, 0);
            m.Tube("Fabric", foot, foot + up * .3f, Tyre * .86f, Tyre, 8, cap: false);
            m.Tube("Fabric", foot + up * .3f, foot + up * .7f, Tyre, Tyre, 8, cap: false);
            m.Tube("Fabric", foot + up * .7f, foot + up, Tyre, Tyre * .86f, 8, cap: i == Tyres - 1);
        }
        return m.Mesh;
    }
}
