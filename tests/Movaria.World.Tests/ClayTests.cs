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
        var solid = new Sculpture()
            .Add(new Ellipsoid(default, new(0.5f, 0.3f, 0.2f)), 0)
            .Add(new Stick(default, Vector3.UnitY * 0.6f, 0.1f, 0.05f), 0.05f);
        using var scratch = new Scratch(new ScratchPool());
        var whole = Surfacer.Wrap(scratch, solid, new(-0.6f, -0.4f, -0.3f), new(0.6f, 0.7f, 0.3f), cell);
        var thin = Thinner.Thin(scratch, whole, triangles);

        Assert.All([whole, thin], skin => Assert.All(EdgesOf(skin).GroupBy(edge => edge), edge => Assert.Equal(2, edge.Count())));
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

    private static IEnumerable<(int, int)> EdgesOf(Skin skin)
    {
        for (int i = 0; i < skin.Indices.Count; i++)
        {
            int a = skin.Indices[i],
                b = skin.Indices[i % 3 == 2 ? i - 2 : i + 1];
            yield return (Math.Min(a, b), Math.Max(a, b));
        }
    }
}
