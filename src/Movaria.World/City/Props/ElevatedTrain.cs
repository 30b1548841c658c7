using Movaria.Rendering.Meshes;

namespace Movaria.City.Props;

/// <summary>One car of a train on the elevated tracks. Stands on the rails at the origin and looks along Z.</summary>
internal static class ElevatedTrain
{
    private const float Half = 7.1f,
        Wide = 1.42f,
        Floor = 1,
        Sill = 1.95f,
        Head = 2.85f,
        Roof = 3.55f;

    private static readonly Vector3 Silver = new(.62f, .64f, .66f),
        Dark = new(.03f),
        Blue = new(.04f, .10f, .30f),
        Red = new(.45f, .03f, .04f);

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        var m = new MeshBuilder();
        Box("Steel", Silver, -Wide, Wide, Floor, Sill, -Half, Half);
        Box("Steel", Silver, -Wide, Wide, Head, Roof - .25f, -Half, Half);
        Box("PaintedMetal", Silver * .8f, -Wide + .25f, Wide - .25f, Roof - .25f, Roof, -Half + .1f, Half - .1f);
        Box("PaintedMetal", Blue, -Wide - .01f, Wide + .01f, Floor + .1f, Floor + .28f, -Half, Half);
        Box("PaintedMetal", Red, -Wide - .01f, Wide + .01f, Floor + .34f, Floor + .42f, -Half, Half);
        // Behind the glass it is lit from the evening on.
        Box("Neon", new Vector3(.34f, .27f, .16f), -Wide + .05f, Wide - .05f, Sill, Head, -Half + .06f, Half - .06f);
        for (var z = -Half; z < Half + .1f; z += 2 * Half / 9)
            foreach (var side in new[] { -1, 1 })
                Box("Steel", Silver, side * Wide - .05f, side * Wide + .05f, Sill, Head, MathF.Max(z - .16f, -Half), MathF.Min(z + .16f, Half));
        foreach (var side in new[] { -1, 1 })
        foreach (var z in new[] { -3.9f, 3.9f })
            Box("PaintedMetal", Silver * .7f, side * (Wide + .005f) - .02f, side * (Wide + .005f) + .02f, Floor, Head, z - .65f, z + .65f);
        foreach (var end in new[] { -1, 1 })
        {
            Box("PaintedMetal", Dark, -.5f, .5f, Floor, Head + .1f, end * Half - .03f, end * Half + .03f);
            foreach (var x in new[] { -1f, 1 })
                Box(
                    "Neon",
                    end > 0 ? new Vector3(1, .95f, .8f) : new Vector3(1, .05f, .03f),
                    x - .12f,
                    x + .12f,
                    Floor + .3f,
                    Floor + .5f,
                    end * Half - .04f,
                    end * Half + .04f
                );
            Box("PaintedMetal", Dark, -1.1f, 1.1f, .3f, Floor, end * 4.9f - 1.3f, end * 4.9f + 1.3f);
            foreach (var axle in new[] { -.9f, .9f })
            foreach (var x in new[] { -.76f, .68f })
                m.Tube("PaintedMetal", new(x, .36f, end * 4.9f + axle), new(x + .08f, .36f, end * 4.9f + axle), .36f, .36f, 12);
        }
        Box("PaintedMetal", Dark, -.9f, .9f, .45f, Floor, -2.6f, 2.6f);
        models["ElevatedTrain"] = [m.Mesh];

        void Box(string material, Vector3 tint, float left, float right, float low, float high, float back, float front)
        {
            m.Tint = tint;
            m.Box(material, Frame.Identity, new Vector3(left, low, back), new Vector3(right, high, front), bottom: true);
        }
    }
}
