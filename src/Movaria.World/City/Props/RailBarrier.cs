using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>Stands at the kerb before a level crossing: a post with two red lamps, and an arm over half of the road.</summary>
public static class RailBarrier
{
    /// <summary>The post's two lamps, seen by those who wait, and the slots of their materials.</summary>
    public const string LeftLamp = "SignalRed",
        RightLamp = "ArrowRed";

    /// <summary>Radians from upright to level.</summary>
    public const float Swing = 80 * MathF.PI / 180;

    /// <summary>Of the arm, in metres.</summary>
    public const float Length = 6;

    /// <summary>The arm turns about its origin; it is built upright.</summary>
    internal static Vector3 Pivot => new(-.1f, 1, -.34f);

    internal static void AddTo(Dictionary<string, MeshData[]> models) => (models["Barrier"], models["BarrierArm"]) = ([Post()], [Arm()]);

    private static MeshData Post()
    {
        var m = new MeshBuilder { Tint = new Vector3(.55f) };
        m.Box("PaintedMetal", new Vector3(-.25f, 0, -.25f), new Vector3(.25f, 1.2f, .25f));
        m.Tube("PaintedMetal", new Vector3(0, 1.2f, 0), new Vector3(0, 2.1f, 0), .06f, .06f, 8);
        m.Tint = new Vector3(.02f);
        m.Box("PaintedMetal", new Vector3(-.62f, 1.66f, -.1f), new Vector3(.62f, 1.78f, -.04f));
        foreach (var (x, lamp) in new[] { (-.42f, LeftLamp), (.42f, RightLamp) })
        {
            m.Tint = new Vector3(.02f);
            m.Tube("PaintedMetal", new Vector3(x, 1.72f, -.04f), new Vector3(x, 1.72f, -.14f), .27f, .27f, 16);
            m.Tint = Vector3.One;
            m.Tube(lamp, new Vector3(x, 1.72f, -.14f), new Vector3(x, 1.72f, -.19f), .15f, .13f, 14);
        }
        return m.Mesh;
    }

    private static MeshData Arm()
    {
        const int bands = 8;
        var m = new MeshBuilder();
        var way = new Vector3(-MathF.Cos(Swing), MathF.Sin(Swing), 0);
        for (var i = 0; i < bands; i++)
        {
            m.Tint = i % 2 == 0 ? new Vector3(.75f, .05f, .05f) : new Vector3(.85f);
            m.Tube("PaintedMetal", way * Length * i / bands, way * Length * (i + 1) / bands, .06f, .05f, 8);
        }
        // The weight behind the pivot lets it rise lightly.
        m.Tint = new Vector3(.1f);
        m.Tube("PaintedMetal", -way * .75f, Vector3.Zero, .13f, .1f, 8);
        return m.Mesh;
    }
}
