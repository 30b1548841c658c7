/*
 * Turns sculpted solids, garments and hair into meshes and checks what must hold for them: closed
 * surfaces, a triangle budget, heights and widths within bounds, and the same result on each run.
 * The wrapping tests work on fields directly, with a scratch that lives as long as one test or one
 * wrap. The garment tests read a design from the wardrobe by its id, fit it to a male body with a
 * default face and look at the finest level, Levels[0]. Repeated results are compared vertex by
 * vertex without a tolerance, so even a changed order counts as a difference.
 */
using Movaria.People;
using Movaria.People.Clay;
using Movaria.People.Face;
using Movaria.People.Figure;
using Movaria.People.Outfit;
using Movaria.Rendering;

namespace Movaria.World.Tests;

public sealed class ClayTests
{
    /// <summary>The second one is so large that it is thinned in parts.</summary>
    [Theory]
    [InlineData(0.03f, 400)]
    [InlineData(0.01f, 3000)]
    public void A_wrapped_solid_stays_closed_however_few_triangles_are_left(float cell, int triangles)
    {
        // The box given to the surfacer has to enclose this whole shape: the ellipsoid reaches 0.5
        // to each side, the box 0.6.
        var solid = new Sculpture()
            .Add(new Ellipsoid(default, new(0.5f, 0.3f, 0.2f)), 0)
            .Add(new Stick(default, Vector3.UnitY * 0.6f, 0.1f, 0.05f), 0.05f);
        using var scratch = new Scratch(new ScratchPool());
        var whole = Surfacer.Wrap(scratch, solid, new(-0.6f, -0.4f, -0.3f), new(0.6f, 0.7f, 0.3f), cell);
        var thin = Thinner.Thin(scratch, whole, triangles);

        // In a closed surface each edge belongs to exactly two triangles: a count of one is a
        // hole, and three or more means that sheets meet there.
        Assert.All([whole, thin], skin => Assert.All(EdgesOf(skin).GroupBy(edge => edge), edge => Assert.Equal(2, edge.Count())));
        // The budget is an upper limit that has to be nearly used up: for 400, between 360 and 400
        // triangles may be left.
        Assert.InRange(thin.Indices.Count / 3, triangles * 0.9, triangles);
        Assert.All(thin.Points, point => Assert.InRange(solid.At(point), -0.01f, 0.01f));
    }

    /// <summary>Several threads look for its surface. Where they disagreed, it would be another one each time, with ragged hems.</summary>
    [Theory]
    [InlineData("tee-crew")]
    [InlineData("blazer")]
    public void A_garment_is_cut_the_same_each_time(string id)
    {
        var design = Content.Read(WardrobeFile.Read).Single(garment => garment.Id == id);
        var tailor = new Tailor(new BareBody(new BodyShape(BodyType.Male), new FaceShape(), new ScratchPool()));
        var first = tailor.Fit(design).Levels[0].Mesh.Positions;

        for (int i = 0; i < 3; i++)
            Assert.Equal(first, tailor.Fit(design).Levels[0].Mesh.Positions);
    }

    [Theory]
    [InlineData("sneakers")]
    [InlineData("driving-shoes")]
    public void Laces_lie_on_their_shoe(string id)
    {
        var design = Content.Read(WardrobeFile.Read).Single(garment => garment.Id == id);
        var shoe = new Tailor(new BareBody(new BodyShape(BodyType.Male), new FaceShape(), new ScratchPool())).Fit(design).Levels[0].Mesh;

        // The upper limit lets the laces stand 0.005 above the shoe, and the lower one fails if
        // they have sunk to the sole.
        Assert.InRange(TopOf("ShoeTrim"), 0.05f, TopOf("Shoe") + 0.005f);

        float TopOf(string slot) => shoe.Part(slot).Indices.Max(index => shoe.Positions[index].Y);
    }

    /// <summary>Here every part of the solid is a little off when it is looked at from near, each in its own way, as in bodies.</summary>
    [Fact]
    public void A_surface_does_not_depend_on_which_thread_comes_first()
    {
        var solid = new Uneven(new Ellipsoid(default, new(0.5f, 0.3f, 0.2f)));
        Vector3[] first = Wrap();

        for (int i = 0; i < 10; i++)
            Assert.Equal(first, Wrap());

        // Each run has a scratch and a pool of its own, and the points are copied into an array
        // before the scratch is disposed of.
        Vector3[] Wrap()
        {
            using var scratch = new Scratch(new ScratchPool());
            return [.. Surfacer.Wrap(scratch, solid, new(-0.6f, -0.4f, -0.3f), new(0.6f, 0.4f, 0.3f), 0.01f).Points];
        }
    }

    [Fact]
    public void A_bald_head_has_no_hair_in_any_level_and_still_makes_a_person()
    {
        var maker = new PersonMaker(Content.Read(WardrobeFile.Read));
        var bald = new CharacterRecord("Bald") { Outfit = [new Worn("hair-bald")] };

        // The bald piece is fitted like other hair but yields no vertices, so building a person
        // has to cope with empty meshes.
        Assert.All(maker.Fit(bald).Single().Fit.Levels, level => Assert.Empty(level.Mesh.Positions));
        Assert.Equal(3, maker.Build(bald).Levels.Count);
    }

    [Theory]
    [InlineData("hair-buzz", -0.03f, 0.1f)]
    [InlineData("hair-quiff", -0.03f, 0.1f)]
    [InlineData("hair-curly", -0.03f, 0.1f)]
    [InlineData("beard-stubble", -0.07f, 0.01f)]
    [InlineData("beard-full", -0.07f, 0.01f)]
    public void Hair_thins_out_on_the_skin_from_one_side_to_the_other(string id, float lowest, float highest)
    {
        var design = Content.Read(WardrobeFile.Read).Single(garment => garment.Id == id);
        var body = new BareBody(new BodyShape(BodyType.Male), new FaceShape(), new ScratchPool());
        var mesh = new Tailor(body).Fit(design).Levels[0].Mesh;
        // Positions are looked up through the indices, so only vertices that the hairline's
        // triangles use are measured.
        var band = mesh.Part("Hairline").Indices.Select(index => mesh.Positions[index]).ToList();

        Assert.InRange(band.Min(p => p.X), -0.1f, -0.06f);
        Assert.InRange(band.Max(p => p.X), 0.06f, 0.1f);
        Assert.All(band, p => Assert.InRange(p.Y - body.Plan.HeadCentre.Y, lowest, highest));
        // Together with the two widths this shows that the band reaches both sides of the head and
        // also has a vertex near its middle plane.
        Assert.InRange(band.Min(p => MathF.Abs(p.X)), 0, 0.01f);
    }

    /// <summary>
    /// Gives three edges per triangle: the third corner, where i % 3 is 2, goes back to the first
    /// at i - 2. The smaller index comes first, so that two neighbours that run along an edge in
    /// opposite directions yield the same pair.
    /// </summary>
    private static IEnumerable<(int, int)> EdgesOf(Skin skin)
    {
        for (int i = 0; i < skin.Indices.Count; i++)
        {
            int a = skin.Indices[i],
                b = skin.Indices[i % 3 == 2 ? i - 2 : i + 1];
            yield return (Math.Min(a, b), Math.Max(a, b));
        }
    }

    private sealed class Uneven(Field field) : Field
    {
        public override float At(Vector3 p) => field.At(p);

        /// <summary>
        /// The error depends on the centre of the part and not on p, so two parts disagree about a
        /// point that they share. Around the origin it is 0, around (0.01, 0, 0) it is 1e-4 *
        /// sin(0.91), about 0.00008.
        /// </summary>
        public override Field Near(Vector3 centre, float radius) =>
            new Formula(p => field.At(p) + 1e-4f * MathF.Sin(centre.X * 91 + centre.Y * 57 + centre.Z * 33));
    }
}
