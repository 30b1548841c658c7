using Movaria.City.Plan;
using Movaria.City.Surfaces;

namespace Movaria.City.Services;

/// <summary>The ground of a service point, with its drives from the road and what stands around it.</summary>
internal static class Forecourt
{
    /// <summary>Depth of the paving between a country road and the level plot.</summary>
    private const float Apron = 3;

    public static void Build(CityChunk chunk, ServiceLot lot)
    {
        var (mesh, f) = (chunk.GroundBuilder, lot.Frame);
        const float half = ServiceLot.Width / 2,
            height = StreetSurface.KerbHeight + .015f;
        mesh.Patch("Asphalt", f, -half, half, lot.IsInOpenLand ? Apron : .1f, ServiceLot.Depth, height);
        if (lot.IsInOpenLand)
            FromRoad(mesh, lot, height);
        // Painted lines are flat, so they begin where the plot is level.
        var paint = lot.IsInOpenLand ? Apron : 1;
        foreach (var drive in new[] { -ServiceLot.Drive, ServiceLot.Drive })
        {
            for (var i = 0; i < 2; i++)
                chunk.MarksBuilder.Patch(
                    "Marking",
                    f,
                    drive - .08f,
                    drive + .08f,
                    paint + i * 2.2f,
                    paint + 1.2f + i * 2.2f,
                    height + RoadMarkings.Lift
                );
            if (lot.IsInOpenLand)
                continue;
            const float wide = ServiceLot.DriveWidth / 2;
            // The pavement sinks to the road: nobody bumps over a kerb.
            var kerb = -lot.Pavement;
            mesh.Patch("AsphaltOld", f, drive - wide, drive + wide, kerb + 1.1f, .2f, height);
            mesh.Quad(
                "Kerb",
                f.At(drive - wide, .012f, kerb - .12f),
                f.At(drive - wide, height, kerb + 1.1f),
                f.At(drive + wide, height, kerb + 1.1f),
                f.At(drive + wide, .012f, kerb - .12f)
            );
        }
        // A strip of green between the drives.
        chunk.SolidBuilder.Box("Kerb", f, new Vector3(-ServiceLot.Drive + 4, 0, .3f), new Vector3(ServiceLot.Drive - 4, .28f, 2));
        chunk.SolidBuilder.Box("Hedge", f, new Vector3(-ServiceLot.Drive + 4.2f, .25f, .5f), new Vector3(ServiceLot.Drive - 4.2f, .75f, 1.8f));
        Fence(chunk.SolidBuilder, f);
    }

    /// <summary>A country road may climb, but the plot is level: the first metres lead from one to the other, over the verge.</summary>
    private static void FromRoad(MeshBuilder mesh, ServiceLot lot, float height)
    {
        const int pieces = 10;
        for (var i = 0; i < pieces; i++)
        {
            float a = ServiceLot.Width * (i / (float)pieces - .5f),
                b = a + ServiceLot.Width / pieces;
            mesh.Quad(
                "Asphalt",
                lot.Frame.At(a, height + a * lot.Slope, 0),
                lot.Frame.At(a, height, Apron),
                lot.Frame.At(b, height, Apron),
                lot.Frame.At(b, height + b * lot.Slope, 0)
            );
        }
    }

    private static void Fence(MeshBuilder mesh, Frame f)
    {
        const float half = ServiceLot.Width / 2;
        foreach (var x in new[] { -half, half })
            mesh.Box("Hedge", f, new Vector3(x - .35f, 0, 2), new Vector3(x + .35f, 1.4f, ServiceLot.Depth));
        mesh.Box("Brick", f, new Vector3(-half, 0, ServiceLot.Depth), new Vector3(half, 2, ServiceLot.Depth + .25f));
    }
}
