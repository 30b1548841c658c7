using Movaria.City.Plan;

namespace Movaria.City.Surfaces;

/// <summary>A street on two red steel leaves that meet in the middle of the river, with the bridge keepers' houses at the ends.</summary>
internal static class LiftingBridge
{
    private static readonly Vector3 Red = new(.46f, .075f, .05f),
        Stone = new(.86f, .82f, .74f),
        Copper = new(.34f, .56f, .48f);

    private const float Panel = 5,
        Tall = 3.1f;

    public static void Build(MeshBuilder mesh, RoadShape road)
    {
        var panels = Math.Max(4, (int)(road.Length / Panel) / 2 * 2);
        foreach (var side in new[] { -1, 1 })
        {
            var x = road.Back(side) - side * .25f;
            Vector3 P(float i, float y) => road.Place(road.Length * i / panels, x) + new Vector3(0, y, 0);
            // The truss is tallest at the banks, where the leaves hang, and lowest where they meet.
            float Top(int i) => 1.15f + (Tall - 1.15f) * MathF.Abs(i - panels / 2f) / (panels / 2f);
            mesh.Tint = Red;
            for (var i = 0; i < panels; i++)
            {
                Bar(P(i, Top(i)), P(i + 1, Top(i + 1)), .16f);
                Bar(P(i, .25f), P(i + 1, .25f), .16f);
                Bar(P(i, .25f), P(i, Top(i)), .11f);
                if (i < panels / 2)
                    Bar(P(i, Top(i)), P(i + 1, .25f), .08f);
                else
                    Bar(P(i, .25f), P(i + 1, Top(i + 1)), .08f);
            }
            Bar(P(panels, .25f), P(panels, Top(panels)), .11f);
            foreach (var i in new[] { 0, panels })
                Keeper(mesh, road, i == 0 ? 0 : road.Length, side);
        }
        // The gap in the middle, and the grating that hums under the wheels.
        mesh.Tint = new Vector3(.1f);
        float middle = road.Length / 2;
        mesh.Quad(
            "SteelDark",
            road.Place(middle - .12f, road.Kerb(-1)) + Vector3.UnitY * .012f,
            road.Place(middle + .12f, road.Kerb(-1)) + Vector3.UnitY * .012f,
            road.Place(middle + .12f, road.Kerb(1)) + Vector3.UnitY * .012f,
            road.Place(middle - .12f, road.Kerb(1)) + Vector3.UnitY * .012f
        );
        // Girders below, deep at the banks.
        mesh.Tint = Red;
        foreach (var x in new[] { road.Back(-1) + .4f, road.Kerb(-1), road.Kerb(1), road.Back(1) - .4f })
            for (var i = 0; i < panels; i++)
            {
                Vector3 Place(int at, float y) => road.Place(road.Length * at / panels, x) + new Vector3(0, y, 0);
                float Foot(int at) => -1.1f - 1.2f * MathF.Pow(MathF.Abs(at - panels / 2f) / (panels / 2f), 2);
                mesh.Quad("PaintedMetal", Place(i, Foot(i)), Place(i, -.9f), Place(i + 1, -.9f), Place(i + 1, Foot(i + 1)));
                mesh.Quad("PaintedMetal", Place(i + 1, Foot(i + 1)), Place(i + 1, -.9f), Place(i, -.9f), Place(i, Foot(i)));
            }
        mesh.Tint = Vector3.One;

        void Bar(Vector3 a, Vector3 b, float thick) => mesh.Tube("PaintedMetal", a, b, thick, thick, 4, cap: false);
    }

    /// <summary>A little stone house with windows all round and a copper roof, on its pier in the river.</summary>
    private static void Keeper(MeshBuilder mesh, RoadShape road, float at, int side)
    {
        var inwards = at == 0 ? 1 : -1;
        var f = new Frame(road.Place(at + inwards * 2.2f, road.Back(side) + side * 2.1f), road.Direction(at));
        mesh.Tint = Stone;
        mesh.Box("Stone", f, new Vector3(-2, -7, -2), new Vector3(2, 3.4f, 2));
        mesh.Tint = new Vector3(.05f);
        mesh.Box("WindowGlass", f, new Vector3(-1.75f, 3.4f, -1.75f), new Vector3(1.75f, 5, 1.75f));
        mesh.Tint = Stone;
        foreach (var (x, z) in new[] { (-1.8f, -1.8f), (-1.8f, 1.8f), (1.8f, 1.8f), (1.8f, -1.8f) })
            mesh.Box("Stone", f, new Vector3(x - .2f, 3.4f, z - .2f), new Vector3(x + .2f, 5, z + .2f));
        mesh.Box("Stone", f, new Vector3(-2.2f, 5, -2.2f), new Vector3(2.2f, 5.35f, 2.2f), bottom: true);
        mesh.Tint = Copper;
        mesh.Tube("PaintedMetal", f.At(0, 5.35f, 0), f.At(0, 7.6f, 0), 2.9f, .15f, 4);
        mesh.Tint = Red;
    }
}
