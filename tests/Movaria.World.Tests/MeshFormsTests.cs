/*
 * Checks the forms of packed meshes, which are ever coarser index ranges over the vertices of a
 * mesh, each with an error relative to the radius of its model. Most tests build a small shape by
 * hand, pack it and read the triangles of a form back through TrianglesOf, which compares corners
 * by place and not by index. They look at closedness, size, details and joints, at forms that come
 * back from stored bytes, and at what is left after coarsening. Trees and a car are checked in the
 * same way.
 */
using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Drawing;
using Movaria.City.Props;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.World.Tests;

public sealed class MeshFormsTests
{
    private const int Around = 48,
        Up = 24;

    /// <summary>A crack would show the sky through a car, even where two materials meet.</summary>
    [Fact]
    public void ABallOfTwoMaterialsStaysClosedAndRoundInEachForm()
    {
        var mesh = new PackedModel(Ball(1)).Levels[0];
        // Each form must have fewer triangles than the one before it, and at least four, the
        // fewest that can enclose a space.
        int before = int.MaxValue;
        for (int form = 0; form < mesh.Forms.Errors.Length; form++)
        {
            var triangles = TrianglesOf(mesh, form);
            Assert.InRange(triangles.Count, 4, before - 1);
            before = triangles.Count;
            // Edges keep their direction here: in a closed surface the neighbour runs along the
            // same edge the other way, so each edge needs its reverse.
            var edges = triangles.SelectMany(t => new[] { (t.A, t.B), (t.B, t.C), (t.C, t.A) }).ToHashSet();
            Assert.All(edges, edge => Assert.Contains((edge.Item2, edge.Item1), edges));
            // Flat triangles cut below the round surface, so their centres may lie deeper the
            // larger the error is: with an error of .02, down to 1 - .07 = .93, but hardly above
            // 1.
            float allowed = .01f + 3 * mesh.Forms.Errors[form];
            Assert.All(triangles, t => Assert.InRange(((t.A + t.B + t.C) / 3).Length(), 1 - allowed, 1.0001f));
        }
        Assert.InRange(mesh.Forms.Errors.Length, 4, MeshForms.Most);
    }

    [Fact]
    public void FormsComeBackFromAFileAsTheyWereMade()
    {
        var kept = new Dictionary<string, byte[]>();
        // Stands in for a folder of files: a known key returns the stored bytes, and a new one
        // calls make and keeps what it returns.
        byte[] Fetch(string key, Func<byte[]> make) => kept.TryGetValue(key, out var file) ? file : kept[key] = make();
        PackedModel[] Complete(float size)
        {
            // The three cover a plain model, one without any geometry and one with two levels.
            PackedModel[] models = [new(Ball(size)), new(new MeshData()), new(Ball(60 * size), Ball(size))];
            KeptForms.Complete(models, Fetch);
            return models;
        }

        // The first call makes the forms and the second gets the same key and reads them. One
        // entry is kept for all three models together.
        var (made, read) = (Complete(1), Complete(1));
        Assert.Single(kept);
        foreach (var (before, after) in made.SelectMany(model => model.Levels).Zip(read.SelectMany(model => model.Levels)))
        {
            Assert.NotSame(before.Forms, after.Forms);
            Assert.Equal(before.Forms.Indices, after.Forms.Indices);
            Assert.Equal(before.Forms.Errors, after.Forms.Errors);
            Assert.Equivalent(before.Forms.Parts, after.Forms.Parts);
        }
        // Slightly larger balls must lead to another key, or they would be given forms that belong
        // to other shapes.
        Complete(1.01f);
        Assert.Equal(2, kept.Count);
    }

    [Fact]
    public void AFlatFloorKeepsOnlyItsCorners()
    {
        var floor = new MeshData();
        const int side = 12;
        for (int i = 0; i < side * side; i++)
            floor.AddVertex(new Vector3(i % side, 0, i / side), Vector3.UnitY, new Vector2(i % side, i / side));
        // Vertices in the last column start no square. The others give 11 * 11 squares, or 242
        // triangles, of which the first coarser form may keep two.
        for (int i = 0; i < side * (side - 1); i++)
            if (i % side < side - 1)
                floor.Part("Pavement").Indices.AddRange([i, i + side, i + side + 1, i, i + side + 1, i + 1]);

        var mesh = new PackedModel(floor).Levels[0];
        var left = TrianglesOf(mesh, 1);
        Assert.Equal(2, left.Count);
        Assert.Equal(4, left.SelectMany(t => new[] { t.A, t.B, t.C }).Distinct().Count());
    }

    /// <summary>Like a guard rail, it has a front and a back between the same corners.</summary>
    [Fact]
    public void AThinBandWithTwoFacesKeepsItsHeightUntilThatIsWithinTheError()
    {
        const float height = .3f;
        var band = new MeshData();
        for (int i = 0; i <= Around; i++)
        {
            // Each step turns by .025 on a radius of 200, which is 5 along the band, or 240 in
            // all.
            var (sin, cos) = MathF.SinCos(i * .025f);
            var outwards = new Vector3(sin, 0, cos);
            foreach (var normal in (Vector3[])[outwards, -outwards])
                for (int fold = 0; fold < 3; fold++)
                    band.AddVertex(outwards * (200 + fold % 2 * .07f) + new Vector3(0, height * fold / 2, 0), normal);
        }
        for (int i = 0; i < Around; i++)
        for (int fold = 0; fold < 2; fold++)
        {
            // A column has six vertices, three in front and three behind, so + 6 is the same fold
            // in the next column and + 7 the one above it. The back lists its corners in the
            // opposite order to face the other way.
            var (front, back) = (i * 6 + fold, i * 6 + 3 + fold);
            band.Part("GuardRail").Indices.AddRange([front, front + 1, front + 7, front, front + 7, front + 6]);
            band.Part("GuardRail").Indices.AddRange([back, back + 7, back + 1, back, back + 6, back + 7]);
        }

        var model = new PackedModel(band);
        var mesh = model.Levels[0];
        // Errors are relative, so they are multiplied by the radius before they are compared with
        // the height. From there on the band may collapse.
        for (int form = 0; form < mesh.Forms.Errors.Length && mesh.Forms.Errors[form] * model.Radius < height; form++)
        {
            // One side measures at least .3 * 240 = 72, both 144. The limit of 1.9 * 72 = 136.8
            // fails if a side is missing or the band has lost height.
            float area = TrianglesOf(mesh, form).Sum(t => Vector3.Cross(t.B - t.A, t.C - t.A).Length() / 2);
            Assert.InRange(area, 1.9f * height * 200 * Around * .025f, float.MaxValue);
        }
    }

    [Fact]
    public void ACoarsenedMeshHasTheFormsThatAreLeftAndNoVertexMore()
    {
        PackedModel whole = new(Ball(1)),
            coarse = new(Ball(1));
        var (before, after) = (whole.Levels[0], coarse.Levels[0]);
        // The coarsest form whose error is still within .01 becomes form 0 after coarsening. If it
        // were form 0 already, nothing would be taken away and the test would show nothing.
        int finest = Array.FindLastIndex(before.Forms.Errors, error => error * whole.Radius <= .01f);
        Assert.True(finest > 0);

        coarse.Coarsen(.01f);
        // With finest at 3, the old errors from 4 on must equal the new ones from 1 on. The error
        // of the new form 0 is not compared.
        Assert.Equal(before.Forms.Errors[(finest + 1)..], after.Forms.Errors[1..]);
        for (int form = 0; form < after.Forms.Errors.Length; form++)
            Assert.Equal(TrianglesOf(before, finest + form), TrianglesOf(after, form));
        // Vertices that only the dropped forms used must be gone, so each one left is named by
        // some index.
        Assert.Equal(after.Vertices.Length, after.Forms.Indices.Distinct().Count());
        Assert.Equal(TrianglesOf(after, 0).Count, coarse.Triangles.Count(t => t.A != t.B && t.B != t.C && t.C != t.A));
    }

    [Fact]
    public void FineDetailsAreLeftOutWhereTheyWouldBeThinnerThanAPixel()
    {
        var mesh = Ball(1);
        mesh.Append(Ball(.003f).VanishAfar());
        var packed = new PackedModel(LampSides.Split(mesh)).Levels[0];
        for (int form = 0; form < packed.Forms.Errors.Length; form++)
        {
            // The small ball has a radius of .003 and has to vanish once the error reaches that.
            // It is recognised by corners near the centre, as those of the large ball lie at a
            // distance of about 1.
            bool isNear = packed.Forms.Errors[form] < .003f;
            Assert.Equal(isNear, TrianglesOf(packed, form).Exists(t => t.A.Length() < .5f));
        }
        Assert.InRange(packed.Forms.Errors[1..].Min(), 0, .005f);
    }

    /// <summary>Without it the crown would float over the hills.</summary>
    [Fact]
    public void ATreeInTheDistanceKeepsItsTrunkInEachForm()
    {
        foreach (var kind in Enum.GetValues<TreeKind>())
        {
            var tree = new PackedModel(PropModels.Tree((int)kind));
            foreach (var mesh in tree.Levels[2..])
            {
                // The highest bark vertex in a form, or 0 if the form has no bark. A level without
                // bark in form 0 therefore passes.
                float HeightOfTrunk(int form) =>
                    mesh
                        .Forms.Parts.Where(part => tree.Slots[part.Slot].StartsWith("TreeBark", StringComparison.Ordinal))
                        .SelectMany(part => mesh.Forms.Indices[part.Forms[form].First..part.Forms[form].End])
                        .Select(index => mesh.Vertices[index].Position.Y)
                        .DefaultIfEmpty()
                        .Max();
                for (int form = 1; form < mesh.Forms.Errors.Length; form++)
                    Assert.True(HeightOfTrunk(form) > .9f * HeightOfTrunk(0) || HeightOfTrunk(0) == 0, $"{kind}, form {form}");
            }
        }
    }

    /// <summary>Each panel of a car is a mesh of its own. Through a gap one would see the dark inside.</summary>
    [Fact]
    public void ThePanelsOfACarMeetInEachFormForNearCars()
    {
        var car = CarBuilder.Build(Content.Read(assets => new CarDesigns(assets)).All.Single(car => car.Id == "tumble"));
        PackedModel Packed(Slot slot) => PackedPiece.Of(car.Parts.Single(part => part.Slot == slot)).Mesh;
        HashSet<Vector3> Corners(PackedMesh mesh, int form) => [.. TrianglesOf(mesh, form).SelectMany(t => new[] { t.A, t.B, t.C })];

        // So near to each other two points count as one.
        const float Alike = .0005f;
        var shell = Packed(Slot.Shell);
        foreach (var slot in (Slot[])[Slot.Bonnet, Slot.FrontBumper, Slot.RearBumper])
        {
            var panel = Packed(slot);
            // The joint is the set of corners that shell and panel share in their finest forms. It
            // must be large, or the checks below would say little.
            var joint = Corners(shell.Levels[0], 0);
            joint.IntersectWith(Corners(panel.Levels[0], 0));
            Assert.True(joint.Count > 100, $"{slot} has {joint.Count} points in common with the shell");
            foreach (var model in (PackedModel[])[shell, panel])
            {
                var mesh = model.Levels[0];
                // Counting works as a limit because errors grow with the number of the form. Above
                // two means that at least two coarser forms are compared with the joint.
                int near = mesh.Forms.Errors.Count(error => error * model.Radius < MeshForms.GapsUnseen * .9f);
                Assert.True(near > 2, $"{slot} has {near} forms for near cars");
                for (int form = 1; form < near; form++)
                {
                    var left = Corners(mesh, form);
                    Assert.All(joint, point => Assert.True(left.Min(other => Vector3.Distance(point, other)) < Alike, $"{slot}, form {form}"));
                }
            }
        }
    }

    /// <summary>
    /// Has 25 rings of 48 vertices, with a whole ring at each pole, and the last column joins the
    /// first through the remainder. The upper 8 of 24 rows are glass, so the seam of the materials
    /// runs around the ball.
    /// </summary>
    private static MeshData Ball(float size)
    {
        var ball = new MeshData();
        for (int row = 0; row <= Up; row++)
        for (int column = 0; column < Around; column++)
        {
            var (height, turn) = (MathF.PI * row / Up, MathF.Tau * column / Around);
            var at = new Vector3(MathF.Sin(height) * MathF.Cos(turn), MathF.Cos(height), MathF.Sin(height) * MathF.Sin(turn));
            ball.AddVertex(at * size, at);
        }
        for (int row = 0; row < Up; row++)
        for (int column = 0; column < Around; column++)
        {
            var (a, b) = (row * Around + column, row * Around + (column + 1) % Around);
            ball.Part(row < Up / 3 ? "Glass" : "BodyPaint").Indices.AddRange([a, b, b + Around, a, b + Around, a + Around]);
        }
        return ball;
    }

    // By place: the poles have many vertices, and so has the seam of the materials.
    private static List<(Vector3 A, Vector3 B, Vector3 C)> TrianglesOf(PackedMesh mesh, int form)
    {
        var triangles = new List<(Vector3 A, Vector3 B, Vector3 C)>();
        foreach (var range in mesh.Forms.Parts.Select(part => part.Forms[form]))
            for (int i = range.First; i < range.End; i += 3)
                triangles.Add((At(i), At(i + 1), At(i + 2)));
        // Triangles with two corners in one place have no area and would upset counts and edges.
        // In a ball's row at a pole, 48 of 96 are like this.
        return triangles.FindAll(t => t.A != t.B && t.B != t.C && t.C != t.A);

        // Rounding to four decimals lets corners that differ by tiny errors compare as equal:
        // .70712 and .70709 both become .7071.
        Vector3 At(int index) => Vector3.Round(mesh.Vertices[mesh.Forms.Indices[index]].Position * 1e4f) / 1e4f;
    }
}
