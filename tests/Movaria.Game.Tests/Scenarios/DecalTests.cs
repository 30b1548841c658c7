/*
 * Projects a picture onto a box and checks by depth, left edge and area that it covers the front
 * face.
 */
using Movaria.Game.Scenarios.Maps;
using Movaria.Modelling;

namespace Movaria.Game.Tests.Scenarios;

public sealed class DecalTests
{
    [Fact]
    public void APictureLiesOnlyOnWhatItFallsOn()
    {
        var wall = new MeshBuilder();
        wall.Box("Concrete", new Vector3(-2, -2, 0), new Vector3(2, 2, 1));
        var projector = new DecalProjector
        {
            Place = Pose.Along(new Vector3(0.5f, 0, -3), Vector3.UnitZ, Vector3.UnitY),
            Size = new Vector3(1, 1, 6),
        };

        var picture = projector.Project(wall.Mesh);

        Assert.All(picture.Positions, at => Assert.Equal(-projector.Lift, at.Z, 1e-4f));
        Assert.Equal(0, picture.Positions.Min(at => at.X), 1e-4f);
        var corners = picture.SubMeshes.Single().Indices.ConvertAll(index => picture.Positions[index]);
        // Half the cross product of two edges is a triangle's area. The picture reaches from x = 0
        // to 1 and is 1 high, all within the wall, so the sum is 1.
        float area = corners.Chunk(3).Sum(face => Vector3.Cross(face[1] - face[0], face[2] - face[0]).Length() / 2);
        Assert.Equal(1, area, 1e-4f);
    }
}
