using Movaria.City.Plan;
using Movaria.City.Surfaces;
using Movaria.Roads.Description;

namespace Movaria.City.Props;

/// <summary>What maples in autumn colours have dropped: a carpet along both kerbs, and rings under single trees.</summary>
internal static class FallenLeaves
{
    /// <summary>How far the carpet reaches from the kerb to both sides.</summary>
    private const float OnPavement = 2.6f,
        InGutter = 1.5f;

    private const float Step = 6,
        Tile = 2.1f;

    public static void Along(CityChunk chunk, RoadShape road, int species)
    {
        if (!Drops(species))
            return;
        foreach (var side in new[] { -1, 1 })
            for (var s = 1f; s < road.Length - 1; s += Step)
            {
                float from = s,
                    to = MathF.Min(s + Step, road.Length - 1),
                    kerb = road.Kerb(side);
                Strip(from, to, kerb + side * .16f, side * MathF.Min(OnPavement, road.Kind.Pavement - .2f), StreetSurface.KerbHeight);
                Strip(from, to, kerb - side * .02f, -side * InGutter, 0);
            }

        void Strip(float from, float to, float edge, float width, float height)
        {
            Vector3 At(float s, float x) => road.Place(s, x) + new Vector3(0, height, 0);
            Lay(
                chunk.MarksBuilder,
                (At(from, edge), At(to, edge), At(to, edge + width), At(from, edge + width)),
                (from / Tile, to / Tile),
                (Thickness(from), Thickness(to)),
                isMirrored: width < 0
            );
        }

        // The wind heaps them here and there.
        float Thickness(float s) => .62f + .38f * MathF.Sin(s * .31f + road.Section.Number);
    }

    public static void Under(CityChunk chunk, Vector3 trunk, int species, float size)
    {
        // Small trees stand between carriageways, where the wind takes all.
        if (!Drops(species) || size < .7f)
            return;
        const int sides = 7;
        for (var i = 0; i < sides; i++)
        {
            Vector3 On(int k, float radius)
            {
                var (sin, cos) = MathF.SinCos(k * MathF.Tau / sides + trunk.X);
                return trunk + new Vector3(cos * radius, .014f, sin * radius);
            }
            var reach = 3.4f * size;
            Lay(chunk.MarksBuilder, (On(i + 1, .3f), On(i, .3f), On(i, reach), On(i + 1, reach)), (i + 1, i), (1, 1), isMirrored: false);
        }
    }

    private static bool Drops(int species) => (TreeKind)species is TreeKind.RedMaple or TreeKind.GoldMaple;

    /// <summary>Thick from a to b, thin from d to c.</summary>
    private static void Lay(
        MeshBuilder mesh,
        (Vector3 A, Vector3 B, Vector3 C, Vector3 D) corners,
        (float From, float To) v,
        (float From, float To) strength,
        bool isMirrored
    )
    {
        var first = At(corners.A, 0, v.From, strength.From);
        At(corners.B, 0, v.To, strength.To);
        At(corners.C, 1, v.To, strength.To);
        At(corners.D, 1, v.From, strength.From);
        mesh.Mesh.Part("FallenLeaves")
            .Indices.AddRange(
                isMirrored ? [first, first + 2, first + 1, first, first + 3, first + 2] : [first, first + 1, first + 2, first, first + 2, first + 3]
            );

        int At(Vector3 p, float u, float v, float strength) =>
            mesh.Vertex(p + new Vector3(0, RoadMarkings.Lift, 0), Vector3.UnitY, new(u, v), strength);
    }
}
