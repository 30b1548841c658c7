using Movaria.Cars;
using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Geometry;
using Movaria.Cars.Interior;
using Movaria.Rendering.Meshes;

namespace Movaria.Traffic.Drawing;

/// <summary>As much of the inside of a driving car as shows through its glass: a lining, two seats and a driver.</summary>
internal static class StreetCabin
{
    public const string Shirt = "DriverShirt",
        Skin = "DriverSkin",
        Hair = "DriverHair";

    /// <param name="simple">The car as a closed shell, whose faces are seen from outside only.</param>
    public static MeshData Build(CarDesign design, CarModel simple)
    {
        var seating = Seating.For(design, new BodySurface(design));
        var mesh = design.Side.Open ? new MeshData() : LiningOf(simple.Parts.First(part => part.Slot == Slot.Shell).Mesh);
        var eye = seating.Eye;
        if (!design.Side.Open)
        {
            AddSeat(mesh, eye);
            AddSeat(mesh, eye with { X = -eye.X });
        }
        AddDriver(mesh, eye, seating.WheelCentre);
        return mesh;
    }

    private static MeshData LiningOf(MeshData shell)
    {
        var lining = new MeshData();
        var known = new Dictionary<int, int>();
        int Inner(int outer) =>
            known.TryGetValue(outer, out int inner) ? inner : known[outer] = lining.AddVertex(shell.Positions[outer], -shell.Normals[outer]);

        foreach (var panel in shell.SubMeshes.Where(panel => panel.Material is "BodyPaint" or "PaintSecond" or "PlasticBlack"))
            lining.Part("Interior").Indices.AddRange(Enumerable.Reverse(panel.Indices).Select(Inner));
        return lining;
    }

    private static void AddSeat(MeshData mesh, Vector3 eye)
    {
        Solids.Box(mesh, "Interior", eye + new Vector3(0, -.46f, -.27f), new Vector3(.48f, .6f, .13f), .05f);
        Solids.Box(mesh, "Interior", eye + new Vector3(0, -.04f, -.27f), new Vector3(.24f, .18f, .09f), .04f);
    }

    private static void AddDriver(MeshData mesh, Vector3 eye, Vector3 wheel)
    {
        Solids.Box(mesh, Skin, eye + new Vector3(0, -.03f, -.06f), new Vector3(.15f, .21f, .18f), .07f);
        Solids.Box(mesh, Hair, eye + new Vector3(0, .025f, -.095f), new Vector3(.17f, .16f, .18f), .075f);
        Solids.Box(mesh, Skin, eye + new Vector3(0, -.15f, -.08f), new Vector3(.09f, .12f, .09f), .04f);
        Solids.Box(mesh, Shirt, eye + new Vector3(0, -.42f, -.09f), new Vector3(.42f, .48f, .22f), .1f);
        foreach (float side in (float[])[-1, 1])
        {
            var (shoulder, hand) = (eye + new Vector3(side * .18f, -.26f, -.08f), wheel + new Vector3(side * .16f, .06f, 0));
            var arm = Matrix4x4.CreateWorld((shoulder + hand) / 2, shoulder - hand, Vector3.UnitY);
            Solids.Box(mesh, Shirt, arm, new Vector3(.09f, .09f, Vector3.Distance(shoulder, hand)), .04f);
            Solids.Box(mesh, Skin, hand, new Vector3(.08f), .035f);
        }
    }
}
