/*
 * Builds tufts of grass and boulders for dry and alpine land, and says which of them belong to a
 * land cover. On returns model names with a share, and for other covers an empty list with a share
 * of zero. AddTo registers a fuller and a sparser mesh under the names that On gives out, so the
 * two must agree.
 */
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;
using Movaria.Roads.Description;

namespace Movaria.City.Props;

/// <summary>What little grows and lies on dry land and on mountain meadows.</summary>
internal static class ScrubModels
{
    /// <summary>What stands there, and in how much of the land's cells.</summary>
    public static (string[] Models, float Share) On(LandCover cover) =>
        cover switch
        {
            LandCover.Desert => (["Sage", "Sage", "DryTuft", "Sage", "DryTuft", "Boulder"], .34f),
            LandCover.Alpine => (["MeadowTuft", "MeadowTuft", "Herbs", "MeadowTuft", "Herbs", "GreyBoulder"], .2f),
            _ => ([], 0),
        };

    public static void AddTo(Dictionary<string, MeshData[]> models)
    {
        // The fuller mesh comes first in the array. Both take the same colour and size and differ
        // in the number of leaves.
        models["Sage"] = [Tuft(0x8A9078, 1.1f, .85f, 9), Tuft(0x8A9078, 1.1f, .85f, 4)];
        models["DryTuft"] = [Tuft(0xA89E84, .7f, .6f, 7), Tuft(0xA89E84, .7f, .6f, 3)];
        models["MeadowTuft"] = [Tuft(0xB0C474, 1.5f, .5f, 8), Tuft(0xB0C474, 1.5f, .5f, 3)];
        models["Herbs"] = [Tuft(0xF2DC80, 1.1f, .45f, 7), Tuft(0xF2DC80, 1.1f, .45f, 3)];
        models["Boulder"] = [Boulder(0xB4603E, 9, 5), Boulder(0xB4603E, 6, 2)];
        models["GreyBoulder"] = [Boulder(0x8A8A86, 9, 5), Boulder(0x8A8A86, 6, 2)];
    }

    /// <summary>Blades that lean outwards from one root.</summary>
    private static MeshData Tuft(int colour, float wide, float high, int leaves)
    {
        var m = new MeshBuilder { Tint = Colour.Hex(colour) * .55f };
        // The colour is also the seed, so changing a colour reshuffles the blades too.
        var dice = new Dice(colour);
        var part = m.Mesh.Part("TallGrass").Indices;
        for (var i = 0; i < leaves; i++)
        {
            // The blades share out the full turn, each shifted by up to .3 radians. With nine, the
            // gap is about .7, so neighbours can't change places.
            var (sin, cos) = MathF.SinCos(i * MathF.PI * 2 / leaves + dice.Between(-.3f, .3f));
            Vector3 along = new Vector3(-sin, 0, cos) * wide * .55f,
                lean = new Vector3(cos, 0, sin) * wide * dice.Between(.15f, .5f),
                up = new(0, high * dice.Between(.7f, 1.1f), 0),
                foot = new Vector3(cos, -.08f, sin) * wide * .12f;
            var u = dice.Next();
            // The blade is a quad, narrower at its foot, which sinks slightly into the ground. Its
            // normals point straight up whichever way it leans, so blades are not shaded by their
            // facing.
            var first = m.Vertex(foot - along * .6f, Vector3.UnitY, new(u, .02f));
            m.Vertex(foot - along + lean + up, Vector3.UnitY, new(u, .9f), .7f);
            m.Vertex(foot + along + lean + up, Vector3.UnitY, new(u + .5f, .9f), .7f);
            m.Vertex(foot + along * .6f, Vector3.UnitY, new(u + .5f, .02f));
            // Relies on the four vertices above being added in a row, counted from first.
            part.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return m.Mesh;
    }

    private static MeshData Boulder(int colour, int sides, int rows)
    {
        var m = new MeshBuilder { Tint = Colour.Hex(colour) * 1.3f };
        // Both domes start below ground level, so the stones look half buried.
        m.Dome("Rock", new Vector3(0, -.25f, 0), .85f, 1.05f, sides, rows);
        m.Dome("Rock", new Vector3(.75f, -.2f, .3f), .45f, .55f, sides, rows);
        return m.Mesh;
    }
}
